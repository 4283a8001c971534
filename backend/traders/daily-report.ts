import type { Backend } from '../core/backend.ts';
import { sendMessage } from '../messages/messages.ts';
import { dollarPrice } from '../world/market.ts';
import type { LedgerTrade } from './bots/ledger.ts';

/** Tells an account what its trades have brought that ended on a day, such as "2026-03-01". */
export async function tellOfDay(backend: Backend, userId: string, day: string): Promise<void> {
  const ended = [...backend.records('trades').all(userId)].filter((trade) =>
    trade.close_date?.startsWith(day),
  );
  const currency = String(backend.records('users').one(userId)?.['displayCurrency'] || 'USD');
  const price = dollarPrice(currency);
  const resultOf = (trades: readonly LedgerTrade[]) => {
    // As the dashboard counts: what the coin itself has gained or lost meanwhile is no result of the bot.
    const dollars = trades.reduce(
      (sum, { close_profit_abs = 0, stake_currency }) => sum + close_profit_abs * dollarPrice(stake_currency),
      0,
    );
    const amount = (dollars / price).toLocaleString('en-US', {
      minimumFractionDigits: 2,
      maximumFractionDigits: price > 100 ? 8 : 2, // a day's gain in bitcoin is a small number
      signDisplay: 'exceptZero',
    });
    return `${amount} ${currency} from ${trades.length} ${trades.length === 1 ? 'trade' : 'trades'}`;
  };
  const [real, simulated] = [false, true].map((dry) => ended.filter(({ dry_run }) => dry_run === dry));
  const results = [
    real!.length && `Real money: ${resultOf(real!)}.`,
    simulated!.length && `Dry runs: ${resultOf(simulated!)}.`,
  ].filter(Boolean);
  const date = new Date(day).toLocaleDateString('en-US', { month: 'long', day: 'numeric', timeZone: 'UTC' });
  await sendMessage(backend, userId, 'dailyReport', {
    title: `Your daily report for ${date}`,
    description: results.join(' ') || 'No trade ended on this day.',
    icon: 'heroicons_outline:chart-bar',
    link: '/reports/ledger/all-trades',
  });
}
