import type {
  DepositRecord,
  ExchangeLedgerEntry,
  ExchangeTransaction,
  Market,
} from '../../src/records/exchange.ts';
import { DAY } from '../../src/records/time.ts';
import { Random } from '../core/random.ts';
import type { Records } from '../core/records.ts';
import { USUAL_FEE } from '../world/engine/stakes.ts';
import { dollarPrice, priceOf } from '../world/market.ts';

export interface Entry {
  /** By which the exchange knows it, so that importing it twice adds nothing. */
  key: string;
  /** Milliseconds. */
  timestamp: number;
  datetime: string;
  symbol?: string;
}

type Told<Record> = Entry & Required<Omit<Record, '_id' | 'exchangeId' | 'info'>>;
type PastTrade = Told<ExchangeTransaction>;
type LedgerEntry = Told<ExchangeLedgerEntry> & Pick<ExchangeLedgerEntry, 'info'>;

export interface Day {
  transactions: PastTrade[];
  ledger: LedgerEntry[];
  deposits: Told<DepositRecord>[];
}

const NETWORKS = { BTC: 'Bitcoin', ETH: 'Ethereum', SOL: 'Solana', USDC: 'Base' } as const;

/** What somebody traded at an exchange. */
export function tradedPairs({ pairs, quotes }: Market, most = 10): string[] {
  return Object.keys(pairs)
    .filter((pair) => pair.endsWith(`/${quotes[0]!}`))
    .slice(0, most);
}

/** What happened in an account that trades these pairs, on the day that begins at `start`: always the same. */
export function dayAt(seed: string, pairs: string[], start: number): Day {
  const random = new Random(`${seed} ${start}`);
  const quote = pairs[0]!.split('/')[1]!;
  const day: Day = { transactions: [], ledger: [], deposits: [] };
  const dollars = (low: number, high: number, currency: string) =>
    digits(random.between(low, high) / dollarPrice(currency, start));

  const entry = (name: string): Entry => {
    const timestamp = start + random.whole(0, DAY - 1);
    return { key: `${name}-${start / DAY}-${random.whole(1e5, 1e6)}`, timestamp, datetime: iso(timestamp) };
  };
  const book = (...entry: Parameters<typeof entryFor>) => void day.ledger.push(entryFor(...entry));

  for (let count = random.whole(0, 2); count > 0; count--) {
    const at = entry('T');
    const symbol = random.pick(pairs);
    const side = random.pick(['buy', 'sell'] as const);
    const price = priceOf(symbol, at.timestamp);
    const amount = digits(dollars(40, 900, quote) / price);
    const cost = digits(amount * price);
    const fee = digits(cost * USUAL_FEE);
    addTrade(day, { ...at, symbol, side, amount, price, cost, fee, feeCurrency: quote });
  }
  if (random.next() < 0.06) {
    const at = entry('D');
    const [currency, network] = random.pick(Object.entries(NETWORKS));
    const amount = dollars(200, 2500, currency);
    const txid = Array.from({ length: 64 }, () => random.whole(0, 15).toString(16)).join('');
    day.deposits.push({ ...at, currency, amount, network, txid, status: 'ok' });
    book(at, 'deposit', currency, amount, { referenceId: txid });
  }
  if (random.next() < 0.03) {
    const status = random.pick(['ok', 'ok', 'ok', 'pending', 'canceled', 'failed']);
    book(entry('W'), 'withdrawal', quote, -dollars(100, 900, quote), { fee: dollars(1, 3, quote), status });
  }
  if (random.next() < 0.05)
    book(entry('M'), 'transfer', quote, -dollars(50, 500, quote), { account: 'spot → funding' });
  if (random.next() < 0.04) book(entry('F'), 'fee', quote, -dollars(0.1, 2, quote));
  if (random.next() < 0.04) {
    const [fromAmount, fromAsset, toAsset] = [dollars(20, 300, 'ETH'), 'ETH', 'BTC'];
    const toAmount = digits(fromAmount * priceOf('ETH/BTC', start));
    book(entry('C'), 'convert', toAsset, toAmount, { info: { fromAmount, fromAsset, toAmount, toAsset } });
  }
  if (random.next() < 0.02) {
    const transferredBnb = dollars(0.5, 4, 'BNB');
    book(entry('S'), 'dust', 'BNB', transferredBnb, { info: { transferredBnb } });
  }
  if (random.next() < 0.1)
    book(entry('R'), 'dividend', 'ETH', dollars(0.2, 3, 'ETH'), { info: { enInfo: 'ETH staking rewards' } });
  if (random.next() < 0.03) {
    const cryptoAmount = dollars(100, 600, 'BTC');
    const fiatAmount = Number((cryptoAmount * priceOf('BTC/EUR', start)).toFixed(2));
    const info = { side: 'buy', cryptoAmount, cryptoCurrency: 'BTC', fiatAmount, fiatCurrency: 'EUR' };
    book(entry('O'), 'fiat_order', 'BTC', cryptoAmount, { info });
  }
  return day;
}

/** What a bot's trade with real money has left behind there: a purchase, and a sale once it has ended. */
export function ordersOf(trade: Records['trades']): Day {
  const day: Day = { transactions: [], ledger: [], deposits: [] };
  const { _id, pair: symbol, amount, stake_currency: feeCurrency } = trade;
  const add = (side: PastTrade['side'], timestamp: number, price: number, fee: number | null) => {
    const at = { key: `T-${_id}-${side}`, timestamp, datetime: iso(timestamp) };
    addTrade(day, { ...at, symbol, side, amount, price, cost: digits(amount * price), fee, feeCurrency });
  };
  add('buy', trade.open_timestamp, trade.open_rate, trade.fee_open_cost);
  if (!trade.is_open) add('sell', trade.close_timestamp!, trade.close_rate!, trade.fee_close_cost ?? null);
  return day;
}

/** A trade is an entry in both of its currencies, too. */
function addTrade(day: Day, trade: PastTrade): void {
  const { key, timestamp, datetime, symbol, side, amount, cost, fee } = trade;
  const [base = '', quote = ''] = symbol.split('/');
  const at = { key, timestamp, datetime };
  const sign = side === 'buy' ? 1 : -1;
  day.transactions.push(trade);
  day.ledger.push(
    entryFor(at, 'trade', base, sign * amount),
    entryFor(at, 'trade', quote, -sign * cost, { fee }),
  );
}

function entryFor(
  at: Entry,
  type: string,
  currency: string,
  change: number,
  more: Partial<LedgerEntry> = {},
): LedgerEntry {
  return {
    ...at,
    key: `${at.key}-${type}-${currency}`,
    type,
    currency,
    direction: change < 0 ? 'out' : 'in',
    amount: Math.abs(change),
    fee: null,
    referenceId: at.key,
    status: 'ok',
    account: 'spot',
    ...more,
  };
}

function digits(value: number): number {
  return Number(value.toPrecision(6));
}

function iso(time: number): string {
  return new Date(time).toISOString();
}
