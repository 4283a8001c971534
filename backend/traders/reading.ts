/*
 * Turns what a user sends for a bot into settings that can be stored, or refuses it with a message
 * that names the setting. `readChoices` takes the few fields of the record itself and leaves the
 * rest to `readFields`, which goes through a table of labels and readers. The small functions at
 * the end make those readers, and `group` nests a table within another. Because the tables are
 * walked and not the data, fields without a reader are dropped silently.
 */
import type { TraderPricing, TraderSettings } from '../../src/records/trader.ts';
import { isRecord } from '../core/query.ts';
import { choiceOf, nameOf, numberOf, refuse, switchOf } from '../core/reading.ts';
import type { Data } from '../core/rights.ts';
import { dollarPrice, FIAT_CURRENCIES } from '../world/market.ts';

type Reader = (value: unknown, label: string) => unknown;
/**
 * The `-?` makes optional fields required here, so a setting added to the type without a reader
 * doesn't compile.
 */
type Readers<T> = { [Field in keyof T]-?: [label: string, read: Reader] };

/**
 * Checks only the form; whether there is such a coin is decided by its price.
 */
const CRYPTOCURRENCY = /^[A-Z0-9]{2,12}$/;

/**
 * Shared by entry and exit pricing. The tables call `oneOf`, `number` and the others while the
 * module loads, which works because those are hoisted function declarations; as `const` functions
 * further down they would not exist yet.
 */
const PRICING: Readers<TraderPricing> = {
  price_side: ['Price side', oneOf('ask', 'bid', 'same', 'other')],
  price_last_balance: ['Last price balance', number(0, 1)],
  use_order_book: ['Use order book', switchOf],
  order_book_top: ['Order book top', whole(1, 50)],
};

/** How each setting is read: the engine would fall over anything else. */
const SETTINGS: Readers<TraderSettings> = {
  stake_currency: ['Stake currency', currency],
  stake_amount: ['Stake amount', stake],
  dry_run: ['Dry-Run', switchOf],
  dry_run_wallet: ['Dry-Run wallet', number(0, 1e9)],
  max_open_trades: ['Max open trades', whole(-1, 1000)],
  tradable_balance_ratio: ['Tradable balance ratio', number(0, 100)],
  handling: ['Pair handling', oneOf('VolumePairList', 'StaticPairList')],
  plugins: [
    'Pair filters',
    group<TraderSettings['plugins']>({
      number_assets: ['Number of assets', whole(0, 1000)],
      refresh_period: ['Refresh period', number(0, 10_000)],
      sortByPerformance: ['Sort by performance', switchOf],
      ignoreLowValue: ['Ignore low value coins', switchOf],
      removeRecentlyListed: ['Remove recently listed coins', switchOf],
      removeRecentlyListedDays: ['Days since listing', number(0, 10_000)],
    }),
  ],
  cancel_open_orders_on_exit: ['Cancel open orders on exit', switchOf],
  fiat_display_currency: ['Display currency', currency],
  unfilledtimeout: [
    'Unfilled timeout',
    group<TraderSettings['unfilledtimeout']>({
      entry: ['Entry timeout', number(0, 100_000)],
      exit: ['Exit timeout', number(0, 100_000)],
    }),
  ],
  order_types: [
    'Order types',
    group<TraderSettings['order_types']>({
      entry: ['Entry order', oneOf('limit', 'market')],
      exit: ['Exit order', oneOf('limit', 'market')],
      stoploss: ['Stop-loss order', oneOf('limit', 'market')],
      stoploss_on_exchange: ['Stop-loss on exchange', switchOf],
    }),
  ],
  entry_pricing: ['Entry pricing', group(PRICING)],
  exit_pricing: ['Exit pricing', group(PRICING)],
};

/** What a user may set of a bot; the rest of a record is the engine's to tell. */
export function readChoices(sent: Data, current: Data = {}): Data {
  // Holds only what was sent, so that a patch leaves the other fields alone.
  const read: Data = {};
  if (sent['name'] !== undefined) read['name'] = nameOf(sent['name'], 'A trader').trim();
  for (const field of ['running', 'reset']) {
    if (sent[field] !== undefined) read[field] = switchOf(sent[field], field);
  }
  // `null` takes the account or strategy away and is stored as an empty string, the same value
  // that deleting one leaves in a bot.
  for (const field of ['exchangeId', 'strategyId']) {
    if (sent[field] !== undefined) read[field] = sent[field] === null ? '' : String(sent[field]);
  }
  return { ...read, ...readFields(SETTINGS, sent, current) };
}

function readFields<T>(readers: Readers<T>, sent: Data, current: Data): Data {
  const read: Data = {};
  for (const [field, [label, reader]] of Object.entries<[string, Reader]>(readers)) {
    // Only a missing field is skipped; `null` goes to the reader, which has to judge it.
    if (sent[field] === undefined) continue;
    const value = reader(sent[field], label);
    // Groups may be sent in part: with `{ entry: 'limit', exit: 'limit' }` stored and `{ exit:
    // 'market' }` sent, the entry order stays. Without the merge, the stored group would be
    // replaced by the part.
    read[field] = isRecord(value) ? { ...(current[field] as Data | undefined), ...value } : value;
  }
  return read;
}

function group<T>(readers: Readers<T>): Reader {
  // Starts from an empty record because the outer `readFields` does the merging. That goes one
  // level deep, so a group within a group would lose what wasn't sent.
  return (value, label) =>
    isRecord(value) ? readFields(readers, value, {}) : refuse(`"${label}" can't be read`);
}

/**
 * Both limits are allowed. Numbers sent as text are refused, and so is NaN, which fails both
 * comparisons.
 */
function number(low: number, high: number): Reader {
  return (value, label) =>
    typeof value === 'number' && value >= low && value <= high
      ? value
      : refuse(`"${label}" must be a number from ${low} to ${high.toLocaleString('en-US')}`);
}

function whole(low: number, high: number): Reader {
  return (value, label) =>
    Number.isInteger(value) && (value as number) >= low && (value as number) <= high
      ? value
      : refuse(`"${label}" must be a whole number from ${low} to ${high.toLocaleString('en-US')}`);
}

function oneOf(...choices: string[]): Reader {
  return (value, label) => choiceOf(value, label, ...choices);
}

function currency(value: unknown, label: string): string {
  // Fiat currencies pass by their list alone. Others need the right form and a price above 0, so
  // `usdt` fails for its lower case.
  const known =
    typeof value === 'string' &&
    (FIAT_CURRENCIES.includes(value) || (CRYPTOCURRENCY.test(value) && dollarPrice(value) > 0));
  return known ? value : refuse(`"${label}" must be a currency, such as USDT`);
}

/** Kept as it was typed; "unlimited" gives each trade an even share. */
function stake(value: unknown, label: string): string | number {
  // Text stays text, without the spaces around it: " 20 " becomes "20", not 20. Code that
  // calculates with a stake has to convert it and expect "unlimited".
  const amount = typeof value === 'string' ? value.trim() : value;
  if (amount === 'unlimited' || numberOf(amount, (number) => number > 0)) return amount as string | number;
  return refuse(`"${label}" must be a number above 0`);
}
