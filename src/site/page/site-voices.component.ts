/*
 * Shows quotations as cards in a grid, with the author and role below each text. Cards stand in
 * one column on narrow screens and in two or three from the `md` breakpoint on, as `columns` says.
 * An entry marked as a sample gets a visible badge.
 */
import { Component, input } from '@angular/core';
import { SiteIconComponent } from './site-icon.component';

export interface SiteVoice {
  /**
   * Also the key by which the template tracks the cards, so one list shouldn't name the same
   * author twice.
   */
  author: string;
  role: string;
  text: string;
  /** Whether nobody has really said this. */
  sample?: boolean;
}

/** What people say of the product. */
@Component({
  selector: 'site-voices',
  imports: [SiteIconComponent],
  host: { class: 'mt-10 grid gap-4', '[class]': "columns() === 3 ? 'md:grid-cols-3' : 'md:grid-cols-2'" },
  template: `
    @for (voice of voices(); track voice.author) {
      <figure class="flex flex-col card p-6 sm:p-8">
        <svg class="size-8 text-primary" viewBox="0 0 24 24" fill="currentColor" aria-hidden="true">
          <path d="M4 17h4l2-4V7H4v6h3zm10 0h4l2-4V7h-6v6h3z" />
        </svg>
        <blockquote class="mt-4 grow text-base">{{ voice.text }}</blockquote>
        <figcaption class="mt-6 flex items-center gap-3">
          <site-icon class="size-10 rounded-full bg-muted p-2.5 text-secondary" name="feather:user" />
          <span>
            <span class="block font-semibold">{{ voice.author }}</span>
            <span class="block text-xs text-secondary uppercase">{{ voice.role }}</span>
          </span>
          @if (voice.sample) {
            <span class="ms-auto badge">Sample review</span>
          }
        </figcaption>
      </figure>
    }
  `,
})
export class SiteVoicesComponent {
  readonly voices = input.required<SiteVoice[]>();
  /**
   * Two unless set. The type admits no other number than 2 or 3, since the host knows a class for
   * just these.
   */
  readonly columns = input<2 | 3>(2);
}
