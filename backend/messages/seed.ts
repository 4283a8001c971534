/*
 * Builds a backdated inbox of 48 messages for one account. pastMessages steps back from now, lets
 * one of five makers write title, description, icon and link, and adds the owner, the times and
 * the read flag. Makers that quote prices ask priceOf for the message's own time, so the text
 * agrees with the market's history. One Random is handed along for every choice.
 */
import { Random } from '../core/random.ts';
import { priceOf } from '../world/market.ts';
import type { Message, NewMessage } from './messages.ts';

const HOUR = 60 * 60 * 1000;
const COUNT = 48;
const UNREAD = 5;
const COINS = ['BTC', 'ETH', 'SOL', 'XRP', 'BNB', 'ADA', 'LINK', 'AVAX', 'DOGE', 'SUI'];

/** What came in over the last weeks, with the prices that the market really had. */
export function pastMessages(userId: string): Omit<Message, '_id'>[] {
  const random = new Random('messages');
  return Array.from({ length: COUNT }, (_, index) => {
    // The gaps widen with age: message 10 is about 40 hours old, message 47 nearly 20 days. The
    // first step is one hour and the shift of 2 to 50 minutes can differ by 48 at most, so the
    // list stays newest first.
    const time = Date.now() - index ** 1.6 * HOUR - random.between(2, 50) * 60_000;
    // Indexes 4, 10, 16 and so on up to 46 get another kind, which makes 8 of 48; the rest tell of
    // closed trades.
    const make = index % 6 === 4 ? random.pick([moved, tested, optimised, connected]) : closed;
    // As the newest come first, the unread ones are indexes 0 to 4.
    const message = { ...make(random, time), useRouter: true, read: index >= UNREAD };
    const date = new Date(time).toISOString();
    return { ...message, userId, time: date, createdAt: date };
  });
}

function closed(random: Random, time: number): NewMessage {
  const pair = `${random.pick(COINS)}/USDT`;
  const hours = random.whole(2, 40);
  const [bought, sold] = [priceOf(pair, time - hours * HOUR), priceOf(pair, time)];
  const won = sold > bought;
  return {
    title: `${pair} sold: ${percent(sold / bought - 1)}`,
    description: `Bought at <b>${price(bought)}</b>, sold at <b>${price(sold)}</b> after ${hours} hours.`,
    icon: `heroicons_outline:${won ? 'check-circle' : 'arrow-trending-down'}`,
    link: '/traders',
  };
}

function moved(random: Random, time: number): NewMessage {
  const pair = `${random.pick(COINS)}/USDT`;
  const [before, now] = [priceOf(pair, time - 24 * HOUR), priceOf(pair, time)];
  return {
    title: `${pair} moved ${percent(now / before - 1)} in a day`,
    description: `It stands at <b>${price(now)}</b>. Your running traders go by their strategies.`,
    icon: 'heroicons_outline:fire',
    link: '/dashboard',
  };
}

function tested(): NewMessage {
  return {
    title: 'Backtest finished',
    description: 'Profit, drawdown and every trade of the tested range are ready to read.',
    icon: 'heroicons_outline:chart-bar',
    link: '/strategies',
  };
}

function optimised(): NewMessage {
  return {
    title: 'Optimization finished',
    description: 'The best settings found can be taken over into the strategy.',
    icon: 'heroicons_outline:adjustments-horizontal',
    link: '/strategies',
  };
}

function connected(): NewMessage {
  return {
    title: 'The exchange answered slowly',
    description: 'Some orders went out up to a minute late. All traders are connected again.',
    icon: 'heroicons_outline:exclamation-triangle',
    link: '/exchanges',
  };
}

/**
 * toFixed writes the minus itself, so only the plus has to be added: 0.0123 gives +1.23%, -0.05
 * gives -5.00%.
 */
function percent(share: number): string {
  return `${share < 0 ? '' : '+'}${(100 * share).toFixed(2)}%`;
}

/**
 * Significant digits suit dear and cheap coins alike: 64123.456 becomes 64,123.5 and 0.0812345678
 * becomes 0.0812346.
 */
const PRICE = new Intl.NumberFormat('en-US', { maximumSignificantDigits: 6 });

function price(value: number): string {
  return PRICE.format(value);
}
