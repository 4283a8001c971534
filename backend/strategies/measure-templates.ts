// Tests all strategy templates on the simulated market and keeps how they did, for the chooser to show.
// To be run after a change of the templates, the engine or the market: node backend/strategies/measure-templates.ts
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { measure } from '../world/engine/measure.ts';
import { seedTemplates } from './catalogue.ts';

const PAIRS = [
  'BTC/USDT',
  'ETH/USDT',
  'SOL/USDT',
  'BNB/USDT',
  'LINK/USDT',
  'AVAX/USDT',
  'XRP/USDT',
  'ADA/USDT',
];
const FEWEST_TRADES = 20;
/** The same for all, so that their figures can be compared. */
const DAYS = 180;

const figures: Record<string, object> = {};
for (const { name, values } of seedTemplates()) {
  const report = measure(values, PAIRS, DAYS);
  const { profit_total = 0, winrate, total_trades = 0, sharpe, max_drawdown_account = 0 } = report;
  console.log(
    `${name}: ${(100 * profit_total).toFixed(1)}%, ${total_trades} trades, Sharpe ratio ${sharpe ?? '-'}`,
  );
  if (total_trades < FEWEST_TRADES) continue; // says nothing
  figures[name] = {
    totalProfit: profit_total,
    winRate: winrate,
    totalTrades: total_trades,
    sharpeRatio: sharpe,
    maxDrawdown: -max_drawdown_account,
  };
}
writeFileSync(join(import.meta.dirname, 'template-figures.json'), `${JSON.stringify(figures, null, 2)}\n`);
