/*
 * Shows the events and, if there are any, up to eight trending news items, each in a section that
 * folds. Which sections are open is kept in DashboardPage, so the component reads that state and
 * asks the page to toggle it. The events come from the page and the news from the store. The
 * component's own state is the set of pictures that failed to load, for which a placeholder is
 * drawn.
 */
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import { Component, computed, inject, signal } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { MarkupDirective } from '../../kit/markup/markup.directive';
import { PhoneEmptyComponent } from './phone-empty.component';
import { PhoneNewsComponent } from './phone-news.component';
import { PhoneSectionComponent } from './phone-section.component';

/** What the traders did, and what is being said. */
@Component({
  selector: 'phone-feed',
  imports: [
    MarkupDirective,
    MatIcon,
    PhoneEmptyComponent,
    PhoneNewsComponent,
    PhoneSectionComponent,
    TzDatePipe,
  ],
  template: `
    <phone-section
      heading="EVENTS"
      [open]="page.feedSections().events"
      (toggled)="page.toggleFeedSection('events')"
    >
      <ng-template>
        <ul aria-label="Events, the newest first">
          @for (event of events(); track event._id) {
            <li class="flex items-start gap-3 border-b px-4 py-3">
              @if (event.image) {
                <img
                  class="size-6 shrink-0 rounded-full object-cover"
                  alt=""
                  [src]="broken().has(event.image) ? 'assets/icons/empty-coin.png' : event.image"
                  (error)="replacePicture(event.image)"
                />
              } @else if (event.icon) {
                <mat-icon class="mt-0.5 size-4 text-secondary" [svgIcon]="event.icon" />
              }
              <span class="min-w-0">
                <span class="block first-letter:uppercase" [markup]="event.description"></span>
                <span class="text-xs text-secondary">
                  <time>{{ event.createdAt | tzDate: 'MMM dd, HH:mm' }}</time>
                  @if (event.linkedContent) {
                    • {{ event.linkedContent }}
                  }
                </span>
              </span>
            </li>
          } @empty {
            <li><phone-empty section="events">NO EVENTS</phone-empty></li>
          }
        </ul>
      </ng-template>
    </phone-section>
    @if (store.news().trending.length) {
      <phone-section
        heading="TRENDING"
        [open]="page.feedSections().trending"
        (toggled)="page.toggleFeedSection('trending')"
      >
        <ng-template><phone-news [wide]="true" [items]="store.news().trending.slice(0, 8)" /></ng-template>
      </phone-section>
    }
  `,
  host: { class: 'block' },
})
export class PhoneFeedComponent {
  protected readonly page = inject(DashboardPage);
  protected readonly store = inject(CryptoService);

  /**
   * Nothing is sorted here, so the promise of newest first rests on the order in the page's
   * events. Keys that look like whole numbers would come first, in ascending order, as in any
   * JavaScript object.
   */
  protected readonly events = computed(() => Object.values(this.page.events()));
  /** Pictures that could not be loaded. */
  protected readonly broken = signal<ReadonlySet<string>>(new Set());

  /**
   * Called when an image reports an error. The failed address goes into the set and the template
   * switches to the placeholder, at once for all events that share the picture. Should the
   * placeholder fail too, the source stays the same, so no further load is started.
   */
  protected replacePicture(image: string): void {
    // Copies the set, since a signal compares by identity: adding to the old set in place would
    // not update the view.
    this.broken.update((broken) => new Set(broken).add(image));
  }
}
