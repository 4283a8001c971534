/*
 * Drives backtests and hyperopts through clients that are connected to a running backend, and
 * checks both what the calls answer and which events reach the clients. One request is built
 * before the tests; start() spreads a test's changes over it, ended() waits for the event that
 * carries an end date, and read() then fetches the whole record. The tests share one server, so
 * runs, accounts and changes to a trader that one test makes are still there for the next. The
 * last test is apart from this: it starts two servers, one after the other, on a folder of its
 * own.
 */
import { beforeAll, expect, it } from 'vitest';
import type { Operator, RuleGroup } from '../../src/records/strategy.ts';
import { DAY } from '../../src/records/time.ts';
import { newId } from '../core/ids.ts';
import { withCandles } from '../exchanges/exchanges.ts';
import { connect, DEMO, newFolder, startBackend, useBackend, type Client, type Server } from '../testing.ts';
import { indicatorOf } from '../world/indicators.ts';

const SPEED = 100;
/** Where a candle of a week ended, some weeks ago. */
const WEEK = Math.floor(Date.now() / (7 * DAY) - 3) * 7 * DAY;

const { server, demo, admin } = useBackend({ speed: SPEED });
/**
 * Undefined while the tests are being collected, so the tables of it.each cannot use it; test
 * bodies can.
 */
let request: Record<string, unknown>;

beforeAll(async () => {
  request = await readyRequest(server, demo);
});

/** Buys dips of the RSI on the demo account's candles of the last 60 days. */
async function readyRequest({ backend }: Server, client: Client): Promise<Record<string, unknown>> {
  // The same indicator object goes into the strategy and, by its _id, into both rules; a rule with
  // another id would point at nothing in the strategy.
  const rsi = indicatorOf('rsi');
  const rule = (condition: Operator, value: number): RuleGroup => ({
    logic: 'AND',
    conditions: [{ indicator: rsi._id, condition, compare_to: { type: 'number', value } }],
  });
  const [user] = (await client.call('find', 'users', {})).data;
  // Written straight into the records and not through a client, so the owner has to be named here.
  // The markup in the name is there for the test of the message, which expects it escaped.
  const strategy = await backend.records('strategies').create({
    userId: user._id,
    name: 'Dips & <i>bounces</i>',
    interval: '1h',
    stoploss: -0.08,
    minimal_roi: [{ minutes: 0, profit: 3 }],
    indicators: [rsi],
    buywhen: rule('crossed_above', 35),
    sellwhen: rule('>', 70),
    exit_sell_signal: true,
  });
  const exchanges = (await client.call('find', 'exchanges', { which: 'binance' })).data;
  // The overrides take the place of the strategy's and the trader's own figures. Tests that are
  // about those figures pass empty overrides instead.
  return {
    traderId: '',
    exchangeId: exchanges[0]._id,
    strategyId: strategy._id,
    overrides: { dry_run_wallet: 1000, stake_amount: 100, max_open_trades: 3, interval: '1h' },
    options: { protections: true, eps: false },
    start: new Date(Date.now() - 60 * DAY),
    end: new Date(),
  };
}

/**
 * Changes replace whole fields and are not merged into them: { overrides: {} } drops the wallet,
 * the stake, the limit of trades and the interval together.
 */
const start = (kind: string, changes: object = {}, client = demo) =>
  client.call('create', `strategies/${kind}`, { ...request, ...changes }, {});
const read = (kind: string, id: string, client = demo) => client.call('get', `strategies/${kind}`, id, {});
/**
 * Gives the payloads of one run's events in the order in which they arrived. An event name is made
 * of the service and the event, such as "strategies/backtest patched".
 */
const told = (kind: string, id: string, event: string, client = demo) =>
  client.events.flatMap(([name, run]) =>
    name === `strategies/${kind} ${event}` && run._id === id ? [run] : [],
  );
/**
 * Resolves with the payload of the last patch, for a failed run as well as for a successful one.
 * Callers have to check the status themselves.
 */
const ended = async (kind: string, id: string, client = demo) => {
  const last = () => told(kind, id, 'patched', client).at(-1);
  await expect.poll(() => last()?.stoppedAt).toBeTruthy();
  return last();
};
/**
 * Looks at the latest event alone, so the state has to be caught while it lasts. At this speed a
 * short search could begin and end between two polls of the usual interval, hence the 5 ms.
 */
const running = (id: string, client = demo) =>
  expect.poll(() => told('hyperopt', id, 'patched', client).at(-1)?.status, { interval: 5 }).toBe('RUNNING');

it('remembers past runs of the demo account, and its strategies show the latest', async () => {
  const all = await demo.call('find', 'strategies/backtest', { $sort: { createdAt: -1 }, $limit: 500 });
  // Equal sets mean that both outcomes occur and that no run is under way. This holds before other
  // tests have started runs of the demo account, so this test has to stay the first.
  expect(new Set(all.data.map(({ status }: { status: string }) => status))).toEqual(
    new Set(['SUCCEEDED', 'FAILED']),
  );
  for (const { _id, last } of (await demo.call('find', 'strategies', {})).data) {
    // The list is sorted with the newest first and filter keeps that order, so runs[0] is the
    // latest success. For a strategy without any, both sides of the comparison are undefined.
    const runs = all.data.filter((run: any) => run.strategyId === _id && run.status === 'SUCCEEDED');
    expect(last.backtest?.totalProfit).toBe(runs[0]?.results.profit_total_pct);
  }
  // Rows are left out where many runs are listed; one strategy's lists have them, and the run itself its trades.
  expect(all.data[0].results.trades).toBeUndefined();
  // The checks below need a report with rows and trades, so they count on the newest of the past
  // runs being one that succeeded.
  const { strategyId, _id: latest } = all.data[0];
  const own = await demo.call('find', 'strategies/backtest', { $sort: { createdAt: -1 }, strategyId });
  expect(own.data[0].results.results_per_pair.length).toBeGreaterThan(0);
  const { results } = await read('backtest', latest);
  expect(results.trades).toHaveLength(results.total_trades);
});

it('leads a backtest through all states to a report that the strategy and the owner hear of', async () => {
  const run = await start('backtest');
  expect(run).toMatchObject({ status: 'SUBMITTED', provider: 'batch', strategyId: request['strategyId'] });
  expect((await ended('backtest', run._id)).status).toBe('SUCCEEDED');

  const states = told('backtest', run._id, 'patched').map(({ status }) => status);
  // Several patches may tell the same state, as progress moves on. A Set keeps the order of first
  // appearance, so this checks the order of states without their number. SUBMITTED is not among
  // them because it comes with the created record.
  expect([...new Set(states)]).toEqual(['PENDING', 'RUNNABLE', 'STARTING', 'RUNNING', 'SUCCEEDED']);
  const progress = told('backtest', run._id, 'patched').map((change) => change.progress);
  // Sorting a copy matters, since sort changes its array in place and would make any list equal to
  // itself. Equality means that progress does not fall from one event to the next.
  expect(progress).toEqual([...progress].sort((a, b) => a - b));
  expect(told('backtest', run._id, 'created')).toHaveLength(1);

  const { results, ...stored } = await read('backtest', run._id);
  expect(stored).toMatchObject({
    strategyName: 'Dips & <i>bounces</i>',
    strategy: { interval: '1h' },
    attempts: 1,
  });
  expect(results).toMatchObject({ timeframe: '1h', backtest_days: 60, starting_balance: 1000 });
  expect(results.total_trades).toBeGreaterThan(10);
  const { last } = await demo.call('get', 'strategies', request['strategyId'], {});
  // The strategy shows the figures in percent under names of its own, which summaryOf fills from
  // the report.
  expect(last.backtest).toMatchObject({
    totalProfit: results.profit_total_pct,
    totalTrades: results.total_trades,
  });
  // The stored run keeps the name as it was typed, while the message has & as &#38; and < as
  // &#60;. The escaping thus belongs to the message and not to the run.
  const [message] = (await demo.call('find', 'messages', { $sort: { time: -1 }, $limit: 1 })).data;
  expect(message).toMatchObject({
    title: 'Backtest of Dips &#38; &#60;i&#62;bounces&#60;/i&#62; finished',
    link: `/optimization/backtest/${run._id}`,
  });
});

it('publishes the best parameters of a search while it goes on', async () => {
  const { _id } = await start('hyperopt', { epochs: 300 });
  const last = await ended('hyperopt', _id);
  // Patches that tell a state or progress without a loss add nothing to the list.
  const losses = told('hyperopt', _id, 'patched').flatMap(({ results }) => results?.loss ?? []);
  expect(losses.length).toBeGreaterThan(3);
  // A lower loss is better, so the published ones have to come in falling order; equal neighbours
  // pass too.
  expect(losses).toEqual([...losses].sort((a, b) => b - a));
  expect(last).toMatchObject({ status: 'SUCCEEDED', epochs: 300, results: { is_best: true } });
  expect(last.results.params_details).toMatchObject({
    buy: { rsi_buy: expect.any(Number), rsi_timeperiod: expect.any(Number) },
    sell: { rsi_sell: expect.any(Number) },
    roi: { 0: expect.any(Number) },
  });

  const whole = await read('hyperopt', _id);
  // The page of a search gets the steps as fractions keyed by minutes: 3 percent from minute 0
  // becomes { 0: 0.03 }.
  expect(whole.strategy).toMatchObject({ timeframe: '1h', minimal_roi: { 0: 0.03 } });
  expect(whole.exchange).toMatchObject({ name: 'Binance', whitelist: expect.arrayContaining(['BTC/USDT']) });
  // An empty strategy id must widen the list to all strategies instead of matching runs whose id
  // is empty.
  const all = await demo.call('find', 'strategies/hyperopt', { strategyId: '', $sort: { createdAt: -1 } });
  expect(all.data.map((run: { _id: string }) => run._id)).toContain(_id);
});

it('never brings a stopped or removed search back to life', async () => {
  const few = { epochs: 10 };
  // Both are asked for before either is touched. The first is stopped once it is RUNNING, the
  // second is removed right after, in whatever state it has reached.
  const [stopped, removed] = [await start('hyperopt', few), await start('hyperopt', few)];
  await running(stopped._id);
  await demo.call('patch', 'strategies/hyperopt', stopped._id, { status: 'FAILED' }, {});
  await demo.call('remove', 'strategies/hyperopt', removed._id, {});
  // This search is asked for last and awaited to its end, so the two before it have had time in
  // which a late result could have been written to their records.
  const after = await start('hyperopt', few);
  await ended('hyperopt', after._id);
  expect(await read('hyperopt', stopped._id)).toMatchObject({
    status: 'FAILED',
    results: { error: /stopped/i },
  });
  await expect(read('hyperopt', removed._id)).rejects.toMatchObject({ code: 404 });
  // A run that has ended cannot be stopped any more, otherwise a success could be turned into a
  // failure afterwards.
  await expect(
    demo.call('patch', 'strategies/hyperopt', after._id, { status: 'FAILED' }, {}),
  ).rejects.toMatchObject({ code: 400 });
});

it.each(['backtest', 'hyperopt'])('tests and tells the rules with which a %s was asked for', async (kind) => {
  const strategies = server.backend.records('strategies');
  // Leaving out the _id lets create() give the copy an id of its own. The remaining values include
  // the owner.
  const { _id: strategyId, ...values } = strategies.one(String(request['strategyId']))!;
  // The run on the untouched strategy is the yardstick for the run on the copy.
  const { _id: usual } = await start(kind, { epochs: 1 });
  await ended(kind, usual);

  const copy = await strategies.create(values);
  // Without overrides the interval has to come from the strategy. The run must note 1h when it is
  // asked for, because the strategy is set to 1d in the next step.
  const { _id } = await start(kind, { epochs: 1, strategyId: copy._id, overrides: {} });
  const never = { logic: 'AND', conditions: [] } as RuleGroup;
  await strategies.patch(copy._id, { stoploss: -0.5, minimal_roi: [], buywhen: never, interval: '1d' });
  const last = await ended(kind, _id);
  expect(last).toMatchObject({ status: 'SUCCEEDED', overrides: { interval: '1h' } });

  const { strategy: before } = await read(kind, usual);
  expect(before).toMatchObject({ stoploss: -0.08, buywhen: values.buywhen });
  // Backtests show the steps of minimal_roi as a list, hyperopts as fractions by minute. Comparing
  // with the first run's answer serves both kinds, where a literal would fit one.
  const { stoploss, minimal_roi, buywhen } = before;
  expect((await read(kind, _id)).strategy).toMatchObject({ stoploss, minimal_roi, buywhen });
  // With the strategy gone, the record still has to tell its name and rules, which can then come
  // from nowhere but the run.
  await strategies.remove(copy._id);
  expect((await read(kind, _id)).strategy).toMatchObject({ name: values.name, stoploss, buywhen });
});

it('tells which candles a backtest lacks, and downloads them', async () => {
  const [okx] = (await demo.call('find', 'exchanges', { which: 'okx' })).data;
  const { strategyId, start: from, end } = request;
  const question = { strategyId, traderId: '', exchangeId: okx._id, start: from, end };
  const check = () => demo.call('find', 'strategies/backtest/preflight', question);
  const before = await check();
  expect(before).toMatchObject({ ready: false, issues: expect.any(Array) });
  // The pairs are listed even though none has candles; asking that true is absent covers each of
  // them.
  expect(before.dataStatus.pairs.map(({ hasData }: any) => hasData)).not.toContain(true);

  const repaired = await demo.call(
    'create',
    'strategies/backtest/preflight',
    { ...question, autoFix: true },
    {},
  );
  // Every issue found before counts as fixed, so the number depends on the first answer and not on
  // a constant.
  expect(repaired).toMatchObject({ ready: true, fixedIssues: before.issues.length, remainingIssues: 0 });
  // Sixty days of hourly candles are 60 × 24 = 1440; the bound of 1400 leaves room at the edges.
  expect((await check()).dataStatus.pairs[0].candleCount).toBeGreaterThan(1400);
  // The download covered the asked 60 days. Starting 90 days ago reaches 30 days before them,
  // which is a warning and still not ready.
  const earlier = { ...question, start: new Date(Date.now() - 90 * DAY) };
  expect(await demo.call('find', 'strategies/backtest/preflight', earlier)).toMatchObject({
    ready: false,
    issues: expect.arrayContaining([expect.objectContaining({ severity: 'warning' })]),
  });
  const { _id } = await start('backtest', { exchangeId: okx._id });
  expect((await ended('backtest', _id)).status).toBe('SUCCEEDED');
  // The ids belong to the demo account, so the same question from another account finds neither
  // strategy nor exchange.
  expect(await admin.call('find', 'strategies/backtest/preflight', question)).toMatchObject({ ready: false });
});

it('tests all pairs to which an account is limited, also those that were added after its candles', async () => {
  const accounts = server.backend.records('exchanges');
  const known = accounts.one(String(request['exchangeId']))!;
  const whitelist = ['BTC', 'NEAR'].map((left) => ({ left, right: 'USDT' }));
  // Candles exist for BTC alone, though the whitelist names NEAR as well. The infinite end keeps
  // them from running out before the request's end.
  const candles = { pairs: ['BTC/USDT'], timeframes: ['5m'], from: Date.now() - 90 * DAY, to: Infinity };
  const account = { ...known, _id: newId(), whitelist, downloaded: withCandles(undefined, candles) };
  const { _id: exchangeId } = await accounts.create(account);
  const { strategyId, start: from, end } = request;
  const question = { strategyId, traderId: '', exchangeId, start: from, end };
  // Has to be asked before the run starts, since starting a run downloads what is missing and NEAR
  // would then have data.
  const { dataStatus } = await demo.call('find', 'strategies/backtest/preflight', question);
  const run = await start('backtest', { exchangeId });
  const { pairlist } = (await ended('backtest', run._id)).results;
  expect(pairlist.sort()).toEqual(['BTC/USDT', 'NEAR/USDT']);
  expect(dataStatus.pairs).toMatchObject([
    { pair: 'BTC/USDT', hasData: true },
    { pair: 'NEAR/USDT', hasData: false },
  ]);
  // The download is kept on the account itself, so later runs find it there.
  expect(accounts.one(exchangeId)!.downloaded!.pairs!['5m']!.map(({ key }) => key)).toContain('NEAR/USDT');
});

it('downloads what is missing in the candles that there are, so that a test leaves out no pair', async () => {
  const accounts = server.backend.records('exchanges');
  const { userId, which } = accounts.one(String(request['exchangeId']))!;
  // The ranges share their end with the request and differ in their start: of the 60 days asked
  // for, BTC and ETH have all, SOL has the last 10.
  const range = (coin: string, days: number) => {
    return { key: `${coin}/USDT`, from: new Date(Date.now() - days * DAY).toISOString(), to: request['end'] };
  };
  const downloaded = { pairs: { '5m': [range('BTC', 90), range('ETH', 90), range('SOL', 10)] } };
  const { _id: exchangeId } = await accounts.create({ userId, which, downloaded } as object);
  const { strategyId, start: from, end } = request;
  const question = { strategyId, traderId: '', exchangeId, start: from, end };
  const repaired = await demo.call('create', 'strategies/backtest/preflight', question, {});
  // One issue, because one pair is short of candles; the other two reach back 90 days.
  expect(repaired).toMatchObject({ ready: true, fixedIssues: 1 });
  const run = await start('backtest', { exchangeId });
  // The account has no whitelist, so the three pairs with candles are the ones to be tested, and
  // SOL must not drop out for its gap.
  expect((await ended('backtest', run._id)).results.pairlist).toHaveLength(3);
});

it.each([
  ['a range without a single candle', '1w', 7, /whole candle of 1w/],
  [
    'more candles than fit into any memory',
    '1m',
    200 * 365,
    /million candles of 1m, and .* million are the most/,
  ],
])('says beforehand what a run would end with: %s', async (_, interval, days, reason) => {
  const { backend } = server;
  const { userId, ...values } = backend.records('strategies').one(String(request['strategyId']))!;
  const strategy = await backend
    .records('strategies')
    .create({ ...values, _id: undefined, userId, interval });
  // Both ends lie a day after the end of a weekly candle. With 7 days the range runs from WEEK - 6
  // days to WEEK + 1 day, so one weekly candle begins before it and the next ends after it. With
  // 73,000 days, a pair has 73,000 × 1440, about 105 million candles of a minute, and the nine
  // pairs have about 946 million.
  const [from, to] = [WEEK - days * DAY + DAY, WEEK + DAY].map((time) => new Date(time).toISOString());
  const ranges = ['BTC', 'ETH', 'SOL', 'XRP', 'ADA', 'DOT', 'LTC', 'BNB', 'TRX'].map((coin) => {
    return { key: `${coin}/USDT`, from, to };
  });
  const downloaded = { size: '1mb', pairs: { '1m': ranges } };
  const exchange = await backend.records('exchanges').create({ userId, which: 'binance', downloaded });
  const question = { strategyId: strategy._id, exchangeId: exchange._id, traderId: '', start: from, end: to };
  const status = await demo.call('find', 'strategies/backtest/preflight', question);
  // Empty overrides let the interval of the strategy from the table count, instead of the 1h of
  // the shared request.
  const { _id } = await start('backtest', { ...question, overrides: {} });
  const { results } = await ended('backtest', _id);
  expect(results.error).toMatch(reason);
  // The preflight has to give the very sentence with which the run fails, not merely one that is
  // like it.
  expect(status).toMatchObject({ ready: false, issues: [{ severity: 'error', message: results.error }] });
});

it('shows on a strategy the latest test that there is', async () => {
  const strategies = server.backend.records('strategies');
  const { _id: former, ...values } = strategies.one(String(request['strategyId']))!;
  // The summary that was copied along is cleared, so that a figure can only stem from the tests
  // below.
  const { _id: strategyId } = await strategies.create({ ...values, last: {} });
  const figure = async () =>
    (await demo.call('get', 'strategies', strategyId, {})).last.backtest?.totalTrades;
  const tests: { _id: string; results: { total_trades: number } }[] = [];
  // Each test is awaited before the next is asked for, so the one of 20 days is the newest. The
  // lengths differ so that the numbers of trades can be told apart.
  for (const days of [60, 20]) {
    const { _id } = await start('backtest', { strategyId, start: new Date(Date.now() - days * DAY) });
    await ended('backtest', _id);
    tests.push(await read('backtest', _id));
  }
  const [earlier, later] = tests.map(({ results }) => results.total_trades);
  expect(await figure()).toBe(later);
  // Once the newest is gone, the strategy falls back to the test before it, and with none left it
  // shows no figure at all.
  await demo.call('remove', 'strategies/backtest', tests[1]._id, {});
  await expect.poll(figure).toBe(earlier);
  await demo.call('remove', 'strategies/backtest', tests[0]._id, {});
  await expect.poll(figure).toBeUndefined();
});

it("tests with the trader's own limit of open trades, stake and part of the balance", async () => {
  const traders = server.backend.records('traders');
  const [{ _id: traderId }] = traders.where({ name: 'Weekend scalper' });
  const settings = { stake_currency: 'USDT', stake_amount: 'unlimited', dry_run_wallet: 1000 };
  const testWith = async (changes: object) => {
    // The patch stays on the shared trader after the test. Each call sets all common settings anew
    // and differs in what it is given.
    await traders.patch(traderId!, { ...settings, ...changes });
    // The overrides have to be empty, or the wallet, stake and limit of the shared request would
    // hide the trader's own.
    const { _id } = await start('backtest', { traderId, overrides: {} });
    await ended('backtest', _id);
    return (await read('backtest', _id)).results;
  };
  const half = await testWith({ max_open_trades: 4, tradable_balance_ratio: 50 });
  // Half of 1000 is 500, and shared among 4 trades that makes 125. Closeness to 0 digits allows a
  // difference of less than 0.5.
  expect(half.stake_amount).toBeCloseTo(125, 0);
  expect((await testWith({ max_open_trades: -1, tradable_balance_ratio: 100 })).stake_amount).toBeCloseTo(
    200,
    0,
  );
  expect(half.total_trades).toBeGreaterThan(10);
  // Not a test in which the rules would seem to have bought nothing.
  expect((await testWith({ max_open_trades: 0 })).error).toMatch(/"Max Open Trades" at 0/);
});

it('tells why a run gives no report', async () => {
  const blank = await demo.call('create', 'strategies', {}, {});
  const past = { start: '2001-01-01T00:00:00Z', end: '2001-02-01T00:00:00Z' };
  // The awaits in the list run one after the other, so both runs are recorded before either end is
  // awaited.
  const [none, ruleless] = [
    await start('backtest', past),
    await start('backtest', { strategyId: blank._id }),
  ];
  expect(await ended('backtest', none._id)).toMatchObject({
    status: 'FAILED',
    results: { error: expect.stringMatching(/no candles/) },
  });
  expect((await ended('backtest', ruleless._id)).results.error).toMatch(/no buy rules/);
  const unfinished = await demo.call('find', 'strategies/backtest', {
    status: { $ne: 'SUCCEEDED' },
    $limit: 10,
  });
  // The total counts matches beyond the limit of the page. Failed runs of earlier tests may be
  // among them, hence a lower bound.
  expect(unfinished.total).toBeGreaterThanOrEqual(2);
});

it.each([
  [{ start: new Date(), end: new Date(Date.now() - 60_000) }, /after its end/],
  [{ start: 'soon' }, /valid start/],
  [{ strategyId: undefined }, /strategies/],
  [{ overrides: { stake_amount: 'much' } }, /number/],
  [{ overrides: { stake_amount: 0 } }, /stake must be a number above 0/],
  [{ overrides: { fee: 1000 } }, /from 0 to 100%/],
  [{ overrides: { max_open_trades: 1.5 } }, /whole number/],
  [{ strategyId: '00000000cb1fc0ced1415700' }, /strategy has been deleted/],
])('refuses %j at once', async (changes, message) => {
  // The create call itself rejects, so there is no run whose end could be awaited. The id of the
  // last case is well formed but belongs to no strategy, which gives another message than a
  // missing one.
  await expect(start('backtest', changes)).rejects.toMatchObject({
    code: 400,
    message: expect.stringMatching(message),
  });
});

it("keeps everybody's runs and records apart", async () => {
  const { _id } = await start('backtest');
  await expect(read('backtest', _id, admin)).rejects.toMatchObject({ code: 404 });
  // Another account cannot run a test with somebody's strategy by naming its id; it is told the
  // same as if the strategy did not exist.
  await expect(start('backtest', {}, admin)).rejects.toMatchObject({ code: 400 });
  const seen = await admin.call('find', 'strategies/backtest', { $sort: { createdAt: -1 }, $limit: 500 });
  expect(seen.data.filter((run: { _id: string }) => run._id === _id)).toEqual([]);
  await ended('backtest', _id);
  // Checked after the run has ended, when its events have been sent; before that, an empty list
  // would prove little.
  expect(admin.events.filter(([name, run]) => name.startsWith('strategies/') && run._id === _id)).toEqual([]);
});

it('lets accounts take turns, and refuses runs of one that has many under way', async () => {
  const theirs = await readyRequest(server, admin);
  // Refusals are turned into values, so Promise.all waits for all 120 answers instead of failing
  // at the first. With at most 50 runs under way, the rest have to be answered by 429.
  const asked = Array.from({ length: 120 }, () =>
    start('hyperopt', { epochs: 10 }).then(
      () => 201,
      ({ code }) => code,
    ),
  );
  expect(new Set(await Promise.all(asked))).toEqual(new Set([201, 429]));
  const { _id } = await start('hyperopt', { ...theirs, epochs: 10 }, admin);
  await ended('hyperopt', _id, admin);
  const waiting = { status: { $in: ['SUBMITTED', 'PENDING', 'RUNNABLE'] } };
  const { total } = await demo.call('find', 'strategies/hyperopt', waiting);
  // The other account's search has ended although it was asked for last, while more than ten of
  // the demo account still wait. In a plain queue those would have come first.
  expect(total).toBeGreaterThan(10);
  expect(total).toBeLessThanOrEqual(50);
  // A null id removes everything that the query matches, which clears the line of searches that
  // nobody needs.
  await demo.call('remove', 'strategies/hyperopt', null, waiting);
});

it('takes up runs that were under way when the server ended', async () => {
  const folder = newFolder();
  const first = await startBackend({ folder, speed: SPEED });
  const before = await connect(first.port);
  await before.signIn(DEMO);
  const data = { ...(await readyRequest(first, before)), epochs: 10 };
  const { _id } = await before.call('create', 'strategies/hyperopt', data, {});
  // The server may stop only after the search has begun, so that its first attempt is really cut
  // short.
  await running(_id, before);
  before.socket.close();
  await first.stop();

  const second = await startBackend({ folder, speed: SPEED });
  const later = await connect(second.port);
  await later.signIn(DEMO);
  // The second attempt proves that the run was taken up from the folder and begun again, not
  // finished by the first server.
  await expect.poll(() => read('hyperopt', _id, later)).toMatchObject({ status: 'SUCCEEDED', attempts: 2 });
  later.socket.close();
  await second.stop();
});
