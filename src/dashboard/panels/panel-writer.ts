import { inject, Service } from '@angular/core';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { CryptoService } from '../crypto.service';
import type { Writer } from './tile';

/** Writes amounts in the user's currency and times as the user's clock shows them. */
@Service()
export class PanelWriter implements Writer {
  private readonly store = inject(CryptoService);
  private readonly zone = inject(TimezoneService);

  money(amount: number | undefined, currency: string): string {
    return this.store.money().format(amount, currency);
  }

  time(date: number | string | undefined): string {
    return date ? this.zone.format(date, 'MMM d, HH:mm') : '';
  }
}
