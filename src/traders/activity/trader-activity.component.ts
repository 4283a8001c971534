import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { PullToRefreshComponent } from '../../kit/pull-to-refresh/pull-to-refresh.component';
import { StateComponent } from '../../kit/state/state.component';
import { TraderPage } from '../trader-details/trader-page';
import { timelineOf } from './timeline';

/** What has happened in the trader's pod. Its markup comes from outside, and is cleaned as it is bound. */
@Component({
  selector: 'trader-activity',
  imports: [MatIcon, PullToRefreshComponent, RouterLink, StateComponent, TzDatePipe],
  templateUrl: './trader-activity.component.html',
  host: { id: 'walk-activity-tab', class: 'block h-full' },
})
export class TraderActivityComponent {
  protected readonly page = inject(TraderPage);
  protected readonly timeline = computed(() => timelineOf(this.page.events() ?? []));
}
