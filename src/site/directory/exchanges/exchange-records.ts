/*
 * Describes the records behind the exchange pages and turns a back end record into what they show.
 * pageOf adds display texts to it, capabilitiesOf sorts its has map, and questionsOf writes the
 * questions, with keyFor choosing the advice on keys. ExchangeSeo has the same text fields as the
 * result of pageOf, so questionsOf accepts either. The functions keep no state, and absent
 * optional fields lead to a dash, an empty list or a general sentence.
 */
import { capitalised } from '../../../core/words';
import type { Marketplace } from '../../../records/exchange';
import type { FaqItem } from '../../seo/seo.service';

/** What the site's server knows of an exchange; in a browser the back end's record takes its place. */
export interface ExchangeSeo {
  slug: string;
  name: string;
  description: string;
  features: string[];
  tradingPairs: string;
  /**
   * Shown under "API Version"; pageOf fills it with texts such as "API v5".
   */
  founded: string;
  headquarters: string;
  website: string | null;
  capabilities: string[];
  requiredCredentials?: Record<string, boolean>;
  /** Whether the back end knows them. */
  hasFees: boolean;
}

/** More about the exchanges that are asked for most. */
export interface ExchangeEnriched {
  name: string;
  /** By volume, the largest first. */
  topPairs?: PairItem[];
  topCoins?: string[];
  /**
   * Raw names such as "fetchTicker", since they become part of addresses and are compared exactly
   * with them.
   */
  capabilities?: string[];
  timeframes?: string[];
  marketsCount?: number;
  /** What is worth knowing of the usual capabilities, for those who read the file. */
  capabilityDescriptions?: Record<string, string>;
}

/**
 * The base and quote have to be upper case: the pair search compares them unchanged with an
 * upper-case query, and the coin page compares base with the address.
 */
export interface PairItem {
  symbol: string;
  base: string;
  quote: string;
  /** Its place in an address, such as "BTCxUSDT". */
  urlSymbol: string;
  /** In US dollars. */
  volume24h: number;
}

export const ENRICHED = 'exchange-enriched';

/** An exchange as its page shows it. */
export type ExchangePage = Pick<
  ExchangeSeo,
  'name' | 'description' | 'features' | 'tradingPairs' | 'founded' | 'headquarters'
> &
  Partial<Marketplace>;

/**
 * Sets the order of both lists that capabilitiesOf filters from it. A name must match its key in
 * has exactly, or it counts as unsupported.
 */
const KEY_CAPABILITIES = [
  ...['fetchOHLCV', 'fetchTickers', 'fetchTicker', 'fetchOrderBook', 'fetchTrades', 'fetchBalance'],
  ...['createOrder', 'cancelOrder', 'fetchOrder', 'fetchOrders', 'fetchOpenOrders', 'fetchClosedOrders'],
  ...['fetchMyTrades', 'fetchDeposits', 'fetchWithdrawals'],
];

/**
 * Any leading "v" is removed before one is added, so "v5" and "5" both give "API v5". Countries
 * may be one text or a list, which is joined with commas. A count of 1500 markets becomes "1500+",
 * while 0 or none becomes a dash.
 */
export function pageOf(market: Marketplace): ExchangePage {
  const { name, version, countries, marketsCount } = market;
  // The spread stands first so that the texts below win over fields of the same name; fees,
  // addresses and credentials pass through unchanged.
  return {
    ...market,
    description: `${name} is a cryptocurrency exchange supported by Zentaro for automated algorithmic trading. Connect your account to run AI-powered strategies with dozens of technical indicators, 24/7.`,
    features: ['OHLCV data for backtesting & live trading', 'Algorithmic order placement via API'],
    tradingPairs: marketsCount ? `${marketsCount}+` : '—',
    founded: version ? `API v${String(version).replace(/^v/, '')}` : '—',
    headquarters: [countries ?? '—'].flat().join(', '),
  };
}

/**
 * Without has, all three lists are empty, so nothing is claimed either way. A truthy value other
 * than true or "emulated" lands in neither of the first two.
 */
export function capabilitiesOf({ has }: Marketplace) {
  const offers = (name: string) => has?.[name] === true || has?.[name] === 'emulated';
  return {
    supportedCapabilities: KEY_CAPABILITIES.filter((name) => has && offers(name)),
    unsupportedCapabilities: KEY_CAPABILITIES.filter((name) => has && !has[name]),
    /** Those that are there come first. */
    tradingFeatures: Object.entries(has ?? {})
      .filter(([, value]) => typeof value === 'boolean' || value === 'emulated')
      .map(([key, value]) => ({ key, label: humanizeCap(key), value }))
      .sort((a, b) => Number(!a.value) - Number(!b.value) || a.label.localeCompare(b.label)),
  };
}

/** "createOrder" as "Create Order". */
export function humanizeCap(capability: string): string {
  // Each capital gets a space before it, so "fetchOHLCV" becomes "Fetch O H L C V". The trim
  // removes the space that a capital at the start would leave.
  return capitalised(capability.replace(/([A-Z])/g, ' $1').trim());
}

/** Not every exchange has keys that can be kept from withdrawing. */
function keyFor({ name, requiredCredentials = {} }: ExchangePage): string {
  const { privateKey, login } = requiredCredentials;
  // Checked first and returned at once, so an exchange that asks for both a private key and a
  // login gets only this advice.
  if (privateKey) {
    return `${name} asks for a private key, and such a key may be able to move all that it guards. Create one for trading alone, and never use that of the wallet that holds your savings.`;
  }
  const key = `Create an API key in your ${name} account settings. Give it the right to read and to trade, but never to withdraw.`;
  return login
    ? `${key} ${name} also asks for the login and password of your account, which have no such limits.`
    : key;
}

export function questionsOf(exchange: ExchangePage, marketsCount = 0): FaqItem[] {
  const { name, tradingPairs } = exchange;
  // A served record carries no fees, so the answer points to the exchange's website until the back
  // end's record takes over.
  const { maker, taker } = exchange.fees?.trading ?? {};
  const percent = (fee: number) => (fee * 100).toFixed(2);
  // Both fees are needed for the sentence. Comparing with undefined keeps a fee of 0, shown as
  // "0.00%"; 0.001 is shown as "0.10%".
  const fees =
    maker === undefined || taker === undefined
      ? 'Please check the exchange website for the latest fee schedule.'
      : `Maker fee: ${percent(maker)}%, Taker fee: ${percent(taker)}%.`;
  const key = exchange.requiredCredentials?.['privateKey']
    ? 'a private key made for trading'
    : 'an API key that can read and trade';
  const markets = marketsCount ? ` (${marketsCount.toLocaleString('en-US')} total markets)` : '';
  return [
    {
      question: `Does Zentaro support ${name}?`,
      answer: `Yes, fully. Connect your ${name} account with ${key}, and run automated bots, backtests and hyper-optimisations right away.`,
    },
    {
      question: `How many trading pairs are available on ${name}?`,
      answer: `${name} offers ${tradingPairs} trading pairs${markets}. Automated strategies can trade every listed pair.`,
    },
    {
      question: `What are the trading fees on ${name}?`,
      answer: `${fees} Zentaro’s backtests include these costs, so you can judge the net profit of a strategy before you go live.`,
    },
    {
      question: `How do I connect ${name} to Zentaro?`,
      answer: `${keyFor(exchange)} Then paste it into the exchange connection wizard. Keys are stored encrypted and never shown.`,
    },
    {
      question: `Can I run multiple bots on ${name} simultaneously?`,
      answer:
        'Yes. Run several independent bots at once, each on its own pair or strategy, and manage all of them from one dashboard.',
    },
  ];
}
