import { computed, inject, Service } from '@angular/core';
import { UserService } from '../session/user.service';

/** The zone in which the user reads times. */
@Service()
export class TimezoneService {
  private readonly user = inject(UserService)._userSignal;
  private readonly system = Intl.DateTimeFormat().resolvedOptions().timeZone;
  private readonly zone = computed(() => knownZone(this.user()?.timezone) ?? this.system);

  get timezone(): string {
    return this.zone();
  }
}

/**
 * What was saved as a zone may be any text. An offset such as "UTC+5" is meant as one; anything else
 * that no clock knows counts as not set.
 */
export function knownZone(text: string | undefined): string | undefined {
  if (!text) return undefined;
  const offset = /^(?:UTC|GMT)\s*([+-])(\d{1,2})(?::?(\d{2}))?$/i.exec(text.trim());
  const name = offset ? `${offset[1]}${offset[2].padStart(2, '0')}:${offset[3] ?? '00'}` : text.trim();
  try {
    new Intl.DateTimeFormat('en-US', { timeZone: name });
    return name;
  } catch {
    return undefined;
  }
}
