import { DAY, MINUTE, TIMEFRAMES } from '../../src/records/time.ts';
import { hash } from '../core/random.ts';
import { mix, normal, Walk } from './walk.ts';

export { TIMEFRAMES } from '../../src/records/time.ts';

/**
 * A market that anybody may ask for any moment: the price is a function of coin and time alone, so all
 * candles, trades and balances agree with each other, at every start and without being stored.
 */

export interface Candle {
  /** Start, in milliseconds. */
  time: number;
  open: number;
  high: number;
  low: number;
  close: number;
  volume: number;
}

/** Usual price in US dollars, daily volume in millions of them, and the first day of trading. */
export const COINS: Readonly<Record<string, { price: number; volume: number; since: string }>> = {
  BTC: { price: 92_000, volume: 28_000, since: '2011-09-13' },
  ETH: { price: 3_150, volume: 16_000, since: '2015-08-07' },
  BNB: { price: 870, volume: 1_900, since: '2017-07-25' },
  SOL: { price: 138, volume: 4_200, since: '2020-04-10' },
  XRP: { price: 2.1, volume: 3_600, since: '2013-08-04' },
  ADA: { price: 0.43, volume: 700, since: '2017-10-01' },
  DOGE: { price: 0.14, volume: 1_400, since: '2013-12-15' },
  TRX: { price: 0.28, volume: 650, since: '2017-09-13' },
  AVAX: { price: 13.4, volume: 420, since: '2020-09-22' },
  LINK: { price: 13.6, volume: 560, since: '2017-09-20' },
  DOT: { price: 2.1, volume: 190, since: '2020-08-19' },
  LTC: { price: 82, volume: 480, since: '2013-04-28' },
  BCH: { price: 570, volume: 390, since: '2017-08-01' },
  XLM: { price: 0.24, volume: 180, since: '2014-08-05' },
  ATOM: { price: 2.3, volume: 110, since: '2019-03-14' },
  UNI: { price: 5.6, volume: 240, since: '2020-09-17' },
  ETC: { price: 13.1, volume: 95, since: '2016-07-24' },
  FIL: { price: 1.5, volume: 130, since: '2020-10-15' },
  NEAR: { price: 1.7, volume: 170, since: '2020-10-14' },
  APT: { price: 1.8, volume: 120, since: '2022-10-19' },
  ARB: { price: 0.21, volume: 110, since: '2023-03-23' },
  OP: { price: 0.31, volume: 90, since: '2022-06-01' },
  AAVE: { price: 182, volume: 260, since: '2020-10-15' },
  ALGO: { price: 0.13, volume: 45, since: '2019-06-21' },
  ICP: { price: 3.3, volume: 80, since: '2021-05-10' },
  VET: { price: 0.013, volume: 30, since: '2018-07-25' },
  INJ: { price: 5.4, volume: 75, since: '2020-10-21' },
  SUI: { price: 1.6, volume: 800, since: '2023-05-03' },
  HBAR: { price: 0.13, volume: 150, since: '2019-09-17' },
  PEPE: { price: 0.0000046, volume: 420, since: '2023-05-05' },
  SHIB: { price: 0.0000084, volume: 160, since: '2021-05-10' },
  XMR: { price: 395, volume: 110, since: '2014-05-21' },
  TON: { price: 1.6, volume: 95, since: '2024-08-08' },
  RUNE: { price: 0.66, volume: 60, since: '2020-09-04' },
  GRT: { price: 0.043, volume: 25, since: '2020-12-17' },
  SAND: { price: 0.13, volume: 35, since: '2020-08-14' },
  MANA: { price: 0.15, volume: 30, since: '2017-09-17' },
  XTZ: { price: 0.47, volume: 22, since: '2018-07-02' },
  EOS: { price: 0.21, volume: 20, since: '2017-07-01' },
  ZEC: { price: 420, volume: 520, since: '2016-10-29' },
  HYPE: { price: 27, volume: 310, since: '2024-11-29' },
  ENA: { price: 0.23, volume: 140, since: '2024-04-02' },
  WLD: { price: 0.58, volume: 105, since: '2023-07-24' },
  ONDO: { price: 0.43, volume: 70, since: '2024-01-18' },
  TAO: { price: 265, volume: 100, since: '2024-04-11' },
  FET: { price: 0.23, volume: 65, since: '2019-03-02' },
  POL: { price: 0.12, volume: 60, since: '2024-09-13' },
  CRV: { price: 0.37, volume: 58, since: '2020-08-15' },
  LDO: { price: 0.56, volume: 50, since: '2022-05-10' },
  SEI: { price: 0.13, volume: 48, since: '2023-08-15' },
  TIA: { price: 0.54, volume: 46, since: '2023-10-31' },
  JUP: { price: 0.2, volume: 42, since: '2024-01-31' },
  DASH: { price: 44, volume: 85, since: '2014-02-14' },
  KAS: { price: 0.045, volume: 28, since: '2022-06-01' },
  STX: { price: 0.27, volume: 24, since: '2019-10-25' },
  IMX: { price: 0.25, volume: 22, since: '2021-11-05' },
  CHZ: { price: 0.032, volume: 27, since: '2019-07-01' },
  THETA: { price: 0.29, volume: 15, since: '2018-01-17' },
  AXS: { price: 0.88, volume: 18, since: '2020-11-04' },
  FLOW: { price: 0.2, volume: 12, since: '2021-01-27' },
  NEO: { price: 3.8, volume: 14, since: '2016-09-09' },
  IOTA: { price: 0.092, volume: 11, since: '2017-06-13' },
  COMP: { price: 28, volume: 17, since: '2020-06-18' },
  SNX: { price: 0.46, volume: 16, since: '2018-03-14' },
  ENS: { price: 10.4, volume: 26, since: '2021-11-09' },
  BAT: { price: 0.22, volume: 19, since: '2017-06-01' },
  KAVA: { price: 0.084, volume: 9, since: '2019-10-23' },
  QTUM: { price: 1.3, volume: 13, since: '2017-05-24' },
  YFI: { price: 3_600, volume: 10, since: '2020-07-18' },
  ZRX: { price: 0.13, volume: 8, since: '2017-08-16' },
};

/** What people call coins besides their signs. */
export const COIN_NAMES: Readonly<Record<string, string>> = {
  BTC: 'Bitcoin', ETH: 'Ethereum', SOL: 'Solana', ADA: 'Cardano', DOGE: 'Dogecoin', AVAX: 'Avalanche',
  LINK: 'Chainlink', DOT: 'Polkadot', LTC: 'Litecoin', XLM: 'Stellar', ATOM: 'Cosmos', UNI: 'Uniswap',
  TRX: 'Tron', NEAR: 'Near', APT: 'Aptos', ARB: 'Arbitrum', OP: 'Optimism', FIL: 'Filecoin', ALGO: 'Algorand',
  BCH: 'Bitcoin Cash', ETC: 'Ethereum Classic', VET: 'VeChain', INJ: 'Injective', HBAR: 'Hedera',
}; // prettier-ignore

/** Worth one dollar, always. */
const STABLE = new Set(['USD', 'USDT', 'USDC', 'BUSD', 'DAI', 'TUSD', 'FDUSD']);

/** Units of each state's currency for one US dollar, about where they usually are. */
const FIAT: Readonly<Record<string, number>> = {
  AUD: 1.52, BRL: 5.4, CAD: 1.39, CHF: 0.8, CLP: 945, CNY: 7.1, CZK: 21, DKK: 6.4, EUR: 0.86, GBP: 0.75, HKD: 7.8,
  HUF: 333, IDR: 16_600, ILS: 3.3, INR: 88.5, JPY: 155, KRW: 1_455, MXN: 18.4, MYR: 4.15, NOK: 10.1, NZD: 1.75,
  PHP: 58.6, PKR: 281, PLN: 3.65, RUB: 80, SEK: 9.5, SGD: 1.3, THB: 32.4, TRY: 42.2, TWD: 31, ZAR: 17.2, USD: 1,
}; // prettier-ignore

export const FIAT_CURRENCIES = Object.keys(FIAT);

/** Which of its possible courses the market takes: one in which the end of 2026 is neither a crash nor a rush. */
const COURSE = 'e';
/** When all coins stand at their usual prices. */
const USUAL_TIME = Date.UTC(2026, 11, 1);
/** Deviation over a year: what all coins share, and what is each one's own. Coins that few people trade swing more. */
const SHARED = 0.45;
const OWN = new Map(Object.entries(COINS).map(([coin, { volume }]) => [coin, 0.8 * volume ** -0.12]));
const FIAT_SWING = 0.06;

/** Whether it is money of a state, or a coin that stands for a dollar: such amounts are counted in hundredths. */
export function isMoney(currency: string): boolean {
  return STABLE.has(currency) || Object.hasOwn(FIAT, currency);
}

/** The price of a currency in US dollars; 0 for what nobody trades. */
export function dollarPrice(symbol: string, time = Date.now()): number {
  if (STABLE.has(symbol)) return 1;
  const rate = fiatRate(symbol, time);
  if (rate) return 1 / rate;
  const price = COINS[symbol]?.price;
  if (!price) return 0;
  return price * Math.exp(SHARED * away('market', time) + OWN.get(symbol)! * away(symbol, time));
}

/** Units of a state's currency for one US dollar; nothing for one that isn't kept. */
export function fiatRate(currency: string, time = Date.now()): number | undefined {
  const usual = FIAT[currency];
  if (usual === undefined || usual === 1) return usual;
  return round(usual * Math.exp(FIAT_SWING * away(`fiat ${currency}`, time)));
}

/** The price of a pair such as "BTC/USDT". */
export function priceOf(pair: string, time = Date.now()): number {
  const [base = '', quote = ''] = pair.split('/');
  return round(rateOf(base, quote, time));
}

/** When somebody first traded a pair, as far as that is known. */
export function tradedSince(pair: string): number {
  return Math.max(...pair.split('/').map((coin) => Date.parse(COINS[coin]?.since ?? '2010-01-01')));
}

function rateOf(base: string, quote: string, time: number): number {
  const [own, other] = [OWN.get(base), OWN.get(quote)];
  if (!own || !other) return dollarPrice(base, time) / dollarPrice(quote, time);
  // What all coins share makes no difference between two of them.
  return (
    (COINS[base]!.price / COINS[quote]!.price) * Math.exp(own * away(base, time) - other * away(quote, time))
  );
}

/** The candles that start from `from` (included) to `to` (excluded). */
export function candles(pair: string, timeframe: string, from: number, to: number): Candle[] {
  const length = TIMEFRAMES[timeframe];
  if (!length) throw new RangeError(`Unknown timeframe ${timeframe}`);
  const result: Candle[] = [];
  for (let time = Math.ceil(from / length) * length; time < to; time += length) {
    result.push(candleAt(pair, time, length, result.at(-1)?.close));
  }
  return result;
}

/** The candle that is forming at that moment: it closes at the price of the moment. */
export function formingCandle(pair: string, timeframe: string, now = Date.now()): Candle {
  const length = TIMEFRAMES[timeframe]!;
  const time = Math.floor(now / length) * length;
  return candleAt(pair, time, Math.max(now - time, 1000));
}

/** Between which prices a pair has moved within a candle, from one moment to another: no other ones than the candle has. */
export function pricesWithin(
  pair: string,
  timeframe: string,
  from: number,
  to: number,
): { open: number; high: number; low: number } {
  const length = TIMEFRAMES[timeframe]!;
  const start = Math.floor(from / length) * length;
  const open = priceOf(pair, from);
  const parts = partsOf(length);
  const prices = Array.from({ length: parts }, (_, part) => start + (length * (part + 1)) / parts)
    .filter((time) => time > from && time <= to)
    .map((time) => priceOf(pair, time));
  return { open, high: Math.max(open, ...prices), low: Math.min(open, ...prices) };
}

/** How many parts of a candle are looked at for its high and low: trades within it should not lie outside of them. */
const partsOf = (length: number) => Math.min(Math.max(4, Math.round(length / (5 * MINUTE))), 24);
/** From high to low, for a candle of a day. */
const USUAL_RANGE = 0.04;

function candleAt(pair: string, time: number, length: number, open = priceOf(pair, time)): Candle {
  const [base, quote] = pair.split('/') as [string, string];
  const close = round(rateOf(base, quote, time + length));
  let [high, low] = [Math.max(open, close), Math.min(open, close)];
  const parts = partsOf(length);
  for (let part = 1; part < parts; part++) {
    const price = rateOf(base, quote, time + (length * part) / parts);
    if (price > high) high = round(price);
    else if (price < low) low = round(price);
  }
  // The more prices move, the more is traded.
  const moved = (high / low - 1) / USUAL_RANGE + 0.3 * Math.sqrt(length / DAY);
  const busy = Math.exp(0.3 * normal(mix(hash(base), time / MINUTE))) * moved;
  const daily = (COINS[base]?.volume ?? 5) * 1e6;
  const volume = round((daily * busy * Math.sqrt(length / DAY)) / dollarPrice(base, time));
  return { time, open, high, low, close, volume };
}

const walks = new Map<string, { walk: Walk; usual: number }>();

/** How far something has walked from where it usually is. */
function away(name: string, time: number): number {
  let known = walks.get(name);
  if (!known) {
    const walk = new Walk(`${COURSE} ${name}`);
    known = { walk, usual: walk.at(USUAL_TIME) };
    walks.set(name, known);
  }
  return known.walk.at(time) - known.usual;
}

/** To the eight digits that exchanges give. */
function round(value: number): number {
  if (!(value > 0 && value < Infinity)) return value; // what nobody trades
  const unit = 10 ** (7 - Math.floor(Math.log10(value)));
  return Math.round(value * unit) / unit;
}
