import { numberOf } from '../figures';
import { formatMoney, isMoney, standsFor } from './format-money';

/**
 * What amounts are worth at this moment, and how they are written. It never changes: new rates or another choice
 * of the user bring a new one, so that everything made from `CurrencyService.money()` follows.
 */
export class Money {
  constructor(
    /** The user's own. */
    readonly currency: string,
    private readonly rates: ReadonlyMap<string, number>,
    /** When the rates were taken, where that is known. */
    readonly taken = '',
  ) {}

  /** An amount in another currency, the user's by default. Undefined while a rate is unknown: never take it for 1. */
  worth(amount: number | null | undefined, from = 'USD', to = this.currency): number | undefined {
    const number = numberOf(amount);
    const [own, other] = [standsFor(from), standsFor(to)];
    if (!number || own === other) return number;
    const [ownRate, otherRate] = [this.rates.get(own), this.rates.get(other)];
    return ownRate && otherRate ? (number * otherRate) / ownRate : undefined;
  }

  /** The same, having learnt from an amount in two currencies: the rate that is missing, or a fresher one of a coin. */
  knowing(currency: string, worth: number, other: string): Money {
    const [one, two] = [standsFor(currency), standsFor(other)];
    const [rate, otherRate] = [this.rates.get(one), this.rates.get(two)];
    const learn = (name: string, learnt: number) =>
      new Money(this.currency, new Map(this.rates).set(name, learnt), this.taken);
    if (!(worth > 0)) return this;
    if (otherRate && !(rate && isMoney(one))) return learn(one, otherRate / worth);
    return rate && !(otherRate && isMoney(two)) ? learn(two, rate * worth) : this;
  }

  /**
   * What an amount is worth to the user, with the sign of their currency. Without a rate it stands in the currency
   * that it is in. Small amounts show six decimals, so that they don't read as nothing.
   */
  format(amount: number | null | undefined, from = 'USD'): string {
    const worth = this.worth(amount, from);
    return worth === undefined ? formatSmall(amount, from) : formatSmall(worth, this.currency);
  }
}

function formatSmall(amount: number | null | undefined, currency: string): string {
  const isSmall = !!amount && Math.abs(amount) < 0.01 && isMoney(currency);
  return formatMoney(amount, currency, isSmall ? 6 : undefined);
}
