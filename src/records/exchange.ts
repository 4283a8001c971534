/** One pair of a whitelist or blacklist: base and quote currency. */
export interface PairRef {
  left: string;
  right: string;
}

export function pairText({ left, right }: PairRef): string {
  return [left, right].filter((part) => !!part).join('/');
}

export interface BalanceItem {
  symbol: string;
  amount: number;
  fiat: number;
}

export interface BalanceSnapshot {
  sum: number;
  /** Of all money values; where it is missing, they are in the user's display currency. */
  currency?: string;
  /** In BTC. */
  total: number;
  items: BalanceItem[];
  updatedAt: string;
}

export interface DownloadedRange {
  key: string;
  from: string;
  to: string;
  /** In bytes. */
  size?: number;
}

/** The candles that are stored for an account. */
export interface DownloadedData {
  pairs?: Record<string, DownloadedRange[]>;
  sizes?: { key: string; value: string }[];
  size?: string | number;
  updatedAt?: string;
}

/** A user's account at an exchange. Of its credentials only their presence can be read. */
export interface ExchangeAccount {
  _id: string;
  name?: string;
  /** Alias of the exchange; missing until one is chosen. */
  which?: string;
  avatar?: string;
  connected?: boolean;
  requiredCredentials?: string[];
  whitelist?: PairRef[];
  blacklist?: PairRef[];
  balances?: BalanceSnapshot;
  downloaded?: DownloadedData;
  createdAt?: string;
  updatedAt?: string;
  [credential: string]: unknown;
}

/** A supported exchange. */
export interface Marketplace {
  _id: string;
  alias: string;
  name: string;
  urls?: { logo?: string } & Partial<Record<'www' | 'doc' | 'fees' | 'api', string | string[]>>;
  timeframes?: Record<string, unknown> | string[];
  requiredCredentials?: Record<string, boolean>;
  has?: Record<string, boolean | 'emulated' | null>;
  api?: { public?: object; private?: object };
  countries?: string | string[];
  version?: string;
  rateLimit?: number;
  fees?: { trading?: { maker?: number; taker?: number } };
  marketsCount?: number;
  currenciesCount?: number;
  cors?: boolean;
  sandbox?: boolean;
  pro?: boolean;
}

/** What can be traded at one exchange. */
export interface Market {
  _id: string;
  /** Alias of the exchange. */
  exchange: string;
  bases: string[];
  quotes: string[];
  /** By pair text, such as "BTC/USDT". */
  pairs: Record<string, unknown>;
}

/** Asks for the candles of the account's whitelisted pairs. */
export interface DownloadRequest {
  exchangeId: string;
  /** Goes back with the progress events of this download. */
  nonce: string;
  provider: string;
  overrides?: DownloadOverrides;
}

export interface DownloadOverrides {
  timeframes?: string[];
  /** Start day, a hyphen and perhaps the end day, each as YYYYMMDD. */
  timerange?: string;
}

export interface DownloadWebhookEvent {
  _id: string;
  event: string;
  nonce: string;
  exchangeId: string;
  message?: string;
  /** True on the event that ends a download. */
  finished?: boolean;
  createdAt: string;
  [field: string]: unknown;
}

/** Copies an account's history from its exchange. */
export interface SyncJob {
  _id: string;
  exchangeId: string;
  status: 'pending' | 'running' | 'completed' | 'failed' | 'paused' | 'cancelled';
  fetchedCount?: number;
  totalSymbols?: number;
  processedSymbols?: number;
  currentSymbol?: string;
  error?: string;
  createdAt: string;
}

/** What was copied from there. */
interface HistoryEntry {
  _id: string;
  exchangeId: string;
  timestamp: number;
  datetime: string;
}

/** A trade that was made at the exchange. */
export interface ExchangeTransaction extends HistoryEntry {
  symbol: string;
  side: 'buy' | 'sell';
  amount: number;
  price: number;
  cost: number;
  fee: number | null;
  feeCurrency?: string;
}

/** An entry in the account's own books at the exchange. */
export interface ExchangeLedgerEntry extends HistoryEntry {
  type?: string;
  currency: string;
  direction: 'in' | 'out';
  amount: number;
  fee: number | null;
  referenceId?: string;
  /** "ok", "pending", "failed", "canceled" or what else the exchange says. */
  status?: string;
  account?: string;
  info?: LedgerEntryInfo;
}

/** What only some types of entries tell. */
export interface LedgerEntryInfo {
  fromAmount?: number;
  fromAsset?: string;
  toAmount?: number;
  toAsset?: string;
  transferredBnb?: number;
  enInfo?: string;
  side?: string;
  cryptoAmount?: number;
  cryptoCurrency?: string;
  fiatAmount?: number;
  fiatCurrency?: string;
}

export interface DepositRecord extends HistoryEntry {
  currency: string;
  amount: number;
  network?: string;
  txid?: string;
  status?: string;
}

/** The currency that was asked for or, if none of the account's pairs is paid with it, that of most of them. */
export function stakeFor(
  { whitelist = [] }: Pick<ExchangeAccount, 'whitelist'>,
  wanted: string | undefined,
): string | undefined {
  const quotes = whitelist.map(({ right }) => right);
  if (!wanted || !quotes.length || quotes.includes(wanted)) return wanted;
  const countOf = (quote: string) => quotes.filter((one) => one === quote).length;
  return quotes.sort((a, b) => countOf(b) - countOf(a))[0];
}
