import { expect, it } from 'vitest';
import { DEMO, newFolder, startBackend, useBackend } from '../testing.ts';
import { changesBetween, sentenceOn } from './changes.ts';
import { blankValues } from '../../src/records/strategy.ts';

const { server, visitor, demo, admin } = useBackend();

/** The client writes strategies this way; a refusal comes as the record with its status. */
async function rest(method: string, path: string, body?: object): Promise<any> {
  const answer = await fetch(`${server.url}/${path}`, {
    method,
    headers: { authorization: `Bearer ${demo.token}`, 'content-type': 'application/json' },
    ...(body && { body: JSON.stringify(body) }),
  });
  const record = await answer.json();
  if (!answer.ok) expect(record.code).toBe(answer.status);
  return record;
}
const find = (path: string, query: object, client = demo) => client.call('find', path, query);
const historyOf = (strategyId: string) =>
  find('strategies/history', { strategyId, $sort: { createdAt: -1 }, $limit: 50 });

/** What the form of the client sends: every field, those of protections and steps that are missing as null. */
function formOf(strategy: any): any {
  const { configured, connected, traders, last, createdAt, updatedAt, userId, ...form } = strategy;
  const protection = {
    required_profit: null,
    trade_limit: null,
    only_per_pair: null,
    max_allowed_drawdown: null,
  };
  return { ...form, protections: form.protections.map((one: object) => ({ ...protection, ...one })) };
}

/** A new strategy, made from the template of that name. */
async function start(templateName: string): Promise<any> {
  const { _id } = await rest('POST', 'strategies/', { name: 'New Strategy' });
  const [template] = (await find('strategies/templates', { name: templateName })).data;
  return rest('PATCH', `strategies/${_id}`, { templateId: template._id });
}

it('makes a strategy that is listed once it has taken over a template, and keeps what is edited then', async () => {
  const bare = await rest('POST', 'strategies/', { name: 'New Strategy' });
  expect(bare).toMatchObject({
    templateId: '',
    configured: false,
    indicators: [],
    connected: false,
    traders: [],
  });
  const listed = async () =>
    (await find('strategies', { configured: true })).data.some(({ _id }: any) => _id === bare._id);
  expect(await listed()).toBe(false);

  const [template] = (await find('strategies/templates', { name: 'Donchian breakout' })).data;
  const filled = await rest('PATCH', `strategies/${bare._id}`, { templateId: template._id });
  expect(filled).toMatchObject({ name: 'New Strategy', interval: '1d', stoploss: -0.18, configured: true });
  expect(filled.buywhen.conditions).toHaveLength(1);
  expect(filled.indicators.find(({ alias }: any) => alias === 'dc_lowerband').optInputs[0].defaultValue).toBe(
    10,
  );
  expect(await listed()).toBe(true);

  const name = `<img src=x onerror="alert('1')"> & Söhne`;
  const saved = await rest('PATCH', `strategies/${bare._id}`, { ...formOf(filled), name, stoploss: -0.05 });
  expect(saved).toMatchObject({ name, stoploss: -0.05, minimal_roi: filled.minimal_roi });
  expect(await demo.call('get', 'strategies', bare._id, {})).toMatchObject({ name, stoploss: -0.05 });
  expect(demo.events.map(([event]) => event)).toContain('strategies patched');
});

it('tells in the history what a save has changed, and nothing when it has changed nothing', async () => {
  const strategy = await start('RSI dip buyer');
  await rest('PATCH', `strategies/${strategy._id}`, formOf(strategy));
  expect((await historyOf(strategy._id)).total).toBe(1); // the choice of the template

  const rsi = strategy.buywhen.conditions[0];
  const buywhen = { logic: 'OR', conditions: [{ ...rsi, condition: '<' }] };
  await rest('PATCH', `strategies/${strategy._id}`, { ...formOf(strategy), buywhen });
  const [newest] = (await historyOf(strategy._id)).data;
  expect(newest).toMatchObject({
    source: 'user',
    context: 'Buy rules: RSI < 36 (before: RSI < 36 and Close > EMA (trend))',
    changes: [{ field: 'buywhen', label: 'Buy rules', to: 'RSI < 36' }],
  });

  // New figures are the server's business.
  await server.backend.records('strategies').patch(strategy._id, { last: {} });
  expect((await historyOf(strategy._id)).total).toBe(2);

  const removed = await rest('DELETE', `strategies/${strategy._id}`);
  expect(removed._id).toBe(strategy._id);
  expect((await historyOf(strategy._id)).total).toBe(0);
});

it('keeps a short history of long lists, which nobody can make longer than any person would', async () => {
  const { _id: strategyId, userId } = await rest('POST', 'strategies/', { name: 'Careful' });
  const protections = (count: number) =>
    Array.from({ length: count }, (_, lookback_period_candles) => {
      return { enabled: true, type: 'maxDrawdown', stop_duration_candles: 5, lookback_period_candles };
    });
  const save = (count: number) =>
    rest('PATCH', `strategies/${strategyId}`, { protections: protections(count) });
  expect(await save(101)).toMatchObject({ code: 400, message: expect.stringMatching('100 lines at most') });
  await save(100);
  const [{ changes, context }] = (await historyOf(strategyId)).data;
  expect(changes).toEqual([{ field: 'protections', label: 'Protections' }]);
  expect(context).toMatch(/^Protections: now with Max Drawdown on, Max Drawdown: duration 5, /);

  // From times in which there was no such limit.
  await server.backend.records('strategies').patch(strategyId, { protections: protections(200) as never });
  expect((await save(199)).protections).toHaveLength(199);

  for (let round = 0; round < 110; round++)
    await server.backend.records('strategies/history').create({ userId, strategyId, round });
  expect((await historyOf(strategyId)).total).toBe(100);
});

it('tells changes in the units of the settings, and where long rules differ', () => {
  const rules = (last: number) => ({
    logic: 'AND' as const,
    conditions: Array.from({ length: 40 }, (_, index) => ({
      indicator: 'close',
      condition: '>' as const,
      compare_to: { type: 'number' as const, value: index === 39 ? last : index },
    })),
  });
  const before = { ...blankValues(), name: 'Dips', stoploss: -0.1, buywhen: rules(100) };
  const trailing = {
    trailing_stop: true,
    trailing_stop_positive: 0.01,
    trailing_stop_positive_offset: 0.011,
    trailing_only_offset_is_reached: true,
  };
  const after = { ...before, stoploss: -0.05, exit_profit_offset: 2, trailing, buywhen: rules(200) };
  const [stop, offset, trailed, buy] = sentenceOn(changesBetween(before, after)).split('\n');
  expect([stop, offset, trailed]).toEqual([
    'Stop-loss: -5% (before: -10%)',
    'Sell profit offset: 2% (before: none)',
    'Trailing stop: on, positive 1%, offset 1.1%, only offset is reached (before: off)',
  ]);
  expect(buy).toMatch(/^Buy rules: ….* Close > 200 \(before: ….* Close > 100\)$/);
  const sellwhen = { logic: 'AND' as const, conditions: [before.sellwhen] };
  expect(sentenceOn(changesBetween(before, { ...before, sellwhen }))).toBe('Sell rules: changed');
});

it.each([
  ['a stop-loss in percent', { stoploss: -10 }, /ratio between -1 and 0/],
  ['a stop-loss that was no number', { stoploss: null }, /ratio between -1 and 0/],
  ['no name', { name: '  ' }, /needs a name/],
  ['half a line of the minimal ROI', { minimal_roi: [{ minutes: 5, profit: '' }] }, /minimal ROI needs a profit/],
  ['two lines of the minimal ROI for one minute', { minimal_roi: [{ minutes: 30, profit: 5 }, { minutes: '30', profit: 2 }] }, /two lines for 30 minutes/],
  ['a rule without a value', { buywhen: rule({ type: 'number', value: '' }) }, /buy rules is not complete/],
  ['a rule that compares with the number 30 as an indicator', { sellwhen: rule({ type: 'indicator', value: 30 }) }, /not complete/],
  ['rules on an indicator that was removed', { indicators: [] }, /"RSI", which is not among/],
  ['a parameter that makes no sense', { indicators: 'length -3' }, /"-3" can't be its Time Period/],
  ['an unknown interval', { interval: '7m' }, /choose an interval/],
])('refuses %s with a reason, and keeps the strategy', async (_, edits: Record<string, any>, reason) => {
  const strategy = await start('RSI dip buyer');
  if (edits['indicators'] === 'length -3') {
    const [first, ...others] = structuredClone(strategy.indicators);
    first.optInputs[0].defaultValue = '-3';
    edits = { indicators: [first, ...others] };
  }
  const refusal = await rest('PATCH', `strategies/${strategy._id}`, { ...formOf(strategy), ...edits });
  expect(refusal).toMatchObject({ code: 400, message: expect.stringMatching(reason) });
  const { updatedAt } = await demo.call('get', 'strategies', strategy._id, {});
  expect(updatedAt).toBe(strategy.updatedAt);
}); // prettier-ignore

function rule(compare_to: object) {
  return { logic: 'AND', conditions: [{ indicator: 'close', condition: '>', compare_to }] };
}

it('names all reasons when there are several, and keeps the filled lines of the minimal ROI by their time', async () => {
  const strategy = await start('Golden cross');
  const path = `strategies/${strategy._id}`;
  const refusal = await rest('PATCH', path, { ...formOf(strategy), stoploss: 5, max_open_trades: null });
  expect(Object.keys(refusal.errors)).toEqual(['stoploss', 'max_open_trades']);
  const minimal_roi = [
    { minutes: '60', profit: '2.5' },
    { minutes: '', profit: '' },
    { minutes: 0, profit: 5 },
  ];
  expect((await rest('PATCH', path, { ...formOf(strategy), minimal_roi })).minimal_roi).toEqual([
    { minutes: 0, profit: 5 },
    { minutes: 60, profit: 2.5 },
  ]);
}); // prettier-ignore

it('keeps strategies from others, whatever is sent', async () => {
  const [foreign] = (await find('strategies', {}, admin)).data;
  await expect(demo.call('get', 'strategies', foreign._id, {})).rejects.toMatchObject({ code: 404 });
  expect(await rest('PATCH', `strategies/${foreign._id}`, { name: 'Mine' })).toMatchObject({ code: 404 });
  expect(await rest('DELETE', `strategies/${foreign._id}`)).toMatchObject({ code: 404 });
  expect(await rest('POST', `strategies/${foreign._id}/deploy`, { traderId: 'x' })).toMatchObject({
    code: 404,
  });
  await expect(demo.call('patch', 'strategies', null, { name: 'All' }, {})).rejects.toMatchObject({
    code: 400,
  });
  await expect(demo.call('remove', 'strategies', null, {})).rejects.toMatchObject({ code: 400 });

  const own = await start('CCI momentum');
  const sent = {
    userId: foreign.userId,
    configured: false,
    last: { backtest: { totalProfit: 999 } },
    code: 'x',
  };
  const saved = await rest('PATCH', `strategies/${own._id}`, sent);
  expect(saved).toMatchObject({ userId: own.userId, configured: true, last: {}, code: '' });
});

it('offers templates for all profiles, hidden ones to the consoles only, and lets staff alone edit them', async () => {
  const chooser = { $sort: { _id: 1 } };
  const { data } = await find('strategies/templates', chooser);
  const intervals = new Set(data.map(({ values }: any) => values.interval));
  expect([...intervals]).toEqual(expect.arrayContaining(['5m', '2h', '1d']));
  expect(data.every((template: any) => template.public)).toBe(true);
  const console = { $sort: { updatedAt: -1 }, $limit: 200 };
  expect((await find('strategies/templates', console)).total).toBe(data.length);
  const names = await find('strategies/templates', { $select: ['name'] });
  expect(Object.keys(names.data[0])).toEqual(['_id', 'name']);
  const hidden = (await find('strategies/templates', console, admin)).data.find((one: any) => !one.public);

  const own = await start('CCI momentum');
  await expect(demo.call('get', 'strategies/templates', hidden._id, {})).rejects.toMatchObject({ code: 404 });
  const refusal = await rest('PATCH', `strategies/${own._id}`, { templateId: hidden._id });
  expect(refusal.message).toMatch('not offered any more');
  await expect(
    demo.call('patch', 'strategies/templates', hidden._id, { public: true }, {}),
  ).rejects.toMatchObject({ code: 403 });
  const edited = await admin.call(
    'patch',
    'strategies/templates',
    hidden._id,
    { public: true, values: 1 },
    {},
  );
  expect(edited).toMatchObject({ public: true, values: { interval: '6h' } });
  await expect(
    admin.call('patch', 'strategies/templates', hidden._id, { name: ' ' }, {}),
  ).rejects.toMatchObject({ message: 'A template needs a name' });
});

it('fills the demo accounts: strategies whose rules can be worked out, figures, and their history', async () => {
  const { data } = await find('strategies', { configured: true, $sort: { updatedAt: -1 } });
  expect((await find('strategies', { configured: true }, admin)).total).toBe(45);
  const tokens = new Set(data.map(({ _id }: any) => _id.slice(0, 8)));
  expect(tokens.size).toBe(data.length);
  for (const strategy of data) {
    const answer = await rest('PATCH', `strategies/${strategy._id}`, formOf(strategy));
    expect(answer).toMatchObject({ name: strategy.name, indicators: strategy.indicators });
  }
  const dip = data.find(({ name }: any) => name === 'RSI dip buyer');
  const { data: revisions } = await historyOf(dip._id);
  expect(revisions.length).toBeGreaterThan(2);
  expect(revisions[0]).toMatchObject({
    metricsBefore: { tradeCount: expect.any(Number) },
    hypothesis: expect.any(String),
  });
});

it('calls indicators by their present names, also in strategies that were saved before these changed', async () => {
  const folder = newFolder();
  const first = await startBackend({ folder });
  const kept = first.backend.records('strategies');
  const { _id, indicators } = [...kept.all()].find((strategy) => strategy.indicators.length)!;
  await kept.patch(_id, { indicators: indicators.map((one) => ({ ...one, name: 'Former name' })) });
  await first.stop();

  const second = await startBackend({ folder });
  expect(second.backend.records('strategies').one(_id)!.indicators).toEqual(indicators);
  await second.stop();
});

it('answers the indicators as one bare list, to visitors too', async () => {
  const indicators = await find('strategies/indicators', {}, visitor);
  expect(indicators.length).toBeGreaterThan(100);
});

it('answers a question about a strategy piece by piece, unless it is endless', async () => {
  const [{ _id: strategyId }] = (await find('strategies', {})).data;
  const ask = (prompt: string) =>
    demo.call('create', 'strategies/ai', { strategyId, prompt, scope: 'indicators' }, {});
  await expect(ask('Why? '.repeat(2000))).rejects.toMatchObject({ code: 400 });
  await ask('Which?');
  const pieces = () => demo.events.filter(([event]) => event === 'strategies/ai/stream created');
  await expect
    .poll(() =>
      pieces()
        .map(([, { stream }]) => stream)
        .join(''),
    )
    .toMatch(/the rules\.$/);
  expect((await find('strategies/ai', { strategyId })).total).toBe(1);
  expect((await find('strategies/generate', { strategyId, $limit: 1 })).data).toEqual([]);
});

it('answers with all strategies whoever names no number: their names are looked up in that list', async () => {
  const { _id: userId } = server.backend.records('users').where({ email: DEMO.email })[0]!;
  for (let n = 0; n < 101; n++)
    await server.backend.records('strategies').create({ userId, name: `No. ${n}` });
  const { total, data } = await find('strategies', {});
  expect(total).toBeGreaterThan(101);
  expect(data).toHaveLength(total);
});
