import { expect, it, vi } from 'vitest';
import { dayOf, plusDays } from '../../src/records/calendar.ts';
import type { RuleGroup, Strategy } from '../../src/records/strategy.ts';
import { DAY, HOUR, MINUTE, SECOND } from '../../src/records/time.ts';
import type { DailyProfit, Trade, Trader, TraderEvent } from '../../src/records/trader.ts';
import {
  connect,
  DEMO,
  haveCaughtUp,
  invest,
  newFolder,
  PATIENCE,
  startBackend,
  useBackend,
} from '../testing.ts';
import { dollarPrice, priceOf } from '../world/market.ts';
import type { StoredTrader } from './bots/bots.ts';
import type { LedgerTrade } from './bots/ledger.ts';
import type { ProfitSummary } from './bots/report.ts';
import { DailyReports } from './daily-report.ts';

const { server, demo, admin } = useBackend({ speed: 20 });

const list = async (client = demo): Promise<Trader[]> => (await client.call('find', 'traders', {})).data;
const named = async (name: string) => (await list()).find((trader) => trader.name === name)!;
const get = (id: string): Promise<Trader> => demo.call('get', 'traders', id, {});
const command = (traderId: string, action: string, options?: object, client = demo) =>
  client.call('create', 'traders/pods/api', { traderId, action, ...(options && { options }) }, {});
const ledgerOf = async (trader: Trader, query = {}, client = demo): Promise<LedgerTrade[]> =>
  (await client.call('find', 'trades', { traderId: trader._id, $limit: 5000, ...query })).data;

async function rest(method: string, id: string, body?: object) {
  const answer = await fetch(`${server.url}/traders/${id}`, {
    method,
    headers: { authorization: `Bearer ${demo.token}`, 'content-type': 'application/json' },
    body: body && JSON.stringify(body),
  });
  return answer.json();
}

const ALWAYS: RuleGroup = {
  logic: 'AND',
  conditions: [{ indicator: 'close', condition: '>', compare_to: { type: 'number', value: 0 } }],
};
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

/** What the demo account's bots began with. */
const CAPITALS: Record<string, number> = {
  'Binance dip buyer': 3003,
  'Momentum on large coins': 10_000,
  'Kraken, for more bitcoin': 0.0869,
  'Weekend scalper': 2500,
  'Night shift': 1000,
};

/** Recalculates what a bot tells of itself from nothing but the ledger and the market. */
async function expectToAddUp(trader: Trader, capital: number, client = demo) {
  const { performance, wallet, trades, daily } = trader;
  const now = Date.parse(trades!.last!);
  const ledger = (await ledgerOf(trader, {}, client)).filter((trade) => trade.open_timestamp <= now);
  const closed = ledger.filter((trade) => (trade.close_timestamp ?? Infinity) <= now);
  const open = ledger.filter((trade) => !closed.includes(trade));
  const profit = sum(closed.map((trade) => trade.close_profit_abs));
  expect(performance).toMatchObject({ closed_trade_count: closed.length, trade_count: ledger.length });
  expect(performance).toHaveProperty('profit_closed', expect.closeTo(profit, 6));
  expect(performance!.profit_closed_percent).toBeCloseTo((100 * profit) / capital, 1);
  expect(performance!.closed_stake_amount).toBeCloseTo(sum(closed.map((trade) => trade.stake_amount)), 5);

  const paid = sum(open.map((trade) => trade.stake_amount + trade.fee_open_cost));
  const worth = sum(open.map((trade) => trade.amount * priceOf(trade.pair, now)));
  expect(wallet!.total).toBeCloseTo(capital + profit - paid + worth, 5);
  expect(sum(wallet!.currencies.map((currency) => currency.est_stake))).toBeCloseTo(wallet!.total, 5);
  expect(wallet!.value).toBeCloseTo(wallet!.total * dollarPrice(wallet!.stake, now), 1);
  expect(trades!.open).toHaveLength(open.length);

  const [{ timezone }] = (await client.call('find', 'users', {})).data;
  expect(daily!.data![0]!.date).toBe(dayOf(now, timezone));
  for (const day of daily!.data as DailyProfit[]) {
    const own = closed.filter((trade) => dayOf(trade.close_timestamp!, timezone) === day.date);
    expect(day.trade_count, day.date).toBe(own.length);
    expect(day.abs_profit, day.date).toBeCloseTo(sum(own.map((trade) => trade.close_profit_abs)), 6);
  }
}

it('adds trades up to profits, days and wallets, in each bot and in its series', async () => {
  for (const [name, capital] of Object.entries(CAPITALS)) {
    const trader = await named(name);
    await expectToAddUp(trader, capital);

    const endTime = Date.parse(trader.trades!.last!);
    const query = {
      $chart: true,
      traderId: trader._id,
      intervalMinutes: 60,
      startTime: endTime - 86_400_000,
      endTime,
    };
    const performance = await demo.call('find', 'series/performance', query);
    const balance = await demo.call('find', 'series/balance', query);
    expect([performance.length, balance.length]).toEqual([25, 25]);
    const { trade_count, profit_all_percent } = trader.performance!;
    expect(performance.at(-1)).toMatchObject({ trade_count, profit_all_percent });
    expect(balance.at(-1)).toMatchObject({ total: trader.wallet!.total, value: trader.wallet!.value });
  }
});

it("counts profits by the days of the owner's clock, also those of bots that stand still", async () => {
  const [{ _id: user, timezone: before }] = (await demo.call('find', 'users', {})).data;
  const choose = (timezone: string) => demo.call('patch', 'users', user, { timezone }, {});
  for (const timezone of ['America/New_York', 'Pacific/Auckland']) {
    await choose(timezone);
    for (const [name, capital] of Object.entries(CAPITALS)) await expectToAddUp(await named(name), capital);
  }
  await choose('no zone at all');
  const { daily } = await named('Weekend scalper');
  expect(daily!.data![0]!.date).toBe(dayOf(daily!.last!, 'UTC'));
  await choose(before);
});

it('reports in coins with the decimals that these need', async () => {
  const { _id } = await named('Kraken, for more bitcoin');
  const report = async (fiat_display_currency: string) => {
    const changed: Trader = await demo.call('patch', 'traders', _id, { fiat_display_currency }, {});
    const { wallet, performance, trades, daily } = changed;
    const [closed] = trades!.closed as Trade[];
    return { wallet: wallet!, performance: performance!, closed, day: (daily!.data as DailyProfit[])[0] };
  };
  const { wallet, performance, closed, day } = await report('BTC');
  expect(wallet).toMatchObject({ symbol: 'BTC', value: expect.closeTo(wallet.total, 7) });
  expect(performance.profit_closed_fiat).toBeCloseTo((performance as ProfitSummary).profit_closed, 7);
  expect(closed.profit_fiat).toBeCloseTo(closed.close_profit_abs!, 7);
  expect(day.fiat_value).toBeCloseTo(day.abs_profit, 7);
  await report('USD');
});

it('fills the ledger of last year too, at the prices of the market', async () => {
  const { backend, stop } = await startBackend({ pastDays: 425 });
  const year = new Date().getUTCFullYear() - 1;
  const open_date = { $gte: `${year}-01-01T00:00:00.000Z`, $lt: `${year + 1}-01-01T00:00:00.000Z` };
  const [{ _id: userId }] = backend.records('users').where({ email: DEMO.email });
  const trades = backend.records('trades').where({ open_date, exit_reason: 'exit_signal' }, userId);
  expect(trades.length).toBeGreaterThan(25);
  for (const trade of trades) {
    expect(trade.open_rate).toBe(priceOf(trade.pair, trade.open_timestamp));
    expect(trade.close_rate).toBe(priceOf(trade.pair, trade.close_timestamp));
    const strategy = backend.records('strategies').one(trade.strategyId)!;
    expect(trade.strategy).toBe(`Str${strategy._id.slice(0, 8)}`);
  }
  await stop();
});

it('leads a new bot from nothing to trading and back, and says what is missing', async () => {
  const made = await rest('POST', '');
  const written = ['_id', 'createdAt', 'dry_run', 'max_open_trades', 'name', 'tradable_balance_ratio'];
  expect(Object.keys(made).sort()).toEqual([...written, 'updatedAt', 'userId']);
  const id: string = made._id;
  const change = (body: object) => rest('PATCH', id, body);
  const refusal = (message: RegExp) => ({ code: 400, message: expect.stringMatching(message) });

  const [okx] = (await demo.call('find', 'exchanges', { which: 'okx' })).data;
  const [{ templateId }] = (await demo.call('find', 'strategies', { name: 'RSI dip buyer' })).data;
  const { _id: strategyId } = await demo.call('create', 'strategies', { name: 'Always', templateId }, {});
  const sellwhen = { logic: 'AND', conditions: [] };
  await demo.call('patch', 'strategies', strategyId, { interval: '5m', buywhen: ALWAYS, sellwhen }, {});
  expect(await change({ running: true })).toMatchObject(refusal(/choose an exchange account/));
  expect(await change({ name: 'Alpha', exchangeId: okx._id })).toMatchObject({
    exchange: { name: 'OKX' },
    which: 'okx',
  });
  expect(await change({ running: true })).toMatchObject(refusal(/choose a strategy for "Alpha"/));
  await change({ strategyId, dry_run: false });
  expect(await change({ running: true })).toMatchObject(refusal(/"OKX" is not connected/));
  await change({ dry_run: true, stake_currency: 'XRP' });
  expect(await change({ running: true })).toMatchObject(refusal(/traded with XRP/));
  expect(await get(id)).not.toHaveProperty('wallet');

  const wallet = { stake_currency: 'USDT', dry_run_wallet: 300 };
  const settings = { ...wallet, stake_amount: '25.5', max_open_trades: 1 };
  const started = await change({ ...settings, running: true, wallet: { total: 1e9 }, userId: 'x' });
  expect(started).toMatchObject({
    running: true,
    stake_amount: '25.5',
    userId: made.userId,
    healthy: true,
    wallet: { total: 300, stake: 'USDT' },
    strategy: { name: 'Always' },
    'traders/pods': { pod: { State: { Running: true, Status: 'running' } } },
  });
  const told = () =>
    demo.events.flatMap(([name, { _id, traderId }]) => ([_id, traderId].includes(id) ? [name] : []));
  await expect
    .poll(told)
    .toEqual(
      expect.arrayContaining(['traders/pods created', 'traders/pods/events created', 'traders patched']),
    );
  expect(await change({ exchangeId: '' })).toMatchObject({ code: 409 });
  // Its rules always hold, so it buys once a candle has closed: what is traded most.
  await command(id, 'status');
  expect(await get(id)).toMatchObject({ trades: { open: [] } });
  // As if it had been started some minutes ago.
  const since = Date.now() - 5 * MINUTE;
  server.backend.records('traders').put({ _id: id, since });
  server.backend.records('traders/pods').put({ _id: id, tradedUntil: since });
  await expect.poll(async () => (await get(id)).trades?.open).toMatchObject([{ pair: 'BTC/USDT' }]);
  const [{ open_timestamp: close, open_rate }] = (await get(id)).trades!.open as Trade[];
  expect([close % (5 * MINUTE), open_rate]).toEqual([0, priceOf('BTC/USDT', close)]);
  // What keeps it from buying is told once, though it comes and goes.
  for (const stake_amount of ['5000', '25.5', '5000']) await change({ stake_amount, max_open_trades: 2 });

  const stopped = await change({ running: false });
  const inbox = (await demo.call('find', 'messages', { link: `/traders/${id}` })).data;
  expect(inbox.map(({ title }: { title: string }) => title).sort()).toEqual([
    'Alpha has started',
    'Alpha has stopped',
    'Alpha needs a look',
    'BTC/USDT bought',
  ]);
  // A mail holds nothing else.
  for (const { title, description } of inbox) expect(description, title).not.toBe('');
  // An account may have many bots: whatever one of them tells says whose news it is.
  const bought = inbox.find(({ title }: { title: string }) => title === 'BTC/USDT bought');
  expect(bought.description).toMatch(/^Dry run: Alpha bought at [\d,.]+\.$/);
  const news = (await demo.call('find', 'traders/pods/events', { traderId: id })).data;
  expect(new Set(news.map(({ linkedContent }: TraderEvent) => linkedContent))).toEqual(new Set(['Alpha']));
  expect(stopped).not.toHaveProperty('traders/pods');
  expect(stopped).not.toHaveProperty('healthy');
  await expect(command(id, 'performance')).rejects.toMatchObject({
    message: '"Alpha" is not running. Please start it first.',
  });
  expect(await rest('DELETE', id)).toMatchObject({ _id: id, name: 'Alpha' });
  expect((await demo.call('find', 'traders/pods/events', { traderId: id })).total).toBe(0);
});

it.each([
  { stake_amount: 'much' },
  { stake_amount: '' },
  { dry_run_wallet: null },
  { max_open_trades: 2.5 },
  { handling: 'None' },
  { plugins: { number_assets: '30' } },
  { entry_pricing: { order_book_top: 0 } },
  { stake_currency: '__proto__' },
  { name: ' ' },
  { strategyId: 'x' },
])('refuses the setting %j and keeps the old one', async (setting) => {
  const { _id, updatedAt, ...before } = await named('OKX');
  expect(await rest('PATCH', _id, setting)).toMatchObject({ code: 400, message: expect.any(String) });
  expect(await get(_id)).toMatchObject(before);
});

it('begins with as much risk as the trading profile of its user says, unless told otherwise', async () => {
  const [{ _id }] = (await admin.call('find', 'users', {})).data;
  const make = async (profile: string, choices = {}): Promise<Trader> => {
    await admin.call('patch', 'users', _id, { profile }, {});
    return admin.call('create', 'traders', { name: profile, ...choices }, {});
  };
  const careful = await make('conservative');
  const bold = await make('aggressive');
  expect(careful.max_open_trades).toBeLessThan(bold.max_open_trades!);
  expect(careful.tradable_balance_ratio).toBeLessThan(bold.tradable_balance_ratio!);
  expect(await make('conservative', { max_open_trades: 7 })).toMatchObject({
    max_open_trades: 7,
    dry_run: true,
  });
  for (const { name, _id: id } of await list(admin))
    if (['conservative', 'aggressive'].includes(name)) await admin.call('remove', 'traders', id, {});
});

it('answers every command of a running bot, and tells of it once', async () => {
  const { _id } = await named('Binance dip buyer');
  const expected: Record<string, unknown> = {
    performance: expect.arrayContaining([
      expect.objectContaining({ pair: expect.stringContaining('/USDT'), count: expect.any(Number) }),
    ]),
    profit: expect.objectContaining({ closed_trade_count: expect.any(Number) }),
    balance: expect.objectContaining({ stake: 'USDT' }),
    status: expect.any(Array),
    trades: expect.objectContaining({ trades: expect.any(Array) }),
    daily: expect.objectContaining({ stake_currency: 'USDT', fiat_display_currency: 'USD' }),
    whitelist: expect.objectContaining({ method: ['VolumePairList'], length: 5 }),
    blacklist: expect.objectContaining({ blacklist: ['SHIB/USDT'], length: 1 }),
    locks: expect.objectContaining({ locks: expect.any(Array) }),
    logs: expect.objectContaining({ logs: expect.any(Array) }),
    available_pairs: expect.objectContaining({ pairs: expect.arrayContaining(['BTC/USDT']) }),
    stop: expect.anything(),
    start: expect.anything(),
  };
  for (const [action, result] of Object.entries(expected)) {
    await command(_id, action);
    const stored = await command(_id, action);
    const query = { $limit: 1, $sort: { createdAt: -1 }, result: { $ne: null }, action, traderId: _id };
    const newest = await demo.call('find', 'traders/pods/api', query);
    expect(newest, action).toMatchObject({ total: 1, data: [{ _id: stored._id, result }] });
    const told = demo.events.filter(([, record]) => record._id === stored._id);
    expect(told, action).toMatchObject([['traders/pods/api created', { action, result }]]);
  }
  // All these reports at once are one piece of news.
  const news = demo.events.filter(([name, record]) => name === 'traders patched' && record._id === _id);
  expect(news.length).toBeLessThan(2 * Object.keys(expected).length);
  await expect(command(_id, 'constructor')).rejects.toMatchObject({ code: 400 });
});

it('ends a trade on demand, shortly after it was asked to', async () => {
  const openTrades = ({ trades }: Trader) => trades?.open?.length ?? 0;
  const [trader] = (await list()).sort((a, b) => openTrades(b) - openTrades(a));
  const [first] = trader.trades!.open as { trade_id: number; pair: string }[];
  await command(trader._id, 'force_exit', { tradeid: first.trade_id });
  const states = () =>
    demo.events
      .filter(
        ([name, { traderId, trade_id }]) =>
          name === 'trades patched' && traderId === trader._id && trade_id === first.trade_id,
      )
      .map(([, trade]) => trade);
  await expect.poll(() => states().at(-1)?.is_open).toBe(false);
  const [requested, ended] = states();
  expect(requested).toMatchObject({ is_open: true, close_rate_requested: expect.any(Number) });
  expect(ended).toMatchObject({ exit_reason: 'force_exit' });
  expect(ended).not.toHaveProperty('close_rate_requested');
  const closed = async () => (await get(trader._id)).trades!.closed as { trade_id: number }[];
  await expect.poll(async () => (await closed()).map(({ trade_id }) => trade_id)).toContain(first.trade_id);
  // Its strategy has the pair rest after each trade.
  const { locks } = (await get(trader._id)).filters!.locks!;
  expect(locks).toContainEqual(expect.objectContaining({ pair: first.pair, reason: 'Cooldown period' }));
  await expectToAddUp(await get(trader._id), CAPITALS[trader.name]);
  await expect(command(trader._id, 'force_exit', { tradeid: first.trade_id })).rejects.toMatchObject({
    message: 'This trade is not open any more',
  });
});

it('buys nothing with what a sale on demand is still to bring, though a candle closes meanwhile', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const closes = Math.ceil(Date.now() / HOUR) * HOUR;
  vi.setSystemTime(closes - SECOND);
  const { backend, port, stop } = await startBackend({ speed: 3, pastDays: 2 });
  try {
    await haveCaughtUp(backend);
    const client = await connect(port);
    await client.signIn(DEMO);
    const [pods, ledger] = [backend.records('traders/pods'), backend.records('trades')];
    const [{ _id }] = backend.records('traders').where({ name: 'Weekend scalper' }) as [StoredTrader];
    await backend.records('traders').patch(_id, { max_open_trades: 1 });
    await ledger.remove(null, { query: { traderId: _id, is_open: true } });
    const held = await invest(backend, _id, 'ETH/USDT');
    const rules = {
      interval: '1h',
      buywhen: ALWAYS,
      sellwhen: { ...ALWAYS, conditions: [] },
      protections: [],
    };
    pods.put({ _id, strategy: { ...pods.one(_id)!.strategy!, ...rules } });
    await command(_id, 'force_exit', { tradeid: held.trade_id }, client);
    vi.setSystemTime(closes + SECOND);
    await expect.poll(() => ledger.one(held._id)!.is_open, { timeout: PATIENCE }).toBe(false);
    await command(_id, 'stop', {}, client); // once it has done all that there was to do
    expect(ledger.where({ traderId: _id, open_timestamp: closes })).toEqual([]);
    client.socket.close();
  } finally {
    await stop();
    vi.useRealTimers();
  }
});

it('keeps the highest price of each open trade, which a trailing stop follows', async () => {
  const { backend } = server;
  const { _id: traderId } = await named('Momentum on large coins');
  const trailing = { trailing_stop: true, trailing_stop_positive: 0.1, trailing_stop_positive_offset: 0 };
  const strategy = { ...backend.records('traders/pods').one(traderId)!.strategy!, trailing } as Strategy;
  await backend.records('traders/pods').patch(traderId, { strategy });
  const ledger = backend.records('trades');
  const risen = await invest(backend, traderId, 'BTC/USDT');
  const older = await invest(backend, traderId, 'ETH/USDT');
  await ledger.patch(older._id, { max_rate: undefined }); // as before it was kept
  await ledger.patch(risen._id, { max_rate: 1.5 * priceOf(risen.pair) });
  await expect.poll(() => ledger.one(risen._id)).toMatchObject({ exit_reason: 'trailing_stop_loss' });
  await command(traderId, 'stop'); // what counts until now is written down
  await demo.call('patch', 'traders', traderId, { running: false }, {});
  expect(ledger.one(older._id)!.max_rate).toBeGreaterThanOrEqual(older.open_rate);
  await demo.call('patch', 'traders', traderId, { running: true }, {});
});

it('says of each trade which pair rests after it, also where several end with one candle', async () => {
  const { backend } = server;
  const [pods, ledger] = [backend.records('traders/pods'), backend.records('trades')];
  const { _id: traderId } = await named('Weekend scalper');
  const pairs = ['BTC/USDT', 'ETH/USDT'];
  for (const pair of pairs) {
    const { _id, open_timestamp } = await invest(backend, traderId, pair);
    await ledger.patch(_id, { open_timestamp: open_timestamp - 15 * MINUTE });
  }
  const rests = { lookback_period_candles: 24, stop_duration_candles: 12, required_profit: 1000 };
  const protections = [{ enabled: true, type: 'lowProfitPairs', trade_limit: 1, ...rests }];
  const exits = { sellwhen: ALWAYS, exit_sell_signal: true, exit_profit_only: false, stoploss: -0.9 };
  const strategy = { ...pods.one(traderId)!.strategy!, ...exits, protections, interval: '5m' } as Strategy;
  pods.put({ _id: traderId, strategy, tradedUntil: Date.now() - 5 * MINUTE });
  const told = async () =>
    (await demo.call('find', 'messages', { link: `/traders/${traderId}`, $sort: { createdAt: -1 } })).data
      .map(({ description }: { description: string }) => /(\S+) will rest/.exec(description)?.[1])
      .filter(Boolean);
  await expect.poll(async () => (await told()).sort()).toEqual(pairs);
});

it('empties the books of a bot, and leaves the ledger to the taxes', async () => {
  const trader = await named('Weekend scalper');
  const closed = (await ledgerOf(trader, { is_open: false })).length;
  await command(trader._id, 'performance');
  const emptied = await demo.call('patch', 'traders', trader._id, { reset: true }, {});
  expect(emptied).toMatchObject({
    performance: { trade_count: 0, profit_closed_fiat: 0 },
    trades: { open: [], closed: [] },
    wallet: { total: 2500 },
  });
  expect(emptied).not.toHaveProperty('reset');
  expect((await demo.call('find', 'traders/pods/api', { traderId: trader._id })).total).toBe(0);
  expect((await ledgerOf(trader, { is_open: false })).length).toBeGreaterThanOrEqual(closed);
});

it('has a running bot go on as before when its strategy changes, until it is started again', async () => {
  const { _id, strategyId } = await named('Momentum on large coins');
  const interval = async () => (await command(_id, 'available_pairs')).result.pair_interval[0][1];
  await demo.call('patch', 'strategies', strategyId, { interval: '6h' }, {});
  expect(await interval()).toBe('2h');
  for (const running of [false, true]) await demo.call('patch', 'traders', _id, { running }, {});
  expect(await interval()).toBe('6h');

  const [{ templateId }] = (await demo.call('find', 'strategies', { name: 'RSI dip buyer' })).data;
  const other = await demo.call('create', 'strategies', { name: 'Other', templateId }, {});
  await demo.call('patch', 'strategies', other._id, { interval: '1d' }, {});
  await demo.call('patch', 'traders', _id, { strategyId: other._id }, {});
  expect(await interval()).toBe('1d');
  await demo.call('patch', 'strategies', other._id, { interval: '1h' }, {});
  expect(await interval()).toBe('1d');
});

it('starts no bot whose strategy has no buy rules, and buys nothing with one that has lost them', async () => {
  const { backend } = server;
  const refusal = { code: 400, message: 'This strategy has no buy rules yet' };
  const { _id: traderId, exchangeId, strategyId } = await named('Night shift');
  const buywhen = { logic: 'AND', conditions: [{ logic: 'OR', conditions: [] }] };
  const change = (id: string, changes: object) => demo.call('patch', 'traders', id, changes, {});
  await demo.call('patch', 'strategies', strategyId, { buywhen }, {});
  const { _id: runningId, strategyId: former } = await named('Binance dip buyer');
  for (const attempt of [
    () => change(traderId, { running: true }),
    () => demo.call('create', 'traders', { exchangeId, strategyId, running: true }, {}),
    () => change(runningId, { strategyId }),
  ])
    await expect(attempt()).rejects.toMatchObject(refusal);
  expect(await get(runningId)).toMatchObject({ strategyId: former, running: true });

  // As one that an older server has started; with empty books it would buy at the next look.
  const { _id: olderId } = await named('Weekend scalper');
  const pods = backend.records('traders/pods');
  await pods.patch(olderId, { strategy: { ...pods.one(olderId)!.strategy!, buywhen } as Strategy });
  const { warnings, trades } = await change(olderId, { reset: true });
  const message = `${refusal.message}: nothing is bought`;
  expect(warnings.messages).toContainEqual(expect.objectContaining({ message, resolved: false }));
  const seen = async () => Date.parse((await get(olderId)).trades!.last!) - Date.parse(trades.last);
  await expect.poll(seen).toBeGreaterThan(5000); // three looks later
  expect(await get(olderId)).toMatchObject({ performance: { trade_count: 0 } });
  await command(olderId, 'stop');
  await expect(command(olderId, 'start')).rejects.toMatchObject(refusal);
});

it('shows bots to their owners and, in the consoles, to staff', async () => {
  const own = await list();
  const { _id: traderId } = own[0];
  expect((await list(admin)).map(({ _id }) => _id)).not.toContain(traderId);
  const all = await admin.call('find', 'traders', { $sort: { updatedAt: -1 }, $limit: 200 });
  expect(all.data.map(({ _id }: Trader) => _id)).toContain(traderId);
  const recent = { traderId, $sort: { createdAt: -1 }, $limit: 20 };
  expect((await admin.call('find', 'traders/pods/events', recent)).data).not.toEqual([]);

  const [{ _id: foreign }] = await list(admin);
  const mine = { $sort: { updatedAt: -1 }, $limit: 200 };
  expect((await demo.call('find', 'traders', mine)).total).toBe(own.length);
  expect((await demo.call('find', 'traders/pods/events', { ...recent, traderId: foreign })).total).toBe(0);
  for (const attempt of [
    () => demo.call('get', 'traders', foreign, {}),
    () => demo.call('patch', 'traders', foreign, { running: false }, {}),
    () => demo.call('remove', 'traders', foreign, {}),
    () => command(foreign, 'stop'),
    () => demo.call('find', 'series/balance', { traderId: foreign, $chart: true }),
  ]) {
    await expect(attempt()).rejects.toMatchObject({ code: 404 });
  }
  expect(JSON.stringify(demo.events)).not.toContain(foreign);
});

/** Real and simulated results apart, in the user's currency, and the same as on the dashboard. */
async function expectReportOfYesterday({ backend }: typeof server): Promise<void> {
  const [user] = backend.records('users').where({ email: DEMO.email });
  const zone = String(user!['timezone']);
  const yesterday = plusDays(dayOf(Date.now(), zone), -1);
  const trades = backend.records('trades').where({ dry_run: false, is_open: false }, user!._id);
  const ended = trades.filter(({ close_timestamp }) => dayOf(close_timestamp!, zone) === yesterday);
  const days = backend
    .records('traders')
    .where({ dry_run: false }, user!._id)
    .flatMap(({ daily }) => daily?.data?.filter(({ date }) => date === yesterday) ?? []);
  const gain = days.reduce((sum, { fiat_value }) => sum + fiat_value, 0);
  const messages = () => backend.records('messages').where({ $sort: { time: 1 } }, user!._id);
  const reported = () => messages().findLast(({ title }) => title.startsWith('Your daily report'));
  await expect.poll(reported).toBeTruthy(); // it comes a moment after the trades
  const report = reported();
  // On some days none ends.
  const [, told = '0', count = '0'] =
    /^Real money: (\S+) USD from (\d+) trade/.exec(report!.description!) ?? [];
  expect(Number(told.replace(',', ''))).toBeCloseTo(gain, 0); // bitcoin's price moves on
  expect(Number(count)).toBe(ended.length);
}

it('goes on trading by itself, also through the time in which the server was off', async () => {
  const folder = newFolder();
  /** Stops time, and looks whether the figures add up; a client connects only then, as it checks the clock. */
  const inspect = async ({ backend, port }: typeof server) => {
    backend.clock.stop();
    const client = await connect(port);
    await client.signIn(DEMO);
    const [trader] = (await client.call('find', 'traders', { name: 'Binance dip buyer' })).data;
    await expectToAddUp(trader, CAPITALS[trader.name], client);
    client.socket.close();
  };
  vi.useFakeTimers({ toFake: ['Date'] });
  const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);
  try {
    const first = await startBackend({ folder, speed: 600 });
    const users = first.backend.records('users');
    const { _id } = users.where({ email: DEMO.email })[0]!;
    await users.patch(_id, { timezone: 'Pacific/Auckland' });
    const told = new Set<string>();
    first.backend.records('traders/pods/events').on('created', ({ event }) => told.add(event));
    await expect
      .poll(
        () => {
          pass(60);
          return [...told].sort();
        },
        { interval: 500 },
      )
      .toEqual(['entry_fill', 'exit_fill']);
    // Only who has seen a day begin hears how it went.
    const seen = () => [...first.backend.store.load<{ userId: string }>('traders/reports')];
    await expect.poll(() => seen().map(({ userId }) => userId)).toContain(_id);
    await inspect(first);
    await first.stop();

    const off = { $gt: new Date().toISOString() };
    pass(3 * 24 * 60);
    const second = await startBackend({ folder, speed: 1 });
    await haveCaughtUp(second.backend);
    await inspect(second);
    await expectReportOfYesterday(second);
    // Trades that were open all the time have been told of when they began.
    const entries = second.backend.records('traders/pods/events').where({ event: 'entry_fill' });
    const bought = entries.map((one) => `${one.traderId} ${one.createdAt} ${one.description}`);
    expect(bought).toHaveLength(new Set(bought).size);
    // Each end is told of, also those of trades that many others have followed.
    const sold = second.backend.records('traders/pods/events').where({ event: 'exit_fill', createdAt: off });
    expect(sold.length).toBeGreaterThan(0);
    expect(sold).toHaveLength(second.backend.records('trades').where({ close_date: off }).length);
    await second.stop();
  } finally {
    vi.useRealTimers();
  }
});

it("reports each date once, when it is over on the owner's clock", async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  vi.setSystemTime('2026-12-31T08:00Z');
  const { backend, stop } = await startBackend();
  try {
    backend.clock.stop();
    const [users, messages] = [backend.records('users'), backend.records('messages')];
    const { _id } = users.where({ email: DEMO.email })[0]!;
    const reports = new DailyReports(backend);
    const told = async (time: string, timezone: string) => {
      vi.setSystemTime(time);
      await users.patch(_id, { timezone });
      const before = new Set(messages.all(_id));
      await reports.endDay(_id, true);
      return [...messages.all(_id)].filter((message) => !before.has(message)).map(({ title }) => title);
    };
    expect(await told('2026-12-31T10:00Z', 'Pacific/Auckland')).toEqual([]);
    expect(await told('2026-12-31T11:30Z', 'Pacific/Auckland')).toEqual([
      'Your daily report for December 31',
    ]);
    // There the last day of the year goes on for a whole day.
    expect(await told('2026-12-31T12:00Z', 'Pacific/Honolulu')).toEqual([]);
    expect(await told('2027-01-01T10:30Z', 'Pacific/Honolulu')).toEqual([]);
    expect(await told('2027-01-02T09:30Z', 'Pacific/Honolulu')).toEqual([]);
    expect(await told('2027-01-02T10:30Z', 'Pacific/Honolulu')).toEqual(['Your daily report for January 1']);
    // Once the clock was a year ahead.
    expect(await told('2028-01-02T10:30Z', 'Pacific/Honolulu')).toHaveLength(1);
    expect(await told('2027-01-02T11:00Z', 'Pacific/Honolulu')).toEqual([]);
    expect(await told('2027-01-03T10:30Z', 'Pacific/Honolulu')).toEqual(['Your daily report for January 2']);
  } finally {
    await stop();
    vi.useRealTimers();
  }
});

it('values what a stopped bot holds at present prices, while the server runs and once it starts again', async () => {
  const folder = newFolder();
  vi.useFakeTimers({ toFake: ['Date'] });
  const stopped = ({ backend }: typeof server) =>
    backend.records('traders').where({ name: 'Momentum on large coins' })[0]!;
  /** Its figures are of a moment after the days that have passed, and so are the prices in them. */
  const expectToFollow = async (at: typeof server, since: number) => {
    await expect.poll(() => Date.parse(stopped(at).trades!.last!)).toBeGreaterThanOrEqual(since);
    const { trades, wallet } = stopped(at);
    const [trade] = trades!.open as Trade[];
    expect(trade!.current_rate).toBe(priceOf(trade!.pair, Date.parse(trades!.last!)));
    expect(wallet!.updatedAt).toBe(trades!.last);
  };
  const pass = (days: number) => vi.setSystemTime(Date.now() + days * 24 * 3_600_000).getMockedSystemTime()!;
  try {
    const first = await startBackend({ folder, speed: 600 });
    const { _id } = stopped(first);
    await invest(first.backend, _id, 'ETH/USDT'); // on some days it holds nothing
    await first.backend.records('traders').patch(_id, { running: false });
    await expectToFollow(first, pass(1).getTime());
    await first.stop();

    const later = pass(40).getTime();
    const second = await startBackend({ folder, speed: 0.01 }); // so that nobody looks again after the start
    await expectToFollow(second, later);
    await second.stop();
  } finally {
    vi.useRealTimers();
  }
});

it('has a bot go on, and shows what it buys, where it was started while the clock was ahead', async () => {
  const { backend, stop } = await startBackend({ speed: 600 });
  const [traders, pods] = [backend.records('traders'), backend.records('traders/pods')];
  const { _id } = traders.where({ name: 'Weekend scalper' })[0]!;
  const ahead = Date.now() + 48 * 3_600_000;
  traders.put({ _id, since: ahead });
  pods.put({ _id, tradedUntil: ahead });
  await expect.poll(() => pods.one(_id)!.tradedUntil).toBeLessThan(ahead);
  const hourAgo = Date.now() - 60 * MINUTE;
  pods.put({ _id, tradedUntil: hourAgo });
  await expect.poll(() => pods.one(_id)!.tradedUntil).toBeGreaterThan(hourAgo);
  const { trade_id } = await invest(backend, _id, 'ETH/USDT');
  await traders.patch(_id, {});
  expect(traders.one(_id)!.trades!.open).toContainEqual(expect.objectContaining({ trade_id }));
  await stop();
});

it('trades nothing a second time where the clock was days behind for a while', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  vi.setSystemTime('2026-12-25T02:45Z');
  const { backend, stop } = await startBackend({ speed: 600 });
  try {
    await haveCaughtUp(backend);
    const [pods, trades] = [backend.records('traders/pods'), backend.records('trades')];
    const latest = new Map([...pods.all()].map(({ _id, tradedUntil }) => [_id, tradedUntil]));
    const known = new Set([...trades.all()].map(({ _id }) => _id));
    // One has begun anew since.
    const traders = backend.records('traders');
    const { _id: emptied } = traders.where({ name: 'Momentum on large coins' })[0]!;
    const begun = { 'simulated USDT': Date.parse('2026-12-24T02:45Z') };
    traders.put({ _id: emptied, begun });

    vi.setSystemTime('2026-12-20T02:45Z');
    for (const _id of latest.keys())
      await expect.poll(() => pods.one(_id)!.tradedUntil).toBeLessThan(latest.get(_id)!);
    vi.setSystemTime('2026-12-25T04:05Z');
    await haveCaughtUp(backend);
    const again = [...trades.all()].filter(
      ({ _id, traderId, open_timestamp }) => !known.has(_id) && open_timestamp < latest.get(traderId)!,
    );
    expect(again).toEqual([]);
    expect(traders.one(emptied)!.begun).toEqual(begun);
  } finally {
    await stop();
    vi.useRealTimers();
  }
});

it('lets no bot trade whose start or stop was broken off with the server', async () => {
  const folder = newFolder();
  const first = await startBackend({ folder });
  const [starting, stopping] = first.backend.records('traders').where({ running: true });
  const { store } = first.backend;
  store.save('traders', starting!._id, { ...starting, running: false });
  store.drop('traders/pods', stopping!._id);
  await first.stop();

  const second = await startBackend({ folder });
  for (const { _id } of [starting!, stopping!]) {
    expect(second.backend.records('traders').one(_id)).toMatchObject({ running: false });
    expect(second.backend.records('traders/pods').one(_id)).toBeUndefined();
  }
  await second.stop();
});

it('looks after all other bots when something is wrong with one', async () => {
  const { backend, log, stop } = await startBackend({ speed: 600 });
  const pods = backend.records('traders/pods');
  const [broken, ...others] = [...pods.all()];
  await pods.patch(broken!._id, { strategy: { ...broken!.strategy!, protections: [null!] } });
  const since = Date.now();
  const dayAgo = since - 24 * 60 * MINUTE;
  for (const { _id } of [broken!, ...others]) pods.put({ _id, tradedUntil: dayAgo });
  for (const { _id } of others) {
    await expect.poll(() => pods.one(_id)!.tradedUntil).toBeGreaterThan(dayAgo);
    await expect
      .poll(() => Date.parse(backend.records('traders').one(_id)!.trades!.last!))
      .toBeGreaterThan(since);
  }
  expect(log.join('\n')).toContain('bots: TypeError');
  await stop();
});

it('goes on with all other bots, also of the same account, while one takes minutes to compute', async () => {
  const { backend, stop } = await startBackend({ speed: 100 });
  await haveCaughtUp(backend);
  const pods = backend.records('traders/pods');
  const [slow, ...others] = [...pods.all()];
  const before = Date.now() - 60 * DAY;
  await pods.patch(slow!._id, { strategy: { ...slow!.strategy!, interval: '1m' }, tradedUntil: before });
  const late = others.filter(({ userId }) => userId !== slow!.userId);
  expect(late).not.toEqual([]);
  for (const { _id } of late) await pods.patch(_id, { tradedUntil: Date.now() - DAY });
  for (const { _id } of late)
    await expect.poll(() => pods.one(_id)!.tradedUntil).toBeGreaterThan(Date.now() - DAY / 2);
  const beside = others.find(({ userId }) => userId === slow!.userId)!;
  const ledger = backend.records('trades');
  const { _id: wanted } = await invest(backend, beside._id, 'ETH/USDT');
  ledger.put({ _id: wanted, close_rate_requested: priceOf('ETH/USDT') });
  await expect.poll(() => ledger.one(wanted)!.is_open).toBe(false);
  expect(pods.one(slow!._id)!.tradedUntil).toBeLessThan(Date.now() - DAY);
  await stop();
});
