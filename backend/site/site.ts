import { DAY, HOUR, MINUTE } from '../../src/records/time.ts';
import type { Backend } from '../core/backend.ts';
import type { Records } from '../core/records.ts';
import showcase from './showcase.json' with { type: 'json' };

type Trade = Records['trades'];

const RECENT = 30 * DAY;
const SHOWN = 8;

/** What the public site shows of the platform's life: the month's best trades with real money, and backtests. Figures are in percent. */
export function site(backend: Backend): void {
  backend.answer('homepage', 'visitors', () => {
    const since = Date.parse(backend.clock.now()) - RECENT;
    const closed = [...backend.records('trades').all()].filter(
      ({ dry_run, close_timestamp = 0 }) => !dry_run && close_timestamp > since,
    );
    return [{ trades: best(closed).map(summary), backtests: showcase }];
  });
}

/** The best trade of each pair, so that the list isn't about one coin. */
function best(trades: Trade[]): Trade[] {
  const byPair = new Map<string, Trade>();
  for (const trade of trades.sort((a, b) => b.close_profit! - a.close_profit!)) {
    if (!byPair.has(trade.pair)) byPair.set(trade.pair, trade);
  }
  return [...byPair.values()].slice(0, SHOWN);
}

/** Nothing that tells whose trade it was. */
function summary(trade: Trade, index: number): object {
  return {
    id: `${trade.pair} ${index}`,
    base_currency: trade.base_currency,
    stake_currency: trade.stake_currency,
    duration: inWords(trade.close_timestamp! - trade.open_timestamp),
    profit_ratio: 100 * trade.close_profit!,
  };
}

function inWords(time: number): string {
  const [days, hours, minutes] = [time / DAY, (time % DAY) / HOUR, (time % HOUR) / MINUTE].map(Math.floor);
  if (days) return `${days}d ${hours}h`;
  return hours ? `${hours}h ${minutes}m` : `${minutes}m`;
}
