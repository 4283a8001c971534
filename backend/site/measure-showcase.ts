// Tests some templates on the simulated market for the public site's home page to show:
// node backend/site/measure-showcase.ts
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { DAY } from '../../src/records/time.ts';
import { seedTemplates } from '../strategies/strategies.ts';
import { measure } from '../world/engine/measure.ts';
import { TIMEFRAMES } from '../world/market.ts';

const COINS = ['BTC', 'ETH', 'SOL', 'BNB', 'LINK', 'AVAX', 'XRP', 'ADA', 'DOGE', 'DOT', 'LTC', 'ATOM'];
const COUNT = 15;

const tests: object[] = [];
for (const { name, values } of seedTemplates()) {
  if (tests.length === COUNT) break;
  const candle = TIMEFRAMES[values.interval];
  if (candle < DAY / 48) continue; // too many candles for a range that says something
  const place = tests.length;
  const days = [365, 180, 90, 365][place % 4];
  const pairs = Array.from(
    { length: 4 + (place % 4) },
    (_, n) => `${COINS[(place * 2 + n) % COINS.length]}/USDT`,
  );
  const begun = performance.now();
  const report = measure(values, pairs, days);
  const took = Math.max(0.1, Math.round((performance.now() - begun) / 100) / 10);
  const { profit_total = 0, total_trades = 0 } = report;
  if (!total_trades) continue;
  const cagr = 100 * ((1 + profit_total) ** (365 / days) - 1);
  const candles = (pairs.length * days * DAY) / candle;
  console.log(`${name}: ${cagr.toFixed(1)}% a year, ${total_trades} trades, ${took} s`);
  tests.push({
    id: `${place + 1}`,
    results: { pairlist: pairs, backtest_days: days, cagr: Number(cagr.toFixed(2)) },
    usage: `${candles.toLocaleString('en')} candles`,
    took,
  });
}
writeFileSync(join(import.meta.dirname, 'showcase.json'), `${JSON.stringify(tests, null, 2)}\n`);
