import { expect, it, onTestFinished } from 'vitest';
import { stakeFor } from '../../src/records/exchange.ts';
import type { ResearchSessionEvent, ResearchStrategy } from '../../src/records/research.ts';
import type { BacktestResults } from '../../src/records/run.ts';
import { DAY } from '../../src/records/time.ts';
import { lineOfTests } from '../runs/runs.ts';
import { when } from '../strategies/strategies.ts';
import { connect, DEMO, newFolder, startBackend, useBackend } from '../testing.ts';

const PATH = 'strategies/research';
const SPEED = 100;

const { server, demo, admin } = useBackend({ speed: SPEED });

async function begin(prompt: string, options: object = {}, client = demo): Promise<string> {
  const [trader] = (await client.call('find', 'traders', {})).data;
  const { _id: traderId, exchangeId } = trader;
  const usual = { strategyCount: 2, days: 5, maxRounds: 2, minReturnPct: 1, stakeCurrency: 'USDT' };
  const request = { prompt, traderId, exchangeId, options: { ...usual, ...options } };
  return (await client.call('create', PATH, request, {}))._id;
}

const heard = (id: string, client = demo): ResearchSessionEvent[] =>
  client.events.flatMap(([name, event]) => (name === `${PATH} patched` && event._id === id ? [event] : []));
const reaches = (id: string, status: string, client = demo) =>
  expect.poll(() => heard(id, client).findLast((event) => event.status)?.status).toBe(status);

async function ask(id: string, text: string): Promise<string> {
  const replies = () => heard(id).flatMap(({ chatResponse }) => chatResponse ?? []);
  const { length } = replies();
  await demo.call('patch', PATH, id, { chatMessage: text }, {});
  await expect.poll(() => replies().length).toBe(length + 1);
  return replies().at(-1)!;
}

async function talkOf(id: string): Promise<{ type: string; text: string }[]> {
  const [talk] = (await demo.call('find', 'agents/sessions', { name: `research:${id}`, $limit: 1 })).data;
  const query = { sessionId: talk.sessionId, $sort: { createdAt: 1 }, $limit: 1000 };
  return (await demo.call('find', 'agents/sessions/conversations', query)).data;
}

it('has a session to look at in the demo account, whose strategies can be researched further', async () => {
  const past = async () => (await demo.call('find', PATH, { $sort: { createdAt: 1 } })).data[0];
  await expect.poll(async () => (await past())?.status).toBe('completed');
  const { _id: id, exchangeId } = await past();
  const bestNow = async (): Promise<ResearchStrategy> => {
    const { strategies, comparison } = await past();
    return strategies.find((one: ResearchStrategy) => one.strategyId === comparison.bestStrategyId);
  };
  const best = await bestNow();
  const [verdict] = (await talkOf(id)).at(-1)!.text.split('\n');
  expect(verdict).toContain(`**${best.name}**`); // whether it has reached its aim, or come closest to it
  expect(verdict).toContain('over the last 30 days');

  // Since then, the account may have lost the candles of these days, or never had those of the last ones.
  await server.backend.records('exchanges').patch(exchangeId, { downloaded: { size: 0, pairs: {} } });
  const runs = () => server.backend.records('strategies/backtest').where({ researchId: id });
  const { length: all } = (await past()).strategies;
  expect(runs()).toEqual([]); // its figures are those of then
  expect(await ask(id, 'Give it a stop-loss of 3.7%')).toContain('set the stop-loss to 3.7%');
  // The figure before the change is of the same days and pairs as the one after it.
  expect(runs().map(({ status }) => status)).toEqual(Array(all + 1).fill('SUCCEEDED'));
  await ask(id, 'Give it a stop-loss of 3.8%');
  expect(runs()).toHaveLength(all + 2);
  const accounts = server.backend.records('exchanges');
  const { whitelist } = accounts.one(exchangeId)!;
  const two = ['BTC', 'ETH'].map((left) => ({ left, right: 'USDT' }));
  await accounts.patch(exchangeId, { whitelist: two });
  await ask(id, 'Give it a stop-loss of 3.9%');
  await accounts.patch(exchangeId, { whitelist: whitelist ?? [] });
  expect(runs()).toHaveLength(2 * all + 3);
  expect(
    new Set(
      runs()
        .slice(0, all + 1)
        .map(({ results }) => `${(results as any).pairlist}`),
    ).size,
  ).toBe(1);

  // What it cannot do, or know, it says.
  expect(await ask(id, 'Give it a stop-loss of 250%')).toContain('I can change');
  expect(await ask(id, 'What is the weather like?')).toContain('I can change');
  expect(await ask(id, 'Test them over 90 days')).toMatch(/^This session keeps its 30 days/);
  expect(await ask(id, 'What is the best one?')).toContain((await bestNow()).name);

  // A test that fails leaves no figures of the one before.
  const buywhen = { logic: 'AND' as const, conditions: [] };
  await server.backend.records('strategies').patch(best.strategyId, { buywhen });
  expect(await ask(id, `Give ${best.name} a stop-loss of 4.2%`)).toContain('did not succeed');

  for (let change = 0; change < 2; change++) {
    const proposal = (await past()).suggestions.find((text: string) => text.endsWith('candles'));
    expect(await ask(id, proposal)).toContain('moved it to');
  }
});

it('leads from a prompt to tested strategies, whose figures are the same in all records', async () => {
  const id = await begin('Create 3 mean-reversion strategies using Bollinger Bands and RSI');
  await reaches(id, 'completed');

  const statuses = heard(id).flatMap(({ status }) => status ?? []);
  expect(statuses).toEqual(['analyzing', 'generating', 'backtesting', 'comparing', 'completed']);
  expect(heard(id).filter(({ conclusion }) => conclusion)).toHaveLength(1);
  expect(heard(id, admin)).toEqual([]);

  const session = await demo.call('get', PATH, id, {});
  expect(session).not.toHaveProperty('talk');
  expect(session.strategies).toHaveLength(3);
  for (const { strategyId, backtestId, metrics } of session.strategies as ResearchStrategy[]) {
    const query = { strategyId, $sort: { createdAt: -1 } };
    const [newest] = (await demo.call('find', 'strategies/backtest', query)).data;
    const strategy = await demo.call('get', 'strategies', strategyId, {});
    const [...history] = (await demo.call('find', 'strategies/history', query)).data;
    expect(newest).toMatchObject({ _id: backtestId, status: 'SUCCEEDED' });
    expect(metrics!.totalReturn).toBeCloseTo(100 * newest.results.profit_total, 6);
    expect(strategy).toMatchObject({
      configured: true,
      last: { backtest: { totalProfit: newest.results.profit_total_pct } },
    });
    expect(history.at(-1)).toMatchObject({ source: 'generation' });
  }
  const returns = (session.strategies as ResearchStrategy[]).map(({ metrics }) => metrics!.totalReturn!);
  const best = session.strategies[returns.indexOf(Math.max(...returns))];
  expect(session.comparison.bestStrategyId).toBe(best.strategyId);
});

it('makes strategies that can be edited, tested and deployed like any other', async () => {
  const id = await begin('Create 2 EMA strategies for the 1h chart', { maxRounds: 1 });
  await reaches(id, 'completed');
  const { strategies, traderId, exchangeId } = await demo.call('get', PATH, id, {});
  const offered = (await demo.call('find', 'strategies/templates', {})).data.map(({ _id }: any) => _id);
  for (const { strategyId } of strategies as ResearchStrategy[]) {
    const strategy = await demo.call('get', 'strategies', strategyId, {});
    // Without a template, the page would offer to start from one, and the form could not be saved.
    expect(strategy.templateId).toBeTruthy();
    expect(offered).not.toContain(strategy.templateId);
    const edited = await demo.call('patch', 'strategies', strategyId, { ...strategy, stoploss: -0.061 }, {});
    expect(edited).toMatchObject({ stoploss: -0.061, interval: '1h', buywhen: strategy.buywhen });

    const [end, start] = [0, 5].map((days) => new Date(Date.now() - days * DAY).toISOString());
    const run = { strategyId, traderId, exchangeId, start, end, overrides: {}, options: {} };
    const { _id } = await demo.call('create', 'strategies/backtest', run, {});
    await expect.poll(() => server.backend.records('strategies/backtest').one(_id)?.status).toBe('SUCCEEDED');
  }
  const { strategyId } = strategies[0];
  const trader = await demo.call('create', 'traders', { name: 'Researched', exchangeId }, {});
  await fetch(`${server.url}/strategies/${strategyId}/deploy`, {
    method: 'POST',
    headers: { authorization: `Bearer ${demo.token}`, 'content-type': 'application/json' },
    body: JSON.stringify({ traderId: trader._id }),
  });
  expect((await demo.call('get', 'traders', trader._id, {})).strategyId).toBe(strategyId);
});

it('knows its strategies by the names that they have now, and changes none that was not meant', async () => {
  const id = await begin('Create 3 trend strategies for the 1h chart', { maxRounds: 1 });
  await reaches(id, 'completed');
  const order = async (): Promise<ResearchStrategy[]> => {
    const { strategies, comparison } = await demo.call('get', PATH, id, {});
    const rankOf = ({ strategyId }: ResearchStrategy) =>
      comparison.rankings.find((one: any) => one.strategyId === strategyId).rank;
    return strategies.sort((a: ResearchStrategy, b: ResearchStrategy) => rankOf(a) - rankOf(b));
  };
  const stopOf = ({ strategyId }: ResearchStrategy) =>
    server.backend.records('strategies').one(strategyId)?.stoploss;
  const [best, second, last] = await order();
  const bestStop = stopOf(best);

  const { length } = heard(id);
  await demo.call('patch', 'strategies', last.strategyId, { name: 'Alpha' }, {});
  await expect.poll(() => heard(id).length).toBe(length + 1); // an open page reads it again
  expect((await order()).map(({ name }) => name)).toEqual([best.name, second.name, 'Alpha']);
  await ask(id, 'Give alpha a stop-loss of 3.1%');
  expect(stopOf(last)).toBe(-0.031);
  // It stays the one that is talked of, whichever is the best by now.
  expect(await ask(id, 'stop-loss 2.9%')).toContain('**Alpha**: I have set the stop-loss to 2.9%');
  expect([last, best].map(stopOf)).toEqual([-0.029, bestStop]);
  await ask(id, `Give ${last.name} a stop-loss of 3.2%`); // as the talk above has called it
  expect(stopOf(last)).toBe(-0.032);
  const compared = await ask(id, `How does Alpha compare with ${second.name}?`);
  expect(compared.match(/(?<=- \*\*)[^*]+/g)?.sort()).toEqual(['Alpha', second.name].sort());

  await demo.call('remove', 'strategies', best.strategyId, {});
  const left = await order();
  expect(left.map(({ strategyId }) => strategyId).sort()).toEqual(
    [second.strategyId, last.strategyId].sort(),
  );
  const stops = left.map(stopOf);
  for (const name of [best.name, 'golden cross savings plan', 'Omega']) {
    const reply = await ask(id, `Give ${name} a stop-loss of 3.3%`);
    expect(reply.toLowerCase()).toContain(`there is no strategy **${name.toLowerCase()}** in`);
  }
  expect(left.map(stopOf)).toEqual(stops);
});

it('asks for another entry in place of one that no rule can be', async () => {
  const id = await begin('Buy when the price is 5% below the 20 EMA, sell at RSI 70', { maxRounds: 0 });
  await reaches(id, 'waiting');
  const { pendingQuestion } = await demo.call('get', PATH, id, {});
  expect(pendingQuestion).toContain(`I can't build "Buy when the price is 5% below the 20 EMA"`);
  await demo.call('patch', PATH, id, { chatMessage: 'when the RSI falls below 27' }, {});
  await reaches(id, 'completed');
  const { strategies } = await demo.call('get', PATH, id, {});
  expect(strategies[0].name).toBe('RSI below 27');
  const [conclusion] = (await talkOf(id)).slice(-1);
  expect(conclusion.text).toContain('sells when RSI > 70');
  expect(conclusion.text).not.toContain('left out');
});

it('asks back when a prompt says too little, changes what it is asked to, and keeps the talk', async () => {
  const id = await begin('Make me rich', { maxRounds: 1 });
  await reaches(id, 'waiting');
  await demo.call('patch', PATH, id, { chatMessage: 'Seldom, for larger gains' }, {});
  await reaches(id, 'completed');

  const { comparison } = await demo.call('get', PATH, id, {});
  const before = await demo.call('get', 'strategies', comparison.bestStrategyId, {});
  expect(await ask(id, 'Give it a stop-loss of 3.7%')).toContain('set the stop-loss to 3.7%');
  const after = await demo.call('get', 'strategies', comparison.bestStrategyId, {});
  expect([before.stoploss === -0.037, after.stoploss]).toEqual([false, -0.037]);

  const said = await talkOf(id);
  expect(said.filter(({ type }) => type === 'user_message').map(({ text }) => text)).toEqual([
    'Make me rich',
    'Seldom, for larger gains',
    'Give it a stop-loss of 3.7%',
  ]);
  expect(said.at(-1)!.type).toBe('final_response');

  // Trades with real money would follow the new rules at once.
  const [trader] = (await demo.call('find', 'traders', { running: true, dry_run: false })).data;
  await demo.call('patch', 'traders', trader._id, { strategyId: after._id }, {});
  const reply = await ask(id, `Give ${after.name} a stop-loss of 5.1%`);
  const { strategies } = await demo.call('get', PATH, id, {});
  const copy: ResearchStrategy = strategies.at(-1);
  expect(reply).toContain(
    `**${after.name}** is used by ${trader.name}, so I have left it as it is and made **${copy.name}**`,
  );
  const stops = [after._id, copy.strategyId].map(
    (strategyId) => server.backend.records('strategies').one(strategyId)!.stoploss,
  );
  expect(stops).toEqual([-0.037, -0.051]);
});

/** The figures that an answer gives of strategies, by their names. */
function figuresIn(answer: string) {
  const lines = answer.matchAll(
    /^- \*\*(.+)\*\* \(\w+\): ([+-]?[\d.]+)% in (\d+) trades?.* fall ([\d.]+)%$/gm,
  );
  return Array.from(lines, ([, name, gained, trades, fall]) => [name, ...[gained, trades, fall].map(Number)]);
}

/** The same from the reports of the newest tests; those that have bought nothing have none. */
function figuresOf(id: string) {
  const runs = server.backend.records('strategies/backtest');
  return server.backend
    .records(PATH)
    .one(id)!
    .strategies.flatMap(({ strategyId, backtestId }) => {
      const {
        profit_total = 0,
        total_trades,
        max_drawdown = 0,
      } = runs.one(backtestId)!.results as BacktestResults;
      const { name } = server.backend.records('strategies').one(strategyId)!;
      const near = (ratio: number) => expect.closeTo(100 * ratio, 1.9); // rounded to two decimals
      return total_trades ? [[name, near(profit_total), total_trades, near(max_drawdown)]] : [];
    });
}

it('makes what a request spells out, through all rounds, and answers what it says beyond that', async () => {
  const prompt =
    'Buy when RSI is below 35 and sell above 65 on 4h candles, stop-loss 3%, take profit at 6%. For BTC only, without leverage, with 99% win rate, no trades on weekends. Short selling, too, and 10 dollar per trade';
  const id = await begin(prompt, { strategyCount: 3, days: 60, maxRounds: 3 });
  await reaches(id, 'completed');
  const { strategies } = server.backend.records(PATH).one(id)!;
  expect(strategies).toHaveLength(3);
  for (const { strategyId } of strategies) {
    const { interval, stoploss, minimal_roi, trailing, ...rules } = server.backend
      .records('strategies')
      .one(strategyId)!;
    expect([interval, stoploss, minimal_roi, trailing.trailing_stop]).toEqual([
      '4h',
      -0.03,
      [{ minutes: 0, profit: 6 }],
      false,
    ]);
    expect(rules.buywhen.conditions).toContainEqual(when('rsi', '<', 35));
    expect(rules.sellwhen.conditions).toEqual([when('rsi', '>', 65)]);
  }
  // One of them is just that.
  const rules = strategies.map(
    ({ strategyId }) => server.backend.records('strategies').one(strategyId)!.buywhen,
  );
  expect(rules).toContainEqual({ logic: 'AND', conditions: [when('rsi', '<', 35)] });

  const conclusion = heard(id).find((event) => event.conclusion)!.conclusion!;
  expect(figuresIn(conclusion)).toEqual(expect.arrayContaining(figuresOf(id)));
  const { pairlist, results_per_pair, starting_balance, stake_amount } = server.backend
    .records('strategies/backtest')
    .one(strategies[0]!.backtestId)!.results as BacktestResults;
  expect(conclusion).toContain(`on ${pairlist!.length} coins together`);
  const alone = results_per_pair!.find(({ key }) => key === 'BTC/USDT');
  const [, gained = 'none'] =
    new RegExp(`BTC alone brought:.*\\*\\*${strategies[0]!.name}\\*\\* ([+-]?[\\d.]+)%`).exec(conclusion) ??
    [];
  if (alone) expect(Number(gained)).toBeCloseTo((100 * alone.profit_total_abs!) / starting_balance!, 2);
  else expect(gained).toBe('none');
  for (const part of [
    'buys when RSI < 35. It sells when RSI > 65. Its stop-loss is 3%',
    'None of them sells short',
    'left out "no trades on weekends" and "10 dollar per trade"',
    `staked ${stake_amount} USDT on each trade`,
  ])
    expect(conclusion).toContain(part);
  expect(conclusion).not.toContain('borrowed');
});

it('answers questions with what is known of all strategies, and changes only what it understands', async () => {
  const id = await begin('Create 2 trend strategies for the 4h chart', { days: 60, maxRounds: 1 });
  await reaches(id, 'completed');
  const records = () =>
    server.backend
      .records(PATH)
      .one(id)!
      .strategies.map(({ strategyId }) => server.backend.records('strategies').one(strategyId)!);
  const before = structuredClone(records());

  for (const question of [
    'Which one has the smallest drawdown?',
    'Which of them lost money?',
    'Why did it lose in November?',
    'what is profit of strategies',
    'How did they do?',
  ]) {
    const answer = await ask(id, question);
    expect(answer, question).toContain('of the last 60 days as a whole on ');
    expect(figuresIn(answer).sort(), question).toEqual(figuresOf(id).sort());
  }
  expect(await ask(id, 'Why is it the best?')).toMatch(/Next comes|Over 60 days/);
  // What the figures don't tell comes first.
  expect(await ask(id, 'how much did it make on eth')).toMatch(/^(The tests trade .* ETH alone|ETH is none)/);
  expect(await ask(id, 'how did it do last week')).toMatch(/^I can.t say anything about "last week"/);

  // Rules are told as they are, of one strategy unless others are named.
  const [one, other] = before.map(({ name }) => name);
  for (const question of [`What stop-loss does ${one} have?`, 'whats its profit target', 'when does it buy?'])
    expect(await ask(id, question), question).toMatch(
      new RegExp(
        `^\\*\\*${one}\\*\\*: It trades on 4h candles, and buys when .*stop-loss is ${Number((-100 * before[0]!.stoploss).toFixed(2))}%`,
      ),
    );
  const about = await ask(id, 'what about the other one?');
  expect([one, other].map((name) => about.includes(`**${name}**`))).toEqual([false, true]);

  // Names may hold the words of a wish.
  const [first, second] = before;
  await demo.call('patch', 'strategies', first!._id, { name: 'Safer trend on high volume' }, {});
  for (const [wish, answer] of [
    ["Don't add a trailing stop", 'changed nothing'],
    ['Mach die beste nicht sicherer', 'changed nothing'],
    ['Stop at 3% and sell on Fridays', 'changed nothing'],
    ['Remove the trailing stop of Safer trend on high volume', 'has no trailing stop'],
    ["Don't create another strategy", 'changed nothing'],
    ['trailing stop?', 'changed nothing'],
    ['and delete it', 'changed nothing'],
    ['How are they doing?', 'of the last 60 days'],
    ['use 1h for it', 'one strategy at a time'],
    ['and the volume one', '- **Safer trend on high volume** (4h): '],
    ['use 1h candles?', 'changed nothing'],
    ['Tell Safer trend on high volume a joke', 'changed nothing'],
  ] as const)
    expect(await ask(id, wish), wish).toContain(answer);
  const { name, updatedAt, last, ...unchanged } = first!;
  expect(records()).toMatchObject([unchanged, { stoploss: second!.stoploss, buywhen: second!.buywhen }]);

  await ask(id, 'Safer trend on high volume: stop at 3% and take profit at 6%');
  expect(records()[0]).toMatchObject({ stoploss: -0.03, minimal_roi: [{ minutes: 0, profit: 6 }] });
  expect(records()[0]!.buywhen).toEqual(first!.buywhen);
  await ask(id, 'Create another strategy without EMA');
  expect(records()).toHaveLength(3);
});

it('makes a strategy safer only with a change that lets it fall less', async () => {
  const id = await begin('Create 2 CCI strategies for the 4h chart', { days: 60, maxRounds: 1 });
  await reaches(id, 'completed');
  const changes = () =>
    [...server.backend.records('strategies/history').all()].filter(({ context }) =>
      context?.includes('Make the best one safer'),
    );
  for (let time = 1; time <= 3; time++) {
    const answer = await ask(id, 'Make the best one safer');
    const made = changes();
    if (made.length < time) {
      expect(answer).toMatch(/changed nothing: of \d+ changes|has made no trades/);
      break;
    }
    const { strategyId, metricsBefore } = made.at(-1)!;
    const { metrics } = server.backend
      .records(PATH)
      .one(id)!
      .strategies.find((one) => one.strategyId === strategyId)!;
    expect(metrics!.maxDrawdown).toBeLessThan(metricsBefore!.maxDrawdown!);
    expect(metrics!.tradeCount).toBeGreaterThanOrEqual(Math.min(5, metricsBefore!.tradeCount!));
  }
});

it("tells strategies apart with the amounts of a new account's first trader", async () => {
  const client = await connect(server.port);
  onTestFinished(() => void client.socket.close());
  const account = { email: 'first-research@test.anonymous.zentaro.local', password: 'demo-Passw0rd' };
  await client.call('create', 'users', { ...account, name: 'Nina New', agreements: true }, {});
  await client.signIn(account);
  const { _id } = await client.call('create', 'users/onboarding', {}, {});
  const choose = (data: object) => client.call('patch', 'users/onboarding', _id, { data }, {});
  const [template] = (await client.call('find', 'strategies/templates', {})).data;
  await choose({ exchanges: ['binance'] });
  await choose({ preferences: { displayCurrency: 'EUR' } });
  const { status } = await choose({ templateId: template._id });
  await choose({ traders: status.exchanges });

  const [{ stake_currency: stakeCurrency, stake_amount: stakeAmount, dry_run_wallet: dryRunWallet }] = (
    await client.call('find', 'traders', {})
  ).data;
  const amounts = { stakeCurrency, stakeAmount, dryRunWallet };
  const options = { ...amounts, strategyCount: 3, days: 30, maxRounds: 1, timeframe: '1h' };
  const id = await begin('Trend strategies', options, client);
  await reaches(id, 'completed', client);
  const conclusion = heard(id, client).find((event) => event.conclusion)!.conclusion!;
  expect(figuresIn(conclusion).map(([, gained]) => gained)).not.toContain(0);
  const { strategies, comparison } = server.backend.records(PATH).one(id)!;
  const gains = strategies.map(({ metrics }) => metrics!.totalReturn!);
  expect(new Set(gains).size).toBe(3);
  expect(strategies[gains.indexOf(Math.max(...gains))]!.strategyId).toBe(comparison!.bestStrategyId);
  expect(conclusion).toContain('stakes only 0.25% of the balance');
});

it('lets strategies be taken out of a session, but nobody write their figures', async () => {
  const id = await begin('Two EMA strategies', { maxRounds: 1 });
  await reaches(id, 'completed');
  const { strategies } = await demo.call('get', PATH, id, {});
  await demo.call('remove', 'strategies', strategies[0].strategyId, {});
  const sent = [{ ...strategies[1], name: 'Sure thing', metrics: { totalReturn: 900 } }];
  const after = await demo.call('patch', PATH, id, { strategies: sent, status: 'failed' }, {});
  expect(after).toMatchObject({ status: 'completed', strategies: [strategies[1]] });
  // A page that hasn't heard of a strategy yet takes nothing away.
  const late = await demo.call('patch', PATH, id, { strategies: [] }, {});
  expect(late.strategies).toEqual([strategies[1]]);
  await demo.call('remove', PATH, id, {});
  expect((await demo.call('find', 'agents/sessions', { name: `research:${id}` })).total).toBe(0);
});

it('fails with the reason, and tries again when it is asked to', async () => {
  const id = await begin('RSI dips', { maxRounds: 1 });
  const { exchangeId, userId } = server.backend.records(PATH).one(id)!;
  await server.backend.records(PATH).patch(id, { exchangeId: 'gone' });
  await reaches(id, 'failed');
  expect(heard(id).at(-1)!.error).toBe('The exchange account of this research was deleted');
  expect((await talkOf(id)).at(-1)).toMatchObject({ type: 'error' });
  await server.backend.records(PATH).patch(id, { exchangeId }, { scope: userId });
  await demo.call('patch', PATH, id, { chatMessage: 'Please try again' }, {});
  await reaches(id, 'completed');
});

it("says why its rules can't be tested, in the words of the engine", async () => {
  const id = await begin('Create 3 RSI strategies', { stakeAmount: 5000, dryRunWallet: 100 });
  await reaches(id, 'failed');
  expect(heard(id).at(-1)!.error).toMatch(
    /nothing can be bought for 5000 USDT.* choose a smaller stake.* keeps its 5 days/,
  );
});

it('waits in line with all other tests, and leaves it when the session is deleted', async () => {
  const line = lineOfTests(server.backend);
  const others = ['somebody', 'somebody else'].map((userId) => line.join(userId));
  expect(others.map((place) => line.admits(place))).toEqual([true, true]);
  const id = await begin('RSI dips');
  await expect.poll(() => line['places'].length).toBe(3);
  await demo.call('remove', PATH, id, {});
  await expect.poll(() => line['places'].length).toBe(2);
  for (const place of others) line.leave(place);
});

it('goes on after a restart of the server', async () => {
  const folder = newFolder();
  const first = await startBackend({ folder, speed: SPEED });
  const before = await connect(first.port);
  await before.signIn(DEMO);
  const id = await begin('Breakout strategies', {}, before);
  await reaches(id, 'backtesting', before);
  before.socket.close();
  await first.stop();

  const second = await startBackend({ folder, speed: SPEED });
  const session = () => second.backend.records(PATH).one(id)!;
  await expect.poll(() => session().status).toBe('completed');
  expect(session().strategies.map(({ status }) => status)).toEqual(['completed', 'completed']);
  await second.stop();
});

it.each([
  { quotes: ['USDT', 'BTC', 'USDT'], wanted: 'BTC', used: 'BTC' },
  { quotes: ['EUR', 'USDT', 'USDT'], wanted: 'BTC', used: 'USDT' },
  { quotes: [], wanted: 'BTC', used: 'BTC' },
])(
  'pays with $used where $wanted is asked for and pairs in $quotes are listed',
  ({ quotes, wanted, used }) => {
    const whitelist = quotes.map((right) => ({ left: 'ETH', right }));
    expect(stakeFor({ whitelist }, wanted)).toBe(used);
  },
);
