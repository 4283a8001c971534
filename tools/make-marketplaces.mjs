// Writes what is known of the supported exchanges; `make-exchange-pictures.mjs` then draws a picture for each of them.
// The library that knows them is large and needed here only, so it stays outside the project:
//
//   mkdir /tmp/ccxt && cd /tmp/ccxt && npm init -y && npm install ccxt@4.5.44
//   node tools/make-marketplaces.mjs /tmp/ccxt/node_modules/ccxt/js/ccxt.js
import { writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { format } from 'prettier';
import { CAPABILITY_TEXTS } from '../src/site/directory/exchanges/capability-texts.ts';

const RECORDS = 'backend/exchanges/marketplaces.json';
const PUBLIC = 'src/assets/data/exchange-enriched.json';

/** These have a public page for each of their capabilities. */
const LARGEST = ['binance', 'bybit', 'okx', 'kraken', 'gate', 'bitget', 'bitmart', 'bingx', 'htx', 'exmo'];

const { default: ccxt } = await import(pathToFileURL(resolve(process.argv[2])).href);

/** Other names of the same exchange, and those without candles or keys, are of no use to a bot. */
const exchanges = ccxt.exchanges
  .map((id) => new ccxt[id]())
  .filter((exchange) => !exchange.alias && timeframes(exchange).length && credentials(exchange).length);

const MARKET_TYPES = ['spot', 'margin', 'swap', 'future', 'option'];
/** Elsewhere rare capabilities say little, and the whole catalogue travels to every client. */
const COMMON = 40;
const offered = exchanges.flatMap(({ has }) => Object.keys(has).filter((name) => has[name]));
const capabilities = [...new Set(offered)].filter(
  (name) =>
    MARKET_TYPES.includes(name) ||
    (!/Ws$|API$|^sandbox$/.test(name) && offered.filter((other) => other === name).length >= COMMON),
);

/** Endpoints for markets, prices, candles, orders, balances, transfers in and out. */
const CALLED =
  /(time|symbols|pairs|markets|instruments|tickers?|depth|book|trades|k-?lines?|candles|ohlcv?|orders?|cancel|balances?|deposits?|withdraw(als?)?|fees?)$/i;

const records = exchanges.map((exchange) => {
  const { id, name, version, countries, rateLimit, has, urls, pro, fees } = exchange;
  const { maker, taker } = fees.trading?.spot ?? fees.trading ?? {};
  const told = LARGEST.includes(id) ? [...new Set([...capabilities, ...Object.keys(has)])] : capabilities;
  const named = (value) => told.filter((capability) => has[capability] === value).join(' ') || undefined;
  return {
    alias: id,
    name: name.replace(/^[a-z]/, (letter) => letter.toUpperCase()),
    version: version || undefined,
    countries: countries?.[0] && countries.map((code) => ({ UK: 'GB', 'pt-BR': 'BR' })[code] ?? code),
    rateLimit: Math.ceil(rateLimit),
    fees: typeof maker === 'number' ? { maker, taker } : undefined,
    credentials: credentials(exchange).join(' '),
    timeframes: timeframes(exchange).join(' '),
    www: address(urls.www, exchange),
    doc: address(urls.doc, exchange),
    feeSchedule: address(urls.fees, exchange),
    api: address(urls.api?.public ?? urls.api, exchange),
    cors: has.CORS,
    sandbox: has.sandbox ?? 'test' in urls,
    pro,
    has: named(true),
    emulated: named('emulated'),
    lacks: named(false),
    public: endpoints(exchange.api, 'public').join(' ') || undefined,
    private: endpoints(exchange.api, 'private').join(' ') || undefined,
  };
});
writeFileSync(RECORDS, await format(JSON.stringify(records), { parser: 'json', printWidth: 110 }));

const enriched = LARGEST.map((id) => {
  const exchange = exchanges.find((other) => other.id === id);
  const capabilities = Object.keys(exchange.has).filter((name) => exchange.has[name]);
  const { name } = records.find(({ alias }) => alias === id);
  return [
    id,
    {
      name,
      topPairs: [],
      topCoins: [],
      capabilities: capabilities.sort(),
      timeframes: timeframes(exchange),
      capabilityDescriptions: Object.fromEntries(CAPABILITY_TEXTS),
    },
  ];
});
writeFileSync(PUBLIC, await format(JSON.stringify(Object.fromEntries(enriched)), { parser: 'json' }));

/** Shortest first. */
function timeframes(exchange) {
  const units = { s: 1, m: 60, h: 3600, d: 86_400, w: 604_800, M: 2_592_000, y: 31_536_000 };
  const seconds = (frame) => parseInt(frame) * units[frame.at(-1)];
  return Object.keys(exchange.timeframes ?? {})
    .filter((frame) => /^\d+[smhdwMy]$/.test(frame))
    .sort((a, b) => seconds(a) - seconds(b));
}

function credentials({ requiredCredentials }) {
  return Object.keys(requiredCredentials).filter((key) => requiredCredentials[key]);
}

/** The first web address in a text, a list or a record. */
function address(value, exchange) {
  if (typeof value === 'object') {
    return Object.values(value)
      .map((one) => address(one, exchange))
      .find(Boolean);
  }
  const text = String(value ?? '').replaceAll('{hostname}', exchange.hostname ?? '');
  return text.startsWith('https://') ? text : undefined;
}

/** Names of the endpoints that a bot calls, from lists nested by area and HTTP method. */
function endpoints(api, access, path = '') {
  const found = Object.entries(api ?? {}).flatMap(([key, value]) => {
    if (!/^(get|post|put|delete|patch)$/i.test(key)) {
      return typeof value === 'object' ? endpoints(value, access, `${path}/${key}`) : [];
    }
    const kind = /private/i.test(path) ? 'private' : /public/i.test(path) ? 'public' : '';
    return kind === access ? (Array.isArray(value) ? value : Object.keys(value)) : [];
  });
  return [...new Set(found)].filter((name) => CALLED.test(name.replace(/\/?[{:].*/, '')));
}
