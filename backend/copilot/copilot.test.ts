import { expect, it, onTestFinished, vi } from 'vitest';
import type { CopilotTraderState } from '../../src/records/copilot.ts';
import type { RuleGroup } from '../../src/records/strategy.ts';
import { dayOf, plusDays, startOf } from '../../src/records/calendar.ts';
import { DAY, HOUR } from '../../src/records/time.ts';
import { closedTradesOf, type Trade } from '../../src/records/trader.ts';
import { ADMIN, DEMO, invest, newFolder, startBackend, useBackend, type Client } from '../testing.ts';
import { answerTo, assess, factsOf, type StoredTrader } from '../traders/traders.ts';
import type { LedgerTrade } from '../traders/bots/ledger.ts';
import { dollarPrice, priceOf } from '../world/market.ts';
import { concernsOf, recommendationsOf, stillHolds } from './supervisor.ts';

const { server, demo, admin } = useBackend();

it('lets the owner answer a recommendation once, in no other way than its state allows, and carries it out', async () => {
  const path = 'copilot/recommendations';
  const open = { status: { $in: ['pending', 'awaiting_approval'] } };
  const { data } = await demo.call('find', path, open);
  const [waiting] = data.filter(({ status }: any) => status === 'awaiting_approval');
  const answer = (client: Client, status: string) => client.call('patch', path, waiting._id, { status }, {});

  await expect(answer(admin, 'approved')).rejects.toMatchObject({ code: 404 });

  await expect(answer(demo, 'dismissed')).rejects.toMatchObject({ code: 400 });
  expect(await answer(demo, 'approved')).toMatchObject({ status: 'approved', message: waiting.message });
  await expect(answer(demo, 'rejected')).rejects.toMatchObject({ code: 400 });
  expect((await demo.call('find', path, open)).total).toBe(data.length - 1);

  // The trader stays in the market with what it holds, and buys no more.
  const { action, traderId, userId } = waiting;
  expect(action).toBe('pause');
  expect(server.backend.records('traders/pods').one(traderId)).toMatchObject({ paused: true });
  const [told] = server.backend.records('traders/pods/events').where({ traderId, $sort: { createdAt: -1 } });
  expect(told!.description).toMatch(/ is paused$/);
  expect(server.backend.records('copilot/decisions').where({ action }, userId)).toHaveLength(1);
});

it('proposes strategies by the trading profile, also where a proposal waits already', async () => {
  const [{ _id }] = (await demo.call('find', 'users', {})).data;
  const research = async () =>
    (await demo.call('find', 'copilot/recommendations', { action: 'research', status: 'pending' })).data;
  const [{ reasoning, message }] = await research();
  expect(reasoning).toContain('Your trading profile is moderate: the template "Momentum breakout" suits it');

  await server.backend.records('users').patch(_id, { role: 'admin', profile: 'conservative' });
  const looks = server.backend.records('snapshot').where({ type: 'requested' }, _id).length;
  await demo.call('create', 'copilot/help', {}, {});
  await expect
    .poll(() => server.backend.records('snapshot').where({ type: 'requested' }, _id).length)
    .toBe(looks + 1);
  await server.backend.records('users').patch(_id, { role: 'user' });
  await expect
    .poll(async () => (await research()).find((one: any) => one.message === message).reasoning)
    .toContain('the template "Stochastic RSI swing" suits it');
});

it('proposes nothing again that was answered, as long as nothing has changed', async () => {
  const { _id } = server.backend.records('users').where({ email: DEMO.email })[0]!;
  const recommendations = server.backend.records('copilot/recommendations');
  const texts = () => recommendations.where({}, _id).map(({ message }) => message);
  for (const { _id: open } of recommendations.where({ status: 'pending' }, _id))
    await demo.call('patch', 'copilot/recommendations', open, { status: 'dismissed' }, {});
  const before = texts();
  await server.backend.records('users').patch(_id, { role: 'admin' });
  const looked = server.backend.records('snapshot').where({ type: 'requested' }, _id).length;
  // The first look is over when the second one begins.
  for (const looks of [looked + 1, looked + 2]) {
    await demo.call('create', 'copilot/help', {}, {});
    await expect
      .poll(() => server.backend.records('snapshot').where({ type: 'requested' }, _id).length)
      .toBe(looks);
  }
  await server.backend.records('users').patch(_id, { role: 'user' });
  // A trade that closes meanwhile may bring up another bot, which is something new.
  expect(texts().filter((text) => before.includes(text))).toEqual(before);
});

it('lets an answer hold for some days, unless the trader goes on again or loses much', () => {
  const [trader] = server.backend.records('traders').where({ name: 'Binance dip buyer' });
  const answer = (hoursAgo: number, action: 'pause' | 'research' = 'research', status = 'acknowledged') =>
    ({ action, status, updatedAt: new Date(Date.now() - hoursAgo * HOUR).toISOString() }) as const;
  const [trade] = trader!.trades!.closed as Trade[];
  const withClosed = (...closed: Trade[]): StoredTrader => ({
    ...trader!,
    trades: { ...trader!.trades!, open: [], closed },
  });
  const calm = withClosed();
  const ruined: StoredTrader = {
    ...withClosed({ ...trade!, profit_fiat: -1e6, close_timestamp: Date.now() - 2 * HOUR }),
    performance: { ...trader!.performance!, profit_closed_fiat: -1e6, profit_all_fiat: -1e6 },
  };
  expect(stillHolds(answer(1), calm)).toBe(true);
  expect(stillHolds(answer(24 * 4), calm)).toBe(false);
  expect(stillHolds(answer(1, 'pause', 'rejected'), calm)).toBe(true);
  expect(stillHolds(answer(1, 'pause', 'approved'), calm)).toBe(false);
  expect(stillHolds(answer(1), ruined)).toBe(true);
  expect(stillHolds(answer(3), ruined)).toBe(false);
});

it('answers nothing while its user has switched it off, and says why', async () => {
  const [{ _id: user }] = (await demo.call('find', 'users', {})).data;
  const { sessionId } = await demo.call('create', 'agents/sessions', { agentId: 'copilot' }, {});
  const ask = () => demo.call('create', 'agents/sessions/conversations', { sessionId, text: 'Hi' }, {});
  const proposal = { userId: user, message: 'Look again', status: 'pending' } as const;
  const advice = (await server.backend.records('copilot/recommendations').create(proposal)) as {
    _id: string;
  };
  await demo.call('patch', 'users', user, { supervised: false }, {});
  // Nobody looks whether it still applies.
  expect(server.backend.records('copilot/recommendations').one(advice._id)).toMatchObject({
    status: 'expired',
  });
  await expect(ask()).rejects.toMatchObject({ code: 409, message: expect.stringContaining('switched off') });
  await demo.call('patch', 'users', user, { supervised: true }, {});
  expect(await ask()).toMatchObject({ text: 'Hi' });
});

it('adds up in its snapshots what the traders report', async () => {
  const [latest, ...older] = (await demo.call('find', 'snapshot', { $sort: { timestamp: -1 } })).data;
  const traders = (await demo.call('find', 'traders', {})).data;
  const profitOf = (some: any[]) =>
    some.reduce((sum, { performance }) => sum + (performance?.profit_all_fiat ?? 0), 0);
  const simulated = traders.filter(({ dry_run }: any) => dry_run);
  expect(latest.account.totalPnlFiat).toBeCloseTo(profitOf(traders), -1);
  expect(latest.account.simulated.pnlFiat).toBeCloseTo(profitOf(simulated), -1);
  expect(latest.account.simulated.balanceFiat).toBeGreaterThan(0);
  expect(latest.account.traderCount).toBe(traders.length);
  for (const state of latest.traders) {
    const { performance = {} } = traders.find(({ _id }: any) => _id === state.traderId);
    expect(state.winLoss.totalTrades).toBe(performance.closed_trade_count ?? 0);
  }
  // One alone may have closed nothing for a week.
  const closed = ({ traders }: any) =>
    traders.reduce((sum: number, { winLoss }: any) => sum + winLoss.totalTrades, 0);
  expect(closed(older.at(-1))).toBeLessThan(closed(latest));
});

it('counts also the trades that are too old to be listed in the record of their trader', () => {
  const [trader] = server.backend.records('traders').where({ name: 'Binance dip buyer' });
  const trades = { ...trader!.trades!, closed: (trader!.trades!.closed as Trade[]).slice(0, 10) };
  const { winning_trades, losing_trades } = trader!.performance!;
  expect(assess([{ ...trader!, trades }]).traders[0]!.winLoss).toMatchObject({
    winningTrades: winning_trades,
    losingTrades: losing_trades,
  });
});

it('tells dollars, whatever the traders report in', async () => {
  const [{ _id: user }] = (await demo.call('find', 'users', {})).data;
  const assessIn = async (displayCurrency: string) => {
    await demo.call('patch', 'users', user, { displayCurrency }, {});
    return assess([...server.backend.records('traders').all(user)]).account;
  };
  const [yen, dollars] = [await assessIn('JPY'), await assessIn('USD')];
  expect(yen.totalBalanceFiat / dollars.totalBalanceFiat).toBeCloseTo(1, 1);
  expect(yen.totalPnlFiat / dollars.totalPnlFiat).toBeCloseTo(1, 0);
});

it('looks at the account when staff asks for it, and refuses everybody else', async () => {
  await expect(demo.call('create', 'copilot/help', {}, {})).rejects.toMatchObject({ code: 403 });
  const query = { type: 'requested' };
  await admin.call('create', 'copilot/help', {}, {});
  await expect.poll(async () => (await admin.call('find', 'snapshot', query)).total).toBe(1);
});

it('answers in the talk in which it was asked, from the figures of the account', async () => {
  const session = await demo.call('create', 'agents/sessions', { agentId: 'copilot', prompt: 'Hi' }, {});
  const { sessionId } = session;
  const ask = (client: Client, text = 'My drawdown?') =>
    client.call('create', 'agents/sessions/conversations', { sessionId, text, role: 'x' }, {});
  await expect(ask(admin)).rejects.toMatchObject({ code: 404 });

  expect(await ask(demo)).toMatchObject({ role: 'user' });
  const messages = async () =>
    (await demo.call('find', 'agents/sessions/conversations', { sessionId, $sort: { createdAt: 1 } })).data;
  await expect.poll(async () => (await messages()).at(-1).type).toBe('final_response');
  expect((await messages()).map(({ type }: any) => type)).toEqual([
    'user_message',
    'thinking',
    'final_response',
  ]);
  expect((await messages()).at(-1).text).toMatch(/Binance dip buyer.*%[^]*not advice/);

  for (const text of ['How is Weekend scalper doing?', 'and this week?']) await ask(demo, text);
  await expect.poll(async () => (await messages()).length).toBe(9);
  expect((await messages()).at(-1).text).toMatch(
    /^Results since .*, open trades included:\n- \*\*Weekend scalper/,
  );

  await demo.call('remove', 'agents/sessions', session._id, {});
  await expect.poll(async () => (await messages()).length).toBe(0);
});

it('tells of the trader that a question names, whatever its name is made of', () => {
  const traders = [...server.backend.records('traders').all()];
  const question = 'Look for a better strategy for "Weekend scalper"';
  const { text } = answerTo(question, factsOf(traders));
  expect(text).toMatch(/\n- \*\*Weekend scalper\*\*.* is running.* Since it began, it has closed -?\$\d/);
  expect(text).not.toContain('Binance dip buyer');
  const paused = traders.map((trader) => ({ ...trader, paused: true }));
  expect(answerTo(question, factsOf(paused)).text).toContain('is paused and');
});

it.each([
  [
    "Why hasn't my bot traded yet?",
    /hours or days.*\n- \*\*Night shift\*\* \(dry run\) is running and has no open trade$/,
  ],
  ['Which traders have the highest drawdown?', /^None of your traders has closed a trade yet/],
])('has an answer for whoever has just begun: %s', (question, answer) => {
  const [trader] = server.backend.records('traders').where({ name: 'Night shift' });
  const begun = factsOf([{ ...trader!, running: true, performance: undefined, trades: {} }]);
  const { text } = answerTo(question, begun);
  expect(text.split('\n\n')[0]).toMatch(answer);
});

it.each([
  ['today', () => [startOf(dayOf(Date.now(), 'UTC'), 'UTC')]],
  [
    'this week',
    () => [startOf(plusDays(dayOf(Date.now(), 'UTC'), -((new Date().getUTCDay() + 6) % 7)), 'UTC')],
  ],
  ['in the past week', () => [Date.now() - 7 * DAY]],
  ['yesterday', () => [1, 0].map((days) => startOf(plusDays(dayOf(Date.now(), 'UTC'), -days), 'UTC'))],
] satisfies [string, () => number[]][])(
  'tells of each bot what its trades have brought %s, sold and open ones',
  async (period, spanOf) => {
    const { backend } = server;
    const traders = backend.records('traders').where({ 'performance.trade_count': { $gt: 0 } });
    await invest(backend, traders.find(({ running }) => running)!._id, 'ETH/USDT');
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() });
    onTestFinished(() => void vi.useRealTimers());
    const [from, to = Date.now()] = spanOf();
    let changed = 0;
    for (const { _id: traderId, userId, name, stake_currency: stake = '' } of traders) {
      const worthAt = (trade: LedgerTrade, time: number) => {
        const { amount, pair, fee_close, stake_amount, fee_open_cost, close_timestamp = Infinity } = trade;
        if (trade.open_timestamp >= time) return 0;
        if (close_timestamp < time) return trade.close_profit_abs;
        return amount * priceOf(pair, time) * (1 - fee_close) - stake_amount - fee_open_cost;
      };
      const trades = backend.records('trades').where({ traderId }, userId);
      const sold = trades.filter(({ close_timestamp: time = 0 }) => time >= from! && time < to);
      const sum = (profits: number[]) => dollarPrice(stake) * profits.reduce((all, one) => all + one, 0);
      const closed = sum(sold.map((trade) => trade.close_profit_abs));
      const total = sum(trades.map((trade) => worthAt(trade, to) - worthAt(trade, from!)));
      if (Math.abs(total - closed) > 1) changed++;

      const trader = { ...backend.records('traders').one(traderId)! };
      const { text } = answerTo(`How did ${name} do ${period}?`, factsOf([trader]));
      const row = text.slice(text.indexOf('- **'));
      const told = Array.from(row.matchAll(/-?\$[\d.,]+/g), ([amount]) =>
        Number(amount.replace(/[$,]/g, '')),
      );
      expect(row.includes('no trade closed'), row).toBe(!sold.length);
      if (sold.length) expect(row).toContain(` of ${sold.length} trades won`);
      expect(Math.abs((told[0] ?? 0) - total), `${row}, not ${total}`).toBeLessThan(
        1 + Math.abs(total) / 100,
      );
      if (sold.length) expect(Math.abs(told.at(-1)! - closed)).toBeLessThan(1 + Math.abs(closed) / 100);
    }
    expect(changed).toBeGreaterThan(0);
  },
);

it("reads a trader's past result as the trader itself does, with the fees of what was open", async () => {
  const time = Date.now() - 24 * HOUR;
  const span = { startTime: time, endTime: time };
  let open = 0;
  for (const trader of server.backend.records('traders').where({ running: true })) {
    const query = { traderId: trader._id, ...span };
    const [then] = (await admin.call('find', 'series/performance', query)).data;
    const { account, traders } = assess([trader], time);
    const price = dollarPrice(trader.wallet!.symbol);
    const capital = trader.wallet!.starting_capital_fiat! * price;
    expect((100 * account.totalPnlFiat) / capital, trader.name).toBeCloseTo(then.profit_all_percent, 1);
    open += traders[0]!.openTrades.count;
  }
  expect(open).toBeGreaterThan(0);
});

it('counts what was sold with one candle as one result, whichever stands first', () => {
  const [trader] = server.backend.records('traders').where({ name: 'Binance dip buyer' });
  const [sale] = closedTradesOf(trader!);
  const fallOf = (...profits: number[]) => {
    const closed = profits.map((profit_fiat) => ({ ...sale!, profit_fiat }));
    const listed = { ...trader!, performance: undefined, trades: { open: [], closed } };
    return assess([listed]).traders[0]!.drawdown.maxDrawdown;
  };
  expect([fallOf(-50, 60), fallOf(60, -50)]).toEqual([0, 0]);
  expect(fallOf(60, -90)).toBeGreaterThan(0);
});

it('lets a proposal expire that applies no more', async () => {
  const { _id: userId } = server.backend.records('users').where({ email: ADMIN.email })[0]!;
  const recommendations = server.backend.records('copilot/recommendations');
  const advice = { userId, message: 'Pause "Some former bot"', status: 'awaiting_approval' };
  const { _id } = await recommendations.create(advice);
  await admin.call('create', 'copilot/help', {}, {});
  await expect.poll(() => recommendations.one(_id)?.status).toBe('expired');
});

it('warns of nothing any more that has been sold', async () => {
  const { _id: userId } = server.backend.records('users').where({ email: DEMO.email })[0]!;
  const concerns = server.backend.records('copilot/concerns');
  const worried = (signal: string, title: string) =>
    concerns.create({ userId, signal, title, status: 'active' });
  const [over, other] = [
    await worried('unhealthyTraders', 'A trader does not answer'),
    await worried('capitalAtRisk', '9 traders hold DOGE'),
  ];
  await expect.poll(() => concerns.one(over._id)?.status).toBe('resolved');
  await expect
    .poll(() => concerns.one(other._id))
    .not.toMatchObject({ status: 'active', title: other.title });
});

it.each([
  ['stops', { running: false }],
  ['is paused by its owner', undefined],
])('proposes to pause no trader that %s', async (_what, change) => {
  const traders = await demo.call('find', 'traders', { running: true });
  const { _id: traderId, userId } = traders.data.find(
    (trader: StoredTrader) => !server.backend.records('traders/pods').one(trader._id)?.paused,
  );
  const recommendations = server.backend.records('copilot/recommendations');
  const advice = { userId, traderId, action: 'pause', status: 'awaiting_approval' } as const;
  const { _id } = await recommendations.create(advice);
  if (change) await demo.call('patch', 'traders', traderId, change, {});
  else await demo.call('create', 'traders/pods/api', { traderId, action: 'stop' }, {});
  await expect.poll(() => recommendations.one(_id)?.status).toBe('expired');
  const late = demo.call('patch', 'copilot/recommendations', _id, { status: 'approved' }, {});
  await expect(late).rejects.toMatchObject({ code: 400, message: expect.stringContaining('no more') });
});

it('takes back what it has proposed for a trader that is gone', async () => {
  const [recommendations, traders] = (['copilot/recommendations', 'traders'] as const).map((path) =>
    server.backend.records(path),
  );
  const [{ _id: traderId, userId }] = traders.where({ name: 'Night shift' });
  const { _id } = await recommendations.create({
    userId,
    traderId,
    action: 'pause',
    status: 'awaiting_approval',
  });
  await traders.remove(traderId);
  await expect.poll(() => recommendations.one(_id)?.status).toBe('dismissed');
});

it.each([
  { closed: [0, 0, 0], weakest: undefined, isFar: false },
  { closed: [-10, -10], weakest: undefined, isFar: false },
  { closed: [20, 5, 5], weakest: undefined, isFar: false },
  { closed: [10, 9], weakest: 'Bot 1', isFar: false },
  { closed: [-10, -30, 5], weakest: 'Bot 1', isFar: true },
  { closed: [10, 9, 'nothing yet'], weakest: 'Bot 1', isFar: false },
  { closed: [10, 'nothing yet'], weakest: undefined, isFar: false },
])('names $weakest as the weakest where traders have brought $closed', ({ closed, weakest, isFar }) => {
  const [trader] = server.backend.records('traders').where({ name: 'Binance dip buyer' });
  const assessment = assess(
    closed.map((profit, place) => ({
      ...trader!,
      name: `Bot ${place}`,
      running: true,
      performance: {
        ...trader!.performance!,
        ...(typeof profit === 'number'
          ? { profit_closed_fiat: profit }
          : { profit_closed_fiat: 0, winning_trades: 0, losing_trades: 0 }),
        profit_all_fiat: 100 * place, // what is open may stand otherwise
      },
    })),
  );
  const named = recommendationsOf(assessment, '').map(({ message }) => /"(.+)"/.exec(message!)![1]);
  expect(named).toEqual(weakest ? [weakest, weakest] : []);
  const behind = concernsOf(assessment).filter(({ signal }) => signal === 'underperforming');
  expect(behind.map(({ title }) => title)).toEqual(isFar ? [`"${weakest}" is behind the others`] : []);
});

it('looks again when other traders run than before, while it is on, and at the start after some hours', async () => {
  const folder = newFolder();
  const first = await startBackend({ folder });
  const [users, traders] = [first.backend.records('users'), first.backend.records('traders')];
  const { _id: userId } = users.where({ email: DEMO.email })[0]!;
  const looks = ({ backend } = first) =>
    backend.records('snapshot').where({ $sort: { timestamp: 1 } }, userId);

  const [stopped, ...others] = traders.where({ running: true }, userId);
  await traders.patch(stopped!._id, { running: false });
  await traders.remove(others[0]!._id);
  const left = [...traders.all(userId)];
  await expect
    .poll(() => looks().at(-1)!.account)
    .toMatchObject({ traderCount: left.length, runningTraderCount: others.length - 1 });

  await users.patch(userId, { supervised: false });
  const known = looks().length;
  for (const { _id } of left) await traders.remove(_id);
  await users.patch(userId, { supervised: true });
  expect(looks()).toHaveLength(known + 1);
  expect(looks().at(-1)!.account).toMatchObject({ totalBalanceFiat: 0, traderCount: 0 });

  // Of somebody who has never switched it on, it has thought nothing.
  const { _id: other } = users.where({ email: ADMIN.email })[0]!;
  await users.patch(other, { demo: false, supervised: false });
  await first.backend.records('snapshot').remove(null, { scope: other });
  await first.stop();

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 5 * HOUR });
  const second = await startBackend({ folder, speed: 1 });
  try {
    await expect.poll(() => looks(second).length).toBe(known + 2);
    expect([...second.backend.records('snapshot').all(other)]).toEqual([]);
  } finally {
    vi.useRealTimers();
    await second.stop();
  }
});

it('looks after a break once the bots have traded up to now', async () => {
  const folder = newFolder();
  const first = await startBackend({ folder });
  const { _id, userId } = first.backend.records('traders').where({ name: 'Night shift' })[0]!;
  await first.backend.records('traders').patch(_id, { running: true });
  const always: RuleGroup = {
    logic: 'AND',
    conditions: [{ indicator: 'close', condition: '>', compare_to: { type: 'number', value: 0 } }],
  };
  const pods = first.backend.records('traders/pods');
  const strategy = { ...pods.one(_id)!.strategy!, interval: '5m', buywhen: always };
  pods.put({ _id, strategy: { ...strategy, sellwhen: { logic: 'AND', conditions: [] } } });
  const tradesIn = (traders: readonly CopilotTraderState[]) => {
    const { openTrades, winLoss } = traders.find(({ traderId }) => traderId === _id)!;
    return openTrades.count + winLoss.totalTrades;
  };
  const before = tradesIn(assess([...first.backend.records('traders').all(userId)]).traders);
  await first.stop();

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 5 * HOUR });
  const start = Date.now();
  const second = await startBackend({ folder, speed: 1 });
  try {
    const latest = () => second.backend.records('snapshot').where({ $sort: { timestamp: -1 } }, userId)[0]!;
    await expect.poll(() => Date.parse(latest().timestamp)).toBeGreaterThanOrEqual(start);
    expect(tradesIn(latest().traders)).toBeGreaterThan(before);
  } finally {
    vi.useRealTimers();
    await second.stop();
  }
});

it('goes by what it sees now, once the clock was ahead', async () => {
  const { backend, stop } = await startBackend({ speed: 1 });
  const { _id: userId } = backend.records('users').where({ email: DEMO.email })[0]!;
  const snapshots = backend.records('snapshot');
  const newest = { $sort: { timestamp: -1 } } as const;
  const ahead = new Date(Date.now() + 365 * DAY).toISOString();
  const { _id } = snapshots.put({
    ...snapshots.where(newest, userId)[0]!,
    _id: 'ahead',
    timestamp: ahead,
    createdAt: ahead,
  });
  backend.app.emit('botsLooked', userId);
  await expect.poll(() => snapshots.one(_id)).toBeUndefined();
  expect(snapshots.where(newest, userId)[0]!.type).toBe('scheduled');
  await stop();
});
