import { MINUTE } from '../../src/records/time.ts';
import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { COINS, dollarPrice, FIAT_CURRENCIES } from '../world/market.ts';

const HALF_HOUR = 30 * MINUTE;

declare module '../core/records.ts' {
  interface Records {
    currencies: Stored & ReturnType<typeof ratesNow>;
  }
}

/** What currencies are worth, coins included: bots may report in them. One record, taken anew every half an hour. */
export function currencies(backend: Backend): void {
  const rates = backend.collection('currencies', { readers: 'accounts' });
  rates.fill(() => [ratesNow()]);
  const refresh = () => void rates.patch(null, ratesNow(), { query: {} });
  refresh(); // those of the last run may be old
  backend.clock.every(HALF_HOUR, refresh);
}

/** Units of each currency for one US dollar. */
function ratesNow() {
  const now = Date.now();
  const names = [...FIAT_CURRENCIES, ...Object.keys(COINS)];
  const fiats = names.map((name) => ({ name, rate: 1 / dollarPrice(name, now) }));
  return { timestamp: new Date(now).toISOString(), fiats };
}
