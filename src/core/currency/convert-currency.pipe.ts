import { inject, Pipe, type PipeTransform } from '@angular/core';
import { CurrencyService } from './currency.service';

/** An amount in the user's display currency. */
@Pipe({ name: 'convertCurrency', pure: false })
export class ConvertCurrencyPipe implements PipeTransform {
  private readonly currencies = inject(CurrencyService);

  transform(amount: number | null | undefined, from = 'USD'): string {
    return this.currencies.format(amount, from);
  }
}
