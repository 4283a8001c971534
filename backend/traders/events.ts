import type { TraderEvent } from '../../src/records/trader.ts';
import { newId } from '../core/ids.ts';
import type { Message, NewMessage } from '../messages/messages.ts';
import type { LedgerTrade } from './bots/ledger.ts';

export type KeptEvent = TraderEvent & { userId: string; pair?: string };
export type NewEvent = Omit<KeptEvent, '_id' | 'createdAt'>;

const RECENT_EVENTS = 15;
const RECENT_MESSAGES = 48;
const UNREAD_MESSAGES = 5;
/** A gain, as a fraction, that deserves a message. */
const REMARKABLE = 0.03;

/** What a bot tells when a trade begins or ends. */
export function tradeEvent(trade: LedgerTrade): NewEvent {
  const { userId, traderId, pair, is_open, open_rate, close_rate, close_profit } = trade;
  const own = { userId, traderId, pair };
  if (is_open) {
    const description = `Bought ${pair} at <b>${price(open_rate)}</b>`;
    return { ...own, event: 'entry_fill', description, icon: 'heroicons_outline:arrow-down-tray' };
  }
  const description = `Sold ${pair} at <b>${price(close_rate!)}</b>: ${percent(close_profit!)}`;
  return { ...own, event: 'exit_fill', description, icon: 'heroicons_outline:arrow-up-tray' };
}

const STATES = {
  running: { description: 'running', icon: 'play' },
  stopped: { description: 'stopped', icon: 'stop' },
  paused: {
    description: 'Trading paused: what is open is looked after, but nothing new is bought',
    icon: 'pause',
  },
  resumed: { description: 'Trading resumed', icon: 'play' },
};

export function stateEvent(userId: string, traderId: string, state: keyof typeof STATES): NewEvent {
  const { description, icon } = STATES[state];
  return { userId, traderId, event: 'status', description, icon: `heroicons_outline:${icon}` };
}

/** What a bot has told of its latest trades, each thing at its time. */
export function pastEvents(trades: readonly LedgerTrade[]): Partial<KeptEvent>[] {
  return trades
    .slice(-RECENT_EVENTS)
    .flatMap((trade) => {
      const opened = { ...tradeEvent({ ...trade, is_open: true }), createdAt: trade.open_date };
      return trade.is_open ? [opened] : [opened, { ...tradeEvent(trade), createdAt: trade.close_date! }];
    })
    .map((event) => ({ ...event, _id: newId(Date.parse(event.createdAt)) }));
}

/** A message about a closed trade, if it is worth one. */
export function tradeMessage(trade: LedgerTrade): NewMessage | undefined {
  const { close_profit = 0, exit_reason } = trade;
  return exit_reason === 'stop_loss' || close_profit >= REMARKABLE ? resultOf(trade) : undefined;
}

function resultOf({ pair, traderId, open_rate, close_rate, close_profit = 0 }: LedgerTrade): NewMessage {
  return {
    title: `${pair} sold: ${percent(close_profit)}`,
    description: `Bought at <b>${price(open_rate)}</b>, sold at <b>${price(close_rate!)}</b>.`,
    icon: `heroicons_outline:${close_profit > 0 ? 'check-circle' : 'arrow-trending-down'}`,
    link: `/traders/${traderId}`,
  };
}

/** What an account has heard of its trades, the latest of it unread. */
export function pastMessages(trades: readonly LedgerTrade[]): Partial<Message>[] {
  return trades
    .filter(({ is_open }) => !is_open)
    .sort((a, b) => Date.parse(b.close_date!) - Date.parse(a.close_date!))
    .slice(0, RECENT_MESSAGES)
    .map((trade, index) => {
      const { userId, close_date: time } = trade;
      const own = { userId, time: time!, createdAt: time!, useRouter: true };
      return { ...resultOf(trade), ...own, read: index >= UNREAD_MESSAGES };
    });
}

function price(value: number): string {
  return value.toLocaleString('en-US', { maximumSignificantDigits: 6 });
}

function percent(fraction: number): string {
  return `${fraction > 0 ? '+' : ''}${(100 * fraction).toFixed(2)}%`;
}
