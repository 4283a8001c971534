import { computed, inject, linkedSignal, Service } from '@angular/core';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { Page } from '../backend/backend.service';
import { QueryService } from '../backend/query.service';
import { UserService } from '../session/user.service';
import { recordsOf } from '../store/queries';

/** Rates of one moment, all against one base. */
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

  /** An answer without rates keeps those that are known. */
  private readonly rates = linkedSignal<Rates['fiats'] | undefined, Map<string, number>>({
    source: () => recordsOf(this.currenciesQuery.data())[0]?.fiats,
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

  convert(amount: number, from = 'USD'): number {
    const rate = this.rateFrom(from);
    return !amount || Number.isNaN(amount) || rate === undefined ? amount : amount * rate;
  }

  format(amount: number | null | undefined, from = 'USD'): string {
    if (!isNumber(amount)) return '—';
    // Without both rates the amount stays what it is, and must not carry another currency's sign.
    const rate = this.rateFrom(from);
    return rate === undefined ? formatMoney(amount, from) : formatMoney(amount * rate, this.currency);
  }

  /** For amounts that are in the user's currency already. */
  formatDirect(amount: number | null | undefined): string {
    return isNumber(amount) ? formatMoney(amount, this.currency) : '—';
  }

  /** Without decimals, for the axes of charts. */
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

/** Small amounts show six decimals, so that they don't read as nothing. */
function formatMoney(
  amount: number,
  currency: string,
  decimals = amount && Math.abs(amount) < 0.01 ? 6 : 2,
): string {
  const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals };
  try {
    return new Intl.NumberFormat('en-US', { style: 'currency', currency, ...digits }).format(amount);
  } catch {
    // Coins have no three-letter code that the formatter takes.
    return `${new Intl.NumberFormat('en-US', digits).format(amount)} ${currency}`;
  }
}

function symbolOf(currency: string): string {
  try {
    const parts = new Intl.NumberFormat('en-US', { style: 'currency', currency }).formatToParts(0);
    return parts.find(({ type }) => type === 'currency')?.value ?? currency;
  } catch {
    return currency;
  }
}
