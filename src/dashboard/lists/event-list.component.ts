/*
 * Shows the events of all traders as one timeline, a portion at a time. The store's events become
 * entries in the user's time zone, the template draws the first `most` of them, and an element
 * after the last one calls `showMore` as long as some remain. Entries go before the loading state,
 * so a reload does not hide what is there.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { StateComponent } from '../../kit/state/state.component';
import { EventTimelineComponent, timelineOf } from '../../traders';
import { CryptoService } from '../crypto.service';
import { LoadingRowsComponent } from './loading-rows.component';
import { RevealMoreDirective } from './reveal-more.directive';

/** More than a window shows. */
const STEP = 30;

/** What all traders did lately. */
@Component({
  selector: 'event-list',
  imports: [EventTimelineComponent, LoadingRowsComponent, RevealMoreDirective, StateComponent],
  template: `
    @if (entries().length) {
      <event-timeline class="px-4 pb-2" [entries]="entries().slice(0, most())" />
      @if (entries().length > most()) {
        <div revealMore (revealMore)="showMore()"></div>
      }
    } @else if (isLoading()) {
      <loading-rows />
    } @else {
      <kit-state
        class="h-full justify-center"
        icon="heroicons_outline:bell"
        heading="No Events"
        text="Trading events will appear here"
      />
    }
  `,
  host: { class: 'block h-full overflow-y-auto' },
})
export class EventListComponent {
  private readonly store = inject(CryptoService);
  private readonly zone = inject(TimezoneService);

  protected readonly isLoading = this.store.isLoadingSignal('events');
  protected readonly most = signal(STEP);
  /**
   * Holds all entries, and the template does the cutting, since their full number tells whether
   * more remain.
   */
  protected readonly entries = computed(() =>
    timelineOf(Object.values(this.store.events()), this.zone.timezone),
  );

  protected showMore(): void {
    // Grows from 30 to 60 to 90; with 70 entries the second step shows them all and the element
    // that asks for more goes away.
    this.most.update((most) => most + STEP);
  }
}
