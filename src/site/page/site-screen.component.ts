import { booleanAttribute, Component, computed, input } from '@angular/core';

/** A picture of one empty point. */
const NOTHING = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';

/** The pictures that are there as JPEG besides WebP; the others are as PNG. */
const PHOTOS: Readonly<Record<string, string>> = {
  'ios-mock': 'jpeg',
  screenshot2: 'jpg',
  dashboard: 'jpeg',
};

/** A picture of the running application in the frame of a browser or a phone, made for both schemes. */
@Component({
  selector: 'site-screen',
  host: {
    class: 'block overflow-hidden border bg-frame shadow-floating',
    '[class]': "phone() ? 'mx-auto w-full max-w-72 rounded-[2.5rem] border-8 border-muted' : 'rounded-lg'",
  },
  template: `
    @if (!phone()) {
      <div class="flex h-8 items-center gap-1.5 border-b px-4 text-quiet" aria-hidden="true">
        <span class="dot size-2"></span><span class="dot size-2"></span><span class="dot size-2"></span>
      </div>
    }
    <picture class="hidden dark:block">
      @if (paired()) {
        <source [srcset]="nothing" [media]="phone() ? '(width >= 960px)' : '(width < 960px)'" />
      }
      <source type="image/webp" [srcset]="source() + '.webp'" />
      <img
        class="h-auto w-full"
        [src]="usual()"
        [alt]="alt()"
        [width]="size()[0]"
        [height]="size()[1]"
        [attr.loading]="eager() ? 'eager' : 'lazy'"
        [attr.fetchpriority]="eager() ? 'high' : null"
      />
    </picture>
    <img
      class="h-auto w-full dark:hidden"
      [src]="source() + '-light.webp'"
      [alt]="alt()"
      [width]="size()[0]"
      [height]="size()[1]"
      loading="lazy"
      [attr.fetchpriority]="eager() ? 'high' : null"
    />
  `,
})
export class SiteScreenComponent {
  /** Name of the picture, without its ending. */
  readonly picture = input.required<string>();
  readonly alt = input.required<string>();
  readonly phone = input(false, { transform: booleanAttribute });
  /** Loaded at once, since the page begins with it. */
  readonly eager = input(false, { transform: booleanAttribute });
  /** Whether phones and wider windows each have a picture of their own at this place, and load no other. */
  readonly paired = input(false, { transform: booleanAttribute });

  /** Whether the picture shows a narrower window, which reads better beside text. */
  readonly tablet = input(false, { transform: booleanAttribute });

  protected readonly nothing = NOTHING;
  protected readonly size = computed(() =>
    this.phone() ? [390, 800] : this.tablet() ? [1024, 640] : [1440, 900],
  );
  protected readonly source = computed(() => `assets/images/home/${this.picture()}`);
  protected readonly usual = computed(() => `${this.source()}.${PHOTOS[this.picture()] ?? 'png'}`);
}
