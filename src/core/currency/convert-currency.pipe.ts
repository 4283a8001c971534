/*
 * Writes amounts through CurrencyService; being impure, it runs at each change detection, so new
 * rates or another choice show although its arguments stay the same.
 */
import { inject, Pipe, type PipeTransform } from '@angular/core';
import { CurrencyService } from './currency.service';
import { breakable } from './money.pipes';

/** An amount in the user's display currency. */
@Pipe({ name: 'convertCurrency', pure: false })
export class ConvertCurrencyPipe implements PipeTransform {
  private readonly currencies = inject(CurrencyService);

  transform(amount: number | null | undefined, from = 'USD'): string {
    return breakable(this.currencies.format(amount, from));
  }
}
