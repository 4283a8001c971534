import { booleanAttribute, Component, computed, input } from '@angular/core';
import type { BlogPost } from './blog-tables';

/** A post's picture, or its two colours; badges stand on it. */
@Component({
  selector: 'blog-cover',
  host: { class: 'relative block overflow-hidden bg-cover', '[style.background-image]': 'gradient()' },
  template: `
    @let image = post().coverImage;
    @if (image) {
      <img
        class="absolute inset-0 size-full object-cover"
        [src]="image"
        [alt]="post().title"
        [attr.loading]="first() ? null : 'lazy'"
      />
    }
    <span class="relative flex justify-between gap-2"><ng-content /></span>
  `,
})
export class BlogCoverComponent {
  readonly post = input.required<BlogPost>();
  /** Whether it can be seen as soon as the page opens. */
  readonly first = input(false, { transform: booleanAttribute });

  protected readonly gradient = computed(
    () =>
      `radial-gradient(circle at 85% 120%, #fff4 35%, transparent 35.5%), linear-gradient(to right, ${this.post().coverGradient || '#f59e0b, #f97316'})`,
  );
}
