import { Pipe, type PipeTransform } from '@angular/core';
import { formatMoney } from '../core/currency/format-money';

/** An amount as it is, with the sign of the currency that it is in. What is missing is nothing yet. */
@Pipe({ name: 'money' })
export class MoneyPipe implements PipeTransform {
  transform(amount: number | undefined | null, currency: string): string {
    return formatMoney(amount ?? 0, currency, 2);
  }
}
