// Writes what is known of the supported exchanges, and a picture for each of them. The library that
// knows them is large and needed here only, so it stays outside the project:
//
//   mkdir /tmp/ccxt && cd /tmp/ccxt && npm init -y && npm install ccxt@4.5.44
//   node tools/make-marketplaces.mjs /tmp/ccxt/node_modules/ccxt/js/ccxt.js
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { format } from 'prettier';

const RECORDS = 'backend/exchanges/marketplaces.json';
const PICTURES = 'src/assets/images/exchanges';
const PUBLIC = 'src/assets/data/exchange-enriched.json';

/** These have a public page for each of their capabilities. */
const LARGEST = ['binance', 'bybit', 'okx', 'kraken', 'gate', 'bitget', 'bitmart', 'bingx', 'htx', 'exmo'];

const { default: ccxt } = await import(pathToFileURL(resolve(process.argv[2])).href);

/** Other names of the same exchange, and those without candles or keys, are of no use to a bot. */
const exchanges = ccxt.exchanges
  .map((id) => new ccxt[id]())
  .filter((exchange) => !exchange.alias && timeframes(exchange).length && credentials(exchange).length);

const MARKET_TYPES = ['spot', 'margin', 'swap', 'future', 'option'];
/** Rare capabilities say little, and the whole catalogue travels to every client. */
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
  const named = (value) =>
    capabilities.filter((capability) => has[capability] === value).join(' ') || undefined;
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
    { name, topPairs: [], topCoins: [], capabilities: capabilities.sort(), timeframes: timeframes(exchange) },
  ];
});
writeFileSync(PUBLIC, await format(JSON.stringify(Object.fromEntries(enriched)), { parser: 'json' }));

rmSync(PICTURES, { recursive: true, force: true });
mkdirSync(PICTURES, { recursive: true });
for (const { alias, name } of records) writeFileSync(`${PICTURES}/${alias}.svg`, picture(alias, name));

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

/** A coloured tile with the first letters: no outside address, and nobody's trade mark. */
function picture(alias, name) {
  const known = {
    binance: '#d19a00',
    bitfinex: '#138a48',
    bitget: '#0a8f9c',
    bitmart: '#17897f',
    bitstamp: '#0e7f3c',
    bybit: '#c77700',
    coinbase: '#0052ff',
    exmo: '#2b6fd6',
    gate: '#2354e6',
    htx: '#2e6cea',
    kraken: '#5741d9',
    kucoin: '#178a6b',
    okx: '#27272a',
  };
  let hue = 0;
  for (const letter of alias) hue = (hue * 31 + letter.charCodeAt(0)) % 360;
  const words = name.split(/[^\p{L}\d]+/u).filter(Boolean);
  // A dozen names begin with the same syllable.
  const letters =
    words.length > 1
      ? words[0][0] + words[1][0]
      : name.replace(/^(B)it(?=\w{2})|^(C)oin(?=\w{2})/, '$1$2').slice(0, 2);
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"><rect width="40" height="40" rx="10" ` +
    `fill="${known[alias] ?? `hsl(${hue},55%,38%)`}"/><text x="20" y="26" text-anchor="middle" fill="#fff" ` +
    `font-family="Inter,system-ui,sans-serif" font-size="17" font-weight="700">${letters}</text></svg>\n`
  );
}
