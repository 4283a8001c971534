/*
 * Turns the events of the open trader into timeline entries. They come from the injected
 * TraderPage, lose a link that would lead back to this same trader, and then get their day
 * headings from timelineOf in the user's timezone.
 */
import { Component, computed, inject } from '@angular/core';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { PullToRefreshComponent } from '../../kit/pull-to-refresh/pull-to-refresh.component';
import { StateComponent } from '../../kit/state/state.component';
import type { TraderEvent } from '../../records/trader';
import { TraderPage } from '../trader-details/trader-page';
import { EventTimelineComponent } from './event-timeline.component';
import { timelineOf } from './timeline';

/** What has happened in the trader's pod. */
@Component({
  selector: 'trader-activity',
  imports: [EventTimelineComponent, PullToRefreshComponent, StateComponent],
  templateUrl: './trader-activity.component.html',
  host: { id: 'walk-activity-tab', class: 'block h-full' },
})
export class TraderActivityComponent {
  private readonly zone = inject(TimezoneService);

  protected readonly page = inject(TraderPage);
  /**
   * While the page has no events yet, the timeline is an empty list rather than undefined.
   */
  protected readonly timeline = computed(() =>
    timelineOf((this.page.events() ?? []).map(withoutOwnLink), this.zone.timezone),
  );
}

/** Events lead to their trader, which is open here already. */
function withoutOwnLink(event: TraderEvent): TraderEvent {
  // The change is made in a copy, since the event still belongs to the page. For trader 7 only the
  // exact link '/traders/7' counts; an event that links elsewhere is passed on as it is.
  return event.link === `/traders/${event.traderId}` ? { ...event, linkedContent: '' } : event;
}
