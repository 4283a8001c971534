/*
 * Checks how completeOlderRecords fills in what stored records lack. Each test hands its records
 * to completed, which saves them in a store of its own, runs the completion once and gives back a
 * function that reads a record by path and id. What is compared is therefore what the store holds
 * afterwards, not what a single rule returns.
 */
import { expect, it } from 'vitest';
import { blankValues } from '../src/records/strategy.ts';
import { Store } from './core/store.ts';
import { completeOlderRecords } from './older-records.ts';
import { INDICATORS } from './world/indicators.ts';

const [indicator] = INDICATORS;
/**
 * The balances below are of the middle day, so that trades can begin or end before and after them.
 */
const DAYS = ['2026-12-20', '2026-12-21', '2026-12-22'].map((day) => `${day}T00:00:00.000Z`);
const money = { dry_run: false, stake_currency: 'USDT', base_currency: 'BTC', exchange: 'kraken' };
/**
 * A trade of real money that has cost 500.5 USDT with its fee and has bought 0.01 BTC.
 */
const paid = { ...money, traderId: 'bot', stake_amount: 500, fee_open_cost: 0.5, amount: 0.01 };
const balances = (updatedAt: string, ...items: [coin: string, amount: number][]) => ({
  items: items.map(([coin, amount]) => ({ symbol: `${coin}/USDT`, amount })),
  updatedAt,
});

/** Completes these records, and gives what is stored then. */
function completed(records: Record<string, { _id: string; [field: string]: unknown }[]>) {
  const store = new Store(':memory:');
  for (const [path, list] of Object.entries(records))
    for (const record of list) store.save(path, record._id, record);
  completeOlderRecords(store);
  return (path: string, id: string) =>
    [...store.load<{ _id: string }>(path)].find(({ _id }) => _id === id) as any;
}

it('has bots that run on go by the strategy as it is at the start, and their trades know their account', () => {
  // Differs from the known indicator in its name alone, and has to come back under the present
  // one.
  const former = { ...indicator, name: 'A former name' };
  const strategy = { _id: 'dips', stoploss: -0.08, indicators: [former] };
  const record = completed({
    strategies: [strategy],
    traders: [{ _id: 'bot', name: 'Night', strategyId: 'dips', exchangeId: 'account', which: 'kraken' }],
    'traders/pods': [{ _id: 'bot' }, { _id: 'newer', strategy: { _id: 'dips', stoploss: -0.2 } }],
    'traders/pods/events': [{ _id: 'sale', traderId: 'bot' }],
    trades: [
      { _id: 'own', ...paid },
      { _id: 'at its former exchange', ...paid, exchange: 'okx' },
      { _id: 'of a deleted bot', ...paid, traderId: 'gone' },
    ],
  });
  // toEqual takes a key that is undefined for a missing one, so the interval here takes back the
  // blank one: the strategy must not be given any.
  expect(record('strategies', 'dips')).toEqual({
    ...blankValues(),
    ...strategy,
    interval: undefined,
    indicators: [indicator],
  });
  // Strategies are completed before the pods, so the pod gets the completed strategy and not the
  // one saved above. The newer pod keeps its own stop of -0.2.
  expect(record('traders/pods', 'bot').strategy).toEqual(record('strategies', 'dips'));
  expect(record('traders/pods', 'newer').strategy.stoploss).toBe(-0.2);
  expect(record('traders/pods/events', 'sale')).toMatchObject({
    linkedContent: 'Night',
    link: '/traders/bot',
  });
  // The account comes from the trader, and only if its exchange is still that of the trade. The
  // other two trades fail on this: one was made at okx, the other has no trader left.
  expect(record('trades', 'own').exchangeId).toBe('account');
  expect(record('trades', 'at its former exchange')).not.toHaveProperty('exchangeId');
  expect(record('trades', 'of a deleted bot')).not.toHaveProperty('exchangeId');
});

it('keeps count of the real money of bots, and of the ratio by which they have what they use', () => {
  const capital = { currency: 'USDT', amount: 500 };
  const known = { capital, earlier: { BTC: 0.1 } };
  const live = { running: true, dry_run: false, stake_currency: 'USDT', tradable_balance_ratio: 50 };
  // The 500 USDT of capital and the 0.1 BTC from earlier turn into one entry per currency, with
  // nothing gone yet.
  const funds = { USDT: { given: 500, gone: 0 }, BTC: { given: 0.1, gone: 0 } };
  // Only the stake currency gets a ratio, as the BTC isn't what the bot trades with.
  const inUse = { ...funds, USDT: { ...funds.USDT, ratio: 50 } };
  const record = completed({
    traders: [
      { _id: 'there', ...known },
      { _id: 'left it behind', ...known, moved: true },
      { _id: 'uses it', ...known, ...live },
      { _id: 'also newer ones', funds, ...live },
      { _id: 'uses it no more', funds, ...live, running: false },
      { _id: 'has had more since', funds: inUse, ...live, tradable_balance_ratio: 95 },
    ],
  });
  expect(record('traders', 'there').funds).toEqual(funds);
  // The rule sets the former fields to undefined, and this asks that the key itself is gone once
  // the record is read back.
  expect(record('traders', 'there')).not.toHaveProperty('capital');
  // A bot that has moved left its money at the other account, so it starts with no funds.
  expect(record('traders', 'left it behind').funds).toEqual({});
  expect(record('traders', 'uses it no more').funds).toEqual(funds);
  // The first two get their ratio of 50 from the trader. The last keeps the 50 it has in its
  // funds, although the trader's own ratio is 95 by now.
  for (const id of ['uses it', 'also newer ones', 'has had more since'])
    expect(record('traders', id).funds, id).toEqual(inUse);
});

it('gives every trade the profit by which lists are sorted', () => {
  // The first value present counts: -2 goes before the realized 1, then the realized 1 alone, then
  // 0 where there is neither.
  const profits = [{ close_profit_abs: -2, realized_profit: 1 }, { realized_profit: 1 }, {}];
  const record = completed({ trades: profits.map((profit, place) => ({ _id: `${place}`, ...profit })) });
  expect(profits.map((_, place) => record('trades', `${place}`).close_profit_abs)).toEqual([-2, 1, 0]);
});

it('has notices of an agent lead to the talk without parameters, which would hide it', () => {
  const messages = ['/agents/owl?session=night', '/traders/bot?tab=1'].map((link) => ({ _id: link, link }));
  const record = completed({ messages });
  expect(messages.map(({ _id }) => record('messages', _id).link)).toEqual([
    '/agents/owl#night',
    '/traders/bot?tab=1',
  ]);
});

it('brings what an exchange trades up to date', () => {
  // The pairs are replaced as a whole and not merged, which is why the old pair must be gone
  // afterwards.
  const market = { _id: 'm', exchange: 'gate', bases: ['BTC'], quotes: ['KRW'], pairs: { 'BTC/KRW': true } };
  const known = completed({ markets: [market] })('markets', 'm');
  expect(known).toMatchObject({ _id: 'm', exchange: 'gate', pairs: { 'BTC/USDT': true } });
  expect(known.pairs).not.toHaveProperty('BTC/KRW');
});

// Without an account id on the trades, none of them counts, and the 2000 held are what was
// brought. With it, the profit of 20 is taken from the 1019 held, and the two trades open on that
// day give back 500.5 each: 1019 - 20 + 1001 = 2000. Their 0.01 BTC each use up the 0.02 held, so
// no BTC remains.
it.each([
  { counted: 'no trades', known: {}, held: balances(DAYS[1]!, ['USDT', 2000]), brought: { USDT: 2000 } },
  {
    counted: 'the trades until then',
    known: { exchangeId: 'account' },
    held: balances(DAYS[1]!, ['USDT', 1019], ['BTC', 0.02]),
    brought: { USDT: 2000 },
  },
])('tells what a user has brought from balances that counted $counted', ({ known, held, brought }) => {
  const open = { ...paid, ...known, is_open: true };
  // The one that ended on the third day was still open when the balances were told, so its profit
  // of 20 must not count. The one begun on the third day is left out altogether.
  const ended = { ...paid, ...known, is_open: false, close_profit_abs: 20 };
  const record = completed({
    exchanges: [{ _id: 'account', balances: held }],
    trades: [
      { _id: 'ended before', ...ended, createdAt: DAYS[0], updatedAt: DAYS[0] },
      { _id: 'ended since', ...ended, createdAt: DAYS[0], updatedAt: DAYS[2] },
      { _id: 'still open', ...open, createdAt: DAYS[0], updatedAt: DAYS[0] },
      { _id: 'begun since', ...open, createdAt: DAYS[2], updatedAt: DAYS[2] },
    ],
  });
  expect(record('exchanges', 'account').brought).toEqual(brought);
});

it('gives strategies that research has made a template, and leaves those to their user that are not set up', () => {
  // Only the configured flag tells the two strategies apart. The test asks for some word character
  // in the new template id, without fixing which id it is.
  const own = { indicators: [], templateId: '', stoploss: -0.07 };
  const record = completed({
    strategies: [
      { _id: 'made', ...own, configured: true },
      { _id: 'new', ...own, configured: false },
    ],
  });
  expect(record('strategies', 'made')).toMatchObject({
    ...own,
    _id: 'made',
    configured: true,
    templateId: expect.stringMatching(/\w/),
  });
  expect(record('strategies', 'new').templateId).toBe('');
});
