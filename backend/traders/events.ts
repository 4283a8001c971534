import type { TraderEvent } from '../../src/records/trader.ts';
import type { Backend } from '../core/backend.ts';
import { newId } from '../core/ids.ts';
import { escapeMarkup } from '../core/markup.ts';
import { signed } from '../core/words.ts';
import type { Lock } from '../world/engine/protections.ts';
import { sendMessage, type Message, type NewMessage } from '../messages/messages.ts';
import { precisionOf, type LedgerTrade } from './bots/ledger.ts';
import type { StoredTrader } from './bots/bots.ts';
import { investedIn } from './in-use.ts';

export type KeptEvent = TraderEvent & { userId: string; pair?: string; status?: string };
/** A trade as it was at that time. */
export type Moment = [trade: LedgerTrade, time: string];
export type NewEvent = Omit<KeptEvent, '_id' | 'createdAt'>;

const RECENT_MESSAGES = 48;
const UNREAD_MESSAGES = 5;

/** What a bot tells when a trade begins or ends. */
export function tradeEvent(trader: StoredTrader, trade: LedgerTrade): NewEvent {
  const { userId, pair, dry_run, is_open, close_profit } = trade;
  const [entry, exit] = pricesOf(trade);
  const own = { userId, pair, ...linkTo(trader) };
  const [bought, sold] = dry_run ? ['Dry run: bought', 'Dry run: sold'] : ['Bought', 'Sold'];
  if (is_open) {
    const description = `${bought} ${pair} at <b>${entry}</b>`;
    return { ...own, event: 'entry_fill', description, icon: 'heroicons_outline:arrow-down-tray' };
  }
  const description = `${sold} ${pair} at <b>${exit}</b>: ${signed(100 * close_profit!)}`;
  return { ...own, event: 'exit_fill', description, icon: 'heroicons_outline:arrow-up-tray' };
}

/** The dashboard shows the events of all bots together: each leads to its own. */
export function linkTo({ _id, name }: StoredTrader) {
  return { traderId: _id, linkedContent: name, link: `/traders/${_id}`, useRouter: true };
}

const GOES_ON = "It buys once its buy rules are true and its sell rules aren't.";

/** What is told of each change, and the state that the bot is in afterwards. */
const STATES = {
  running: { status: 'running', news: 'has started', does: GOES_ON, icon: 'play' },
  stopped: {
    status: 'stopped',
    news: 'has stopped',
    does: 'It neither buys nor sells until it runs again.',
    icon: 'stop',
  },
  paused: {
    status: 'paused',
    news: 'is paused',
    does: 'It looks after what is open, but buys nothing new.',
    icon: 'pause',
  },
  resumed: { status: 'running', news: 'trades again', does: GOES_ON, icon: 'play' },
};

/** Notes a bot's new state among its events, and tells its user. */
export async function tellState(
  backend: Backend,
  traderId: string,
  state: keyof typeof STATES,
): Promise<void> {
  const trader = backend.records('traders').one(traderId)!;
  const { userId, name } = trader;
  const { status, news, does, icon: sign } = STATES[state];
  const icon = `heroicons_outline:${sign}`;
  const title = `${name} ${news}`;
  // By this one word, pages know that a bot has started.
  const description = state === 'running' ? state : escapeMarkup(title);
  await backend
    .records('traders/pods/events')
    .create({ userId, ...linkTo(trader), event: 'status', status, description, icon });
  const kinds = state === 'running' ? (['status', 'startup'] as const) : 'status';
  const open = state === 'stopped' && investedIn(backend, trader);
  await sendMessage(backend, userId, kinds, {
    title,
    icon,
    link: `/traders/${traderId}`,
    // Notices show title and description in one line, where "has stopped 1 trade" would mislead.
    description: open
      ? `Attention: ${open.text} Nobody looks after ${open.them} until the trader runs again.`
      : does,
  });
}

/** Orders are filled as soon as they are placed, so that both are told at once. */
export async function tellTrade(
  backend: Backend,
  trader: StoredTrader,
  trade: LedgerTrade,
  lock?: Lock,
): Promise<void> {
  const message = tradeMessage(trader, trade, lock);
  if (trade.is_open) await sendMessage(backend, trade.userId, ['entryFill', 'entry'], message);
  else if (!lock) await sendMessage(backend, trade.userId, ['exitFill', 'exit'], message);
  else await sendMessage(backend, trade.userId, ['exitFill', 'exit', 'protectionTrigger'], message);
}

/** What a bot has told of its trades, each thing at its time. */
export function pastEvents(trader: StoredTrader, moments: readonly Moment[]): Partial<KeptEvent>[] {
  return moments.map(([trade, time]) => ({
    ...tradeEvent(trader, trade),
    _id: newId(Date.parse(time)),
    createdAt: time,
  }));
}

/** What an account has heard of its trades, the latest of it unread. */
export function pastMessages(backend: Backend, trades: readonly LedgerTrade[]): Partial<Message>[] {
  return momentsOf(trades)
    .reverse()
    .slice(0, RECENT_MESSAGES)
    .map(([trade, time], index) => {
      const trader = backend.records('traders').one(trade.traderId)!;
      const own = { userId: trade.userId, time, createdAt: time, useRouter: true };
      return { ...tradeMessage(trader, trade), ...own, read: index >= UNREAD_MESSAGES };
    });
}

/** A trade as it began and, unless it is still open, as it ended, each with its time; the oldest first. */
export function momentsOf(trades: readonly LedgerTrade[], since = -Infinity): Moment[] {
  return trades
    .flatMap((trade): Moment[] => {
      const { is_open, open_date, close_date } = trade;
      const begun: Moment = [{ ...trade, is_open: true }, open_date];
      return is_open ? [begun] : [begun, [trade, close_date!]];
    })
    .filter(([, time]) => Date.parse(time) > since)
    .sort(([, one], [, other]) => Date.parse(one) - Date.parse(other));
}

const STOPS: Readonly<Record<string, string>> = {
  stop_loss: 'The stop-loss',
  trailing_stop_loss: 'The trailing stop',
};

function tradeMessage({ _id, name }: StoredTrader, trade: LedgerTrade, lock?: Lock): NewMessage {
  const { pair, dry_run, is_open, close_profit = 0 } = trade;
  const [entry, exit] = pricesOf(trade);
  const who = `${dry_run ? 'Dry run' : 'Real money'}: ${name}`;
  const link = `/traders/${_id}`;
  if (is_open) {
    const description = `${who} bought at ${entry}.`;
    return { title: `${pair} bought`, description, icon: 'heroicons_outline:arrow-down-tray', link };
  }
  const stop = STOPS[trade.exit_reason ?? ''];
  const reason = stop ? ` ${stop} has ended the trade.` : '';
  const rest = lock ? ` ${lock.reason}: ${lock.pair} will rest for a while.` : '';
  return {
    title: `${pair} sold: ${signed(100 * close_profit)}`,
    description: `${who} bought at ${entry}, sold at ${exit}.${reason}${rest}`,
    icon: `heroicons_outline:${close_profit > 0 ? 'check-circle' : 'arrow-trending-down'}`,
    link,
  };
}

/** With as many decimals as the trade itself is shown with. */
function pricesOf({ open_rate, close_rate = 0 }: LedgerTrade): [entry: string, exit: string] {
  const maximumFractionDigits = precisionOf(open_rate);
  const price = (value: number) => value.toLocaleString('en-US', { maximumFractionDigits });
  return [price(open_rate), price(close_rate)];
}
