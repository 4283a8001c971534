/*
 * Draws the given stories as rows of picture, title, source and age, each inside an anchor. Where
 * `link` is null or undefined, Angular leaves the `href` attribute out, and the anchor leads
 * nowhere. A picture that fails to load hides itself, so the text stays without a broken image
 * beside it.
 */
import { Component, input } from '@angular/core';
import type { NewsItem } from '../../records/news';
import { formatRelativeTime } from '../lists/news';

/** Stories on a phone; one with more to read is a link. */
@Component({
  selector: 'phone-news',
  template: `
    <ul aria-label="Trending news">
      @for (item of items(); track item) {
        <li class="border-b">
          <a
            class="flex items-start gap-3 px-4 py-3"
            target="_blank"
            rel="noopener noreferrer"
            [attr.href]="item.link"
          >
            @if (item.imgUrl) {
              <img
                #picture
                class="h-10 shrink-0 rounded-sm object-contain"
                [class]="wide() ? 'w-14' : 'w-12'"
                [src]="item.imgUrl"
                [alt]="item.title"
                (error)="picture.hidden = true"
              />
            }
            <span class="min-w-0">
              <span class="line-clamp-2 font-medium">{{ item.title }}</span>
              <span class="mt-0.5 block text-xs text-secondary"
                ><span class="uppercase">{{ item.source }}</span> ·
                {{ formatRelativeTime(item.feedDate) }}</span
              >
            </span>
          </a>
        </li>
      }
    </ul>
  `,
  host: { class: 'block' },
})
export class PhoneNewsComponent {
  /**
   * Rows are tracked by object identity: the same objects in a new array keep their elements,
   * while copies are drawn anew.
   */
  readonly items = input.required<readonly NewsItem[]>();
  readonly wide = input(false);

  /**
   * A template sees only members of its class, so the imported function needs a field.
   */
  protected readonly formatRelativeTime = formatRelativeTime;
}
