import { Pipe, type PipeTransform } from '@angular/core';
import { formatAmount, formatMoney } from './format-money';

/** Where there is no room for it, the code of a currency stands above the amount. */
export function breakable(text: string): string {
  return text.replace('\u00a0', ' ');
}

/** An amount as it is, with the sign of the currency that it is in. What is missing is nothing yet. */
@Pipe({ name: 'money' })
export class MoneyPipe implements PipeTransform {
  transform(amount: number | null | undefined, currency: string): string {
    return breakable(formatMoney(amount ?? 0, currency));
  }
}

/** The same without the sign; some screens have a number of decimals of their own. */
@Pipe({ name: 'amount' })
export class AmountPipe implements PipeTransform {
  transform(amount: number | null | undefined, currency: string, most?: number): string {
    return formatAmount(amount ?? 0, currency, most);
  }
}
