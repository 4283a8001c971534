import { computed, inject, Service } from '@angular/core';
import { currentTime } from '../../kit/clock/current-time';
import { dayOf, startOf, zoneOf, type Day, type Time } from '../../records/calendar';
import { UserService } from '../session/user.service';
import { formatDateIn } from './format-date';

/** The clock by which the user reads times and counts days: that of the saved zone, else of the device. */
@Service()
export class TimezoneService {
  private readonly user = inject(UserService)._userSignal;
  private readonly zone = computed(
    () => zoneOf(this.user()?.timezone) || Intl.DateTimeFormat().resolvedOptions().timeZone,
  );

  get timezone(): string {
    return this.zone();
  }

  /** A time as that clock shows it; empty for what is no time. */
  format(time: Time | Day | null | undefined, format: string, locale?: string): string {
    return formatDateIn(this.zone(), time, format, locale);
  }

  /** The user's day at that time, or now. */
  dayOf(time: Time = currentTime()): Day {
    return dayOf(time, this.zone());
  }

  /** When a day of the user begins. */
  startOf(day: Day): number {
    return startOf(day, this.zone());
  }
}
