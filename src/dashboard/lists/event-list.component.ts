import { Component, computed, inject } from '@angular/core';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { StateComponent } from '../../kit/state/state.component';
import { EventTimelineComponent } from '../../traders';
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import { eventDays } from './event-days';
import { LoadingRowsComponent } from './loading-rows.component';

/** What all traders did lately. */
@Component({
  selector: 'event-list',
  imports: [EventTimelineComponent, LoadingRowsComponent, StateComponent],
  template: `
    @if (entries().length) {
      <event-timeline class="px-4 pb-2" [entries]="entries()" />
    } @else if (page.tradersQuery.isPending() || isLoading()) {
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
  protected readonly page = inject(DashboardPage);
  private readonly zone = inject(TimezoneService);

  protected readonly isLoading = inject(CryptoService).isLoadingSignal('events');
  protected readonly entries = computed(() =>
    eventDays(Object.values(this.page.events()), this.zone.timezone),
  );
}
