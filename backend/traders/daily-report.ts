import { dayOf, plusDays, startOf, type Day } from '../../src/records/calendar.ts';
import { zoneOfAccount } from '../accounts/accounts.ts';
import type { Backend } from '../core/backend.ts';
import { Collection, type Stored } from '../core/collection.ts';
import { counted } from '../core/words.ts';
import { sendMessage } from '../messages/messages.ts';
import { dollarPrice } from '../world/market.ts';
import { wholeSince } from './bots/books.ts';
import type { LedgerTrade } from './bots/ledger.ts';

/** Tells accounts what their trades have brought, once a day is over on their own clock. */
export class DailyReports {
  private readonly backend: Backend;
  /** The newest day that each account has seen, under the account's id. */
  private readonly days: Collection<Stored & { day: Day }>;

  constructor(backend: Backend) {
    this.backend = backend;
    this.days = new Collection('traders/reports', backend.store, {});
  }

  /** Whoever moves to a zone in which it is still the day before hears nothing twice. */
  async endDay(userId: string, isTrading: boolean): Promise<void> {
    const zone = zoneOfAccount(this.backend, userId);
    const day = dayOf(Date.now(), zone);
    const seen = this.days.one(userId);
    // Zones are two days apart at most: what lies further ahead is of a clock that was wrong.
    const wasAhead = !!seen && seen.day > plusDays(day, 2);
    if (seen && day <= seen.day && !wasAhead) return;
    await (seen ? this.days.patch(userId, { day }) : this.days.create({ _id: userId, userId, day }));
    if (seen && isTrading && !wasAhead)
      await tellOfDay(this.backend, userId, { day: plusDays(day, -1), zone });
  }
}

async function tellOfDay(
  backend: Backend,
  userId: string,
  { day, zone }: { day: Day; zone: string },
): Promise<void> {
  const [start, end] = [day, plusDays(day, 1)].map((one) => startOf(one, zone)) as [number, number];
  const ended = [...backend.records('trades').all(userId)].filter(
    ({ close_timestamp: time = 0 }) => time >= start && time < end,
  );
  const currency = String(backend.records('users').one(userId)?.['displayCurrency'] || 'USD');
  const price = dollarPrice(currency);
  const resultOf = (trades: readonly LedgerTrade[]) => {
    // As the dashboard counts: what the coin itself has gained or lost meanwhile is no result of the bot.
    const dollars = trades.reduce(
      (sum, { close_profit_abs, stake_currency }) => sum + close_profit_abs * dollarPrice(stake_currency),
      0,
    );
    const amount = (dollars / price).toLocaleString('en-US', {
      minimumFractionDigits: 2,
      maximumFractionDigits: price > 100 ? 8 : 2, // a day's gain in bitcoin is a small number
      signDisplay: 'exceptZero',
    });
    return `${amount} ${currency} from ${counted(trades.length, 'trade')}`;
  };
  const isWhole = wholeSince(backend, userId) <= start;
  const [real, simulated] = [false, true].map((dry) => ended.filter(({ dry_run }) => dry_run === dry));
  const results = [
    real!.length && `Real money: ${resultOf(real!)}.`,
    simulated!.length && `Dry runs: ${resultOf(simulated!)}${isWhole ? '' : ', the newest of the day'}.`,
  ].filter(Boolean);
  const date = new Date(day).toLocaleDateString('en-US', { month: 'long', day: 'numeric', timeZone: 'UTC' });
  await sendMessage(backend, userId, 'dailyReport', {
    title: `Your daily report for ${date}`,
    description: results.join(' ') || 'No trade ended on this day.',
    icon: 'heroicons_outline:chart-bar',
    link: '/reports/ledger/all-trades',
  });
}
