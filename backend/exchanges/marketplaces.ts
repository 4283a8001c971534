import type { Market, Marketplace } from '../../src/records/exchange.ts';
import type { Backend } from '../core/backend.ts';
import { Random } from '../core/random.ts';
import { COINS, TIMEFRAMES } from '../world/market.ts';
import known from './marketplaces.json' with { type: 'json' };

/** One exchange as the seed has it: lists are texts with blanks between. */
type Known = Pick<
  Marketplace,
  'alias' | 'name' | 'version' | 'countries' | 'rateLimit' | 'cors' | 'sandbox' | 'pro'
> & { fees?: { maker: number; taker: number } } & Partial<
    Record<
      | ('www' | 'doc' | 'feeSchedule' | 'api' | 'credentials' | 'timeframes')
      | ('has' | 'emulated' | 'lacks' | 'public' | 'private'),
      string
    >
  >;

/** What people pay with where it isn't the usual; the main one comes first. */
const QUOTES: Partial<Record<string, string>> = {
  backpack: 'USDC USDT',
  binance: 'USDT USDC FDUSD BTC BNB ETH EUR TRY BRL',
  binanceus: 'USDT USD BTC',
  bitfinex: 'USD USDT BTC EUR',
  bitstamp: 'USD EUR GBP USDT BTC',
  bitvavo: 'EUR USDC',
  cex: 'USD EUR GBP USDT',
  coinbase: 'USD USDC EUR GBP USDT BTC',
  coinbaseexchange: 'USD EUR GBP USDT BTC',
  coinmetro: 'EUR USD',
  cryptocom: 'USD USDT BTC',
  exmo: 'USDT USD EUR BTC PLN',
  gate: 'USDT USDC BTC ETH',
  gemini: 'USD EUR GBP BTC',
  hollaex: 'USDT',
  kraken: 'USD EUR USDT USDC GBP CAD BTC ETH',
  kucoin: 'USDT USDC BTC ETH EUR',
  luno: 'ZAR MYR USDT',
  myokx: 'EUR USDC USDT',
  okx: 'USDT USDC EUR USD BTC',
  onetrading: 'EUR',
  bybit: 'USDT USDC EUR BTC',
  zonda: 'PLN EUR USDT BTC',
};
/** Other exchanges of these countries trade in the currency of the country first. */
const HOME: Partial<Record<string, string>> = {
  AU: 'AUD', BR: 'BRL', CA: 'CAD', ID: 'IDR', IN: 'INR', JP: 'JPY', KR: 'KRW', MX: 'MXN', PH: 'PHP', TR: 'TRY', TW: 'TWD',
}; // prettier-ignore
const LARGE = new Set([
  'binance',
  'bitget',
  'bybit',
  'coinbase',
  'gate',
  'htx',
  'kraken',
  'kucoin',
  'mexc',
  'okx',
]);
const CROSS = new Set(['BTC', 'ETH', 'BNB']);
/** New bots watch the 30 largest pairs against bitcoin, wherever they are. */
const MOST_CROSSED = 34;

declare module '../core/records.ts' {
  interface Records {
    marketplaces: Marketplace;
    markets: Market;
  }
}

/** Which exchanges there are, and what can be traded at each. */
export function marketplaces(backend: Backend): void {
  backend.collection('marketplaces', { readers: 'visitors' }).fill(supportedExchanges);
  const markets = backend.collection('markets', { readers: 'accounts' });
  markets.fill(() => (known as Known[]).map(listingOf));
}

export function supportedExchanges(): Omit<Marketplace, '_id'>[] {
  return (known as Known[]).map((exchange) => read(exchange, listingOf(exchange)));
}

/** What the catalogue says today of an exchange and of what is traded there. */
export function listed(alias: string) {
  const exchange = (known as Known[]).find((one) => one.alias === alias);
  if (!exchange) return undefined;
  const market = listingOf(exchange);
  return { market, marketplace: read(exchange, market) };
}

/** One of the supported exchanges. */
export function marketplaceOf(backend: Backend, alias: unknown): Marketplace | undefined {
  return [...backend.records('marketplaces').all()].find((exchange) => exchange.alias === alias);
}

/** What is traded at an exchange. */
export function marketOf(backend: Backend, alias: unknown): Market | undefined {
  return [...backend.records('markets').all()].find(({ exchange }) => exchange === alias);
}

function read(exchange: Known, { bases, quotes, pairs }: Omit<Market, '_id'>): Omit<Marketplace, '_id'> {
  const { alias, name, www, doc, feeSchedule, api, fees, credentials, timeframes, has, emulated, lacks } =
    exchange;
  const { version, countries, rateLimit, cors, sandbox, pro } = exchange;
  return {
    alias,
    name,
    urls: { logo: `/assets/images/exchanges/${alias}.svg`, www, doc, fees: feeSchedule, api },
    // Only those that the service has candles of, too.
    timeframes: Object.fromEntries(
      (timeframes?.split(' ') ?? []).flatMap((frame) => (TIMEFRAMES[frame] ? [[frame, frame]] : [])),
    ),
    requiredCredentials: flags(credentials, true),
    has: { ...flags(has, true), ...flags(emulated, 'emulated' as const), ...flags(lacks, false) },
    api: { public: flags(exchange.public, 1), private: flags(exchange.private, 1) },
    fees: fees && { trading: fees },
    marketsCount: Object.keys(pairs).length,
    currenciesCount: new Set([...bases, ...quotes]).size,
    version,
    countries,
    rateLimit,
    cors,
    sandbox,
    pro,
  };
}

function flags<T>(words: string | undefined, value: T): Record<string, T> {
  return Object.fromEntries((words?.split(' ') ?? []).map((word) => [word, value]));
}

/** Large exchanges list every coin, small ones only those that are traded most. */
function listingOf({ alias, countries }: Known): Omit<Market, '_id'> {
  const random = new Random(`market ${alias}`);
  const home = HOME[countries?.[0] ?? ''];
  const usual = (
    QUOTES[alias] ?? (home ? `${home} USDT` : random.pick(['USDT', 'USDT USDC', 'USDT BTC ETH']))
  ).split(' ');
  // Wherever they are, new bots stake bitcoin, and their users see its price in USDT first.
  const quotes = [...new Set([...usual, 'BTC', 'USDT'])];
  const coins = Object.keys(COINS).sort((a, b) => COINS[b]!.volume - COINS[a]!.volume);
  const bases = coins.slice(
    0,
    LARGE.has(alias) ? coins.length : random.whole(MOST_CROSSED, coins.length - 8),
  );
  const pairs: Market['pairs'] = {};
  quotes.forEach((quote, place) => {
    const traded = bases.slice(0, CROSS.has(quote) ? MOST_CROSSED : Math.ceil(bases.length / (place + 1)));
    for (const base of traded) if (base !== quote) pairs[`${base}/${quote}`] = true;
  });
  return { exchange: alias, bases, quotes, pairs };
}
