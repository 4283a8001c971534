import { computed, inject, linkedSignal, Service } from '@angular/core';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { MINUTE } from '../../records/time';
import { QueryService } from '../backend/query.service';
import { NEWEST_RATES } from '../session/first-queries';
import { UserService } from '../session/user.service';
import { numberOf } from '../figures';
import { formatMoney, symbolOf } from './format-money';
import { Money } from './money';

/** Rates of one moment: units of each currency for one unit of a common base. */
interface Rates {
  timestamp: string;
  fiats: { name: string; rate: number }[];
}

declare module '../../records/paths' {
  interface Paths {
    currencies: Rates;
  }
}

const HALF_HOUR = 30 * MINUTE;
/** Until there are some, whatever else becomes known is told in dollars. */
const NO_RATES = { timestamp: '', of: new Map([['USD', 1]]) };

/**
 * Shows amounts in the currency that the user has chosen. Each way to write one follows when the rates arrive or
 * the choice changes:
 * - in a template, `amount | convertCurrency: 'EUR'` is what those euros are worth to the user, and
 *   `amount | money: 'EUR'` is the amount as it is; `amount | amount: 'BTC'` leaves the sign out;
 * - in a `computed` (columns of a grid, options of a chart, sums), read `money()` *there*, and hand what it gives to
 *   the functions that write later: `const money = this.currencies.money(); return { text: (x) => money.format(x) }`.
 *   A function that asks this service only when the grid or the chart calls it is never called again.
 */
@Service()
export class CurrencyService {
  private readonly users = inject(UserService);

  readonly currenciesQuery = injectQuery(
    inject(QueryService).records('currencies', () => NEWEST_RATES, {
      staleTime: HALF_HOUR,
      refetchInterval: HALF_HOUR,
      enabled: this.users.signedIn,
    }),
  );

  /** An answer without rates leaves those that are known. */
  private readonly rates = linkedSignal<Rates | undefined, typeof NO_RATES>({
    source: () => this.currenciesQuery.data()?.at(0),
    computation: (newest, previous) => {
      if (!newest?.fiats?.length) return previous?.value ?? NO_RATES;
      const { timestamp, fiats } = newest;
      return { timestamp, of: new Map(fiats.map(({ name, rate }) => [name, rate])) };
    },
  });
  private readonly chosen = computed(() => this.users._userSignal()?.displayCurrency || 'USD');

  /** What amounts are worth, and how they are written, until rates or choice change. */
  readonly money = computed(() => new Money(this.chosen(), this.rates().of, this.rates().timestamp));

  get currency(): string {
    return this.chosen();
  }

  get symbol(): string {
    return this.rates().of.has(this.currency) ? symbolOf(this.currency) : '$';
  }

  /** The amount in the user's currency. It stays as it is while a rate is missing: sums ask `money().worth`. */
  convert(amount: number, from = 'USD'): number {
    return this.money().worth(amount, from) ?? amount;
  }

  format(amount: number | null | undefined, from = 'USD'): string {
    return this.money().format(amount, from);
  }

  /** For amounts that are in the user's currency already. */
  formatDirect(amount: number | null | undefined): string {
    return this.format(amount, this.currency);
  }

  /** The same without decimals, for the axes of charts. */
  formatLabel(amount: number | null | undefined): string {
    return numberOf(amount) === undefined ? '' : formatMoney(amount, this.currency, 0);
  }
}
