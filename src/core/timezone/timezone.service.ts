import { computed, inject, Service } from '@angular/core';
import { UserService } from '../session/user.service';

/** The time zone in which the user reads times: the saved one, else that of the device. */
@Service()
export class TimezoneService {
  private readonly user = inject(UserService)._userSignal;
  private readonly zone = computed(
    () => zoneOf(this.user()?.timezone ?? '') || Intl.DateTimeFormat().resolvedOptions().timeZone,
  );

  get timezone(): string {
    return this.zone();
  }
}

/** People save names of zones, offsets such as "UTC+5", and anything else that they type: then it is empty. */
function zoneOf(text: string): string {
  // The zones with a fixed offset count the other way round.
  const name = text.replace(/^UTC\+(?=\d+$)/, 'Etc/GMT-').replace(/^UTC-(?=\d+$)/, 'Etc/GMT+');
  try {
    Intl.DateTimeFormat('en-US', { timeZone: name });
    return name;
  } catch {
    return '';
  }
}
