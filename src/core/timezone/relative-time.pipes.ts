import { Pipe, type PipeTransform } from '@angular/core';
import type { Time } from '../../records/calendar';
import { relativeTime } from './relative-time';

/** Such as "5 minutes ago". It isn't pure: the words change while the time stays. */
@Pipe({ name: 'relativeTime', pure: false })
export class RelativeTimePipe implements PipeTransform {
  transform(date: Time | null | undefined): string {
    return relativeTime(date);
  }
}
