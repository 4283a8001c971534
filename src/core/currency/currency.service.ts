import { computed, inject, linkedSignal, Service } from '@angular/core';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { Page } from '../backend/backend.service';
import { QueryService } from '../backend/query.service';
import { UserService } from '../session/user.service';
import { recordsOf } from '../store/queries';
import { formatMoney, symbolOf } from './format-money';

/** Rates of one moment: units of each currency for one unit of a common base. */
interface Rates {
  timestamp: string;
  fiats: { name: string; rate: number }[];
}

const HALF_HOUR = 1_800_000;

/** Shows amounts in the currency that the user has chosen; the back end gives most of them in US dollars. */
@Service()
export class CurrencyService {
  private readonly users = inject(UserService);

  readonly currenciesQuery = injectQuery(
    inject(QueryService).find<Page<Rates> | Rates[]>(
      'currencies',
      () => ({ $sort: { timestamp: -1 }, $limit: 1 }),
      { staleTime: HALF_HOUR, refetchInterval: HALF_HOUR, enabled: this.users.signedIn },
    ),
  );

  /** An answer without rates leaves those that are known. */
  private readonly rates = linkedSignal<Rates['fiats'] | undefined, Map<string, number>>({
    source: () => recordsOf(this.currenciesQuery.data()).at(0)?.fiats,
    computation: (fiats, previous) =>
      fiats?.length ? new Map(fiats.map(({ name, rate }) => [name, rate])) : (previous?.value ?? new Map()),
  });
  private readonly chosen = computed(() => this.users._userSignal()?.displayCurrency || 'USD');

  get currency(): string {
    return this.chosen();
  }

  get symbol(): string {
    return this.rates().has(this.currency) ? symbolOf(this.currency) : '$';
  }

  /** The amount in the user's currency; it stays as it is while a rate is missing. */
  convert(amount: number, from = 'USD'): number {
    return amount ? amount * (this.rateFrom(from) ?? 1) : amount;
  }

  format(amount: number | null | undefined, from = 'USD'): string {
    if (!isNumber(amount)) return '—';
    // Without both rates the amount stays what it is, and must not carry another currency's sign.
    const known = this.rateFrom(from) !== undefined;
    return formatMoney(this.convert(amount, from), known ? this.currency : from);
  }

  /** For amounts that are in the user's currency already. */
  formatDirect(amount: number | null | undefined): string {
    return isNumber(amount) ? formatMoney(amount, this.currency) : '—';
  }

  /** The same without decimals, for the axes of charts. */
  formatLabel(amount: number | null | undefined): string {
    return isNumber(amount) ? formatMoney(amount, this.currency, 0) : '';
  }

  private rateFrom(source: string): number | undefined {
    if (source === this.currency) return 1;
    const [from, to] = [this.rates().get(source), this.rates().get(this.currency)];
    return from && to ? to / from : undefined;
  }
}

function isNumber(amount: unknown): amount is number {
  return typeof amount === 'number' && !Number.isNaN(amount);
}
