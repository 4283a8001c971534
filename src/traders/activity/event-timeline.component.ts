/*
 * Displays entries that were prepared outside, in the shape that timelineOf returns, and keeps no
 * events itself. Its only changing state is the set of pictures that failed.
 */
import { Component, input, signal } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { MarkupDirective } from '../../kit/markup/markup.directive';
import type { TimelineEntry } from './timeline';

/** Events of trading pods, day by day. */
@Component({
  selector: 'event-timeline',
  imports: [MarkupDirective, MatIcon, RouterLink, TzDatePipe],
  templateUrl: './event-timeline.component.html',
  host: { class: 'block' },
})
export class EventTimelineComponent {
  readonly entries = input.required<readonly TimelineEntry[]>();
  readonly timeFormat = input('MMM dd, HH:mm');

  /** Pictures that could not be loaded. */
  protected readonly broken = signal<ReadonlySet<string>>(new Set());
  protected readonly empty = 'assets/icons/empty-coin.png';

  protected replacePicture(image: string): void {
    // The set is copied because a signal compares by identity: adding to the old set and returning
    // it would notify nobody.
    this.broken.update((broken) => new Set(broken).add(image));
  }
}
