import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { FIAT_CURRENCIES, fiatRate } from '../world/market.ts';

interface Rates extends Stored {
  timestamp: string;
  /** Units of each currency for one US dollar. */
  fiats: { name: string; rate: number }[];
}

const HALF_HOUR = 30 * 60 * 1000;

declare module '../core/records.ts' {
  interface Records {
    currencies: Rates;
  }
}

/** What the display currencies are worth: one record, taken anew every half an hour. */
export function currencies(backend: Backend): void {
  const rates = backend.collection('currencies', { readers: 'accounts' });
  rates.fill(() => [ratesNow()]);
  const refresh = () => void rates.patch(null, ratesNow(), { query: {} });
  refresh(); // those of the last run may be old
  backend.clock.every(HALF_HOUR, refresh);
}

function ratesNow(): Omit<Rates, '_id'> {
  const now = Date.now();
  const fiats = FIAT_CURRENCIES.map((name) => ({ name, rate: fiatRate(name, now)! }));
  return { timestamp: new Date(now).toISOString(), fiats };
}
