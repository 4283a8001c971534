import { timeWhen } from '../../src/records/calendar.ts';
import { pairText, type DownloadWebhookEvent } from '../../src/records/exchange.ts';
import { DAY } from '../../src/records/time.ts';
import { zoneOfAccount } from '../accounts/accounts.ts';
import type { Backend } from '../core/backend.ts';
import { isRecord } from '../core/query.ts';
import { refuse } from '../core/reading.ts';
import { TIMEFRAMES } from '../world/market.ts';
import { ownAccount, withCandles, type CandleWish } from './account.ts';
import { marketOf } from './marketplaces.ts';

/** Where each day ends last. */
const LAST = 'Etc/GMT+12';
/** How far back exchanges give candles. */
const HISTORY = 730 * DAY;
const DEFAULT_TIMEFRAMES = ['5m', '1h', '4h', '1d'];
const DEFAULT_PAIRS = 12;
const MOST_STEPS = 8;
const STEP = 1200;
/** Each line on a download's progress repeats it. */
const LONGEST_NONCE = 64;

declare module '../core/records.ts' {
  interface Records {
    'exchanges/download/webhooks': DownloadWebhookEvent & { userId: string };
  }
}

/** Candle downloads: progress records on the way, the account's inventory at the end. */
export function downloads(backend: Backend): void {
  const accounts = backend.records('exchanges');
  const progress = backend.collection('exchanges/download/webhooks', {
    readers: 'owner',
    belongsTo: { path: 'exchanges', by: 'exchangeId' },
  });

  // Answers when all is done: clients show a download as running until then.
  backend.operation('exchanges/download', 'accounts', async ({ exchangeId, nonce, overrides }, caller) => {
    const account = ownAccount(backend, exchangeId, caller);
    const mark = String(nonce ?? '');
    if (mark.length > LONGEST_NONCE) refuse(`The nonce may have ${LONGEST_NONCE} characters at most`);
    backend.quotas.refuseNew(caller._id);
    if (!account.which) refuse('Please choose an exchange first');
    const { whitelist = [] } = account;
    // Without a list of its own an account trades whatever is traded most.
    const pairs = whitelist.length
      ? whitelist.map(pairText)
      : Object.keys(marketOf(backend, account.which)!.pairs).slice(0, DEFAULT_PAIRS);
    const wish = { pairs, ...readOverrides(overrides, zoneOfAccount(backend, caller._id, LAST)) };

    const tell = (message: string, finished = false) => {
      const about = { userId: caller._id, exchangeId: account._id, nonce: mark };
      return progress.create({ ...about, event: 'download', message, finished });
    };
    const perStep = Math.ceil(pairs.length / MOST_STEPS);
    for (let done = 0; done < pairs.length; done += perStep) {
      const now = pairs.slice(done, done + perStep).join(', ');
      await tell(`Downloading ${now} (${done + 1} of ${pairs.length}): ${wish.timeframes.join(', ')}`);
      await backend.clock.wait(STEP);
      ownAccount(backend, exchangeId, caller); // it may have been deleted meanwhile
    }
    const downloaded = withCandles(ownAccount(backend, exchangeId, caller).downloaded, wish);
    await accounts.patch(account._id, { downloaded });
    const done = pairs.length === 1 ? '1 pair is' : `${pairs.length} pairs are`;
    await tell(`${done} up to date; ${String(downloaded.size)} are stored`, true);
    return { exchangeId, nonce, size: downloaded.size };
  });
}

function readOverrides(overrides: unknown, zone: string): Omit<CandleWish, 'pairs'> {
  const { timeframes, timerange } = isRecord(overrides) ? overrides : {};
  const named = Array.isArray(timeframes) ? [...new Set(timeframes.map(String))] : [];
  const wanted = named.length ? named : DEFAULT_TIMEFRAMES;
  const unknown = wanted.find((timeframe) => !Object.hasOwn(TIMEFRAMES, timeframe));
  if (unknown) refuse(`There are no candles of ${unknown}`);

  const now = Date.now();
  let [from, to] = [now - HISTORY, Infinity];
  if (timerange !== undefined) {
    const [, start, end] = /^(\d{8})-(\d{8})?$/.exec(String(timerange)) ?? [];
    from = Math.max(from, readDay(start));
    if (end) {
      to = readDay(end) + DAY; // the last day is meant whole
      // Candles have days of UTC. Where the user's own still goes on, so does the range.
      if (to <= now && timeWhen(to, zone) > now) to = Infinity;
    }
  }
  if (!(from < Math.min(to, now))) refuse('There are no candles in this time range');
  return { timeframes: wanted, from, to };
}

/** NaN for what is no day. */
function readDay(text = ''): number {
  return Date.parse(text.replace(/^(....)(..)/, '$1-$2-'));
}
