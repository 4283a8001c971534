/*
 * Tests agents from a user's message or an event up to the stored answer, notification or stopped
 * trader. Most tests act as a client through demo or admin and reach into server.backend for what
 * a client can't do or see. Agents go on working after the call that woke them has returned, so
 * results are polled for, in the events a client has received or in the records. A few tests call
 * takeTurn, sourcesOf or holds directly, without any session.
 */
import { expect, it } from 'vitest';
import { blankValues, type RuleGroup } from '../../src/records/strategy.ts';
import { MINUTE } from '../../src/records/time.ts';
import { invest, newFolder, startBackend, useBackend, type Client } from '../testing.ts';
import { sourcesOf, takeTurn } from './answers.ts';
import { EVENT_TYPES, watchEvents, type EventData } from './events.ts';
import { holds } from './triggers.ts';

const { server, demo, admin } = useBackend();

const MESSAGES = 'agents/sessions/conversations';

it('answers a message with a turn of announced records, and only in a session of the caller', async () => {
  const [agent] = (await demo.call('find', 'agents', {})).data;
  const session = await demo.call('create', 'agents/sessions', { agentId: agent._id }, {});
  const misnamed = demo.call('create', 'agents/sessions', { agentId: agent._id, name: 7 }, {});
  await expect(misnamed).rejects.toMatchObject({ code: 400 });
  // Sends a valid message unless change replaces a field, so each refusal below has a single
  // cause.
  const say = (client: Client, change = {}) => {
    const message = { text: 'How are my <traders>?', agentId: agent._id, sessionId: session.sessionId };
    return client.call('create', MESSAGES, { ...message, ...change }, {});
  };
  // Somebody else's session is reported as not found, even to an admin. An agent that isn't the
  // session's own, or a blank text, is a bad request instead.
  await expect(say(admin)).rejects.toMatchObject({ code: 404 });
  await expect(say(demo, { agentId: 'another' })).rejects.toMatchObject({ code: 400 });
  await expect(say(demo, { text: ' ' })).rejects.toMatchObject({ code: 400 });
  // The call returns the user's own message; the answer follows in events.
  expect(await say(demo)).toMatchObject({ role: 'user', type: 'user_message' });

  const told = () =>
    demo.events.filter(([name]) => name === `${MESSAGES} created`).map(([, { type }]) => type);
  // Waits for the last record of the turn first, as the full list compared at once could still be
  // incomplete.
  await expect.poll(() => told().at(-1)).toBe('final_response');
  // The two tool steps belong to a question about traders: a plain "Hello" in the next test is
  // answered without them.
  expect(told()).toEqual([
    'user_message',
    'thinking',
    'debug_request',
    'debug_response',
    'tool_usage',
    'tool_response',
    'final_response',
  ]);
  const stored = () => demo.call('find', MESSAGES, { sessionId: session.sessionId });
  const request = (await stored()).data.find(({ type }: any) => type === 'debug_request');
  // The angle brackets of the question must arrive escaped in what the debug request shows.
  expect(request.text).toContain('&#60;traders&#62;');

  await demo.call('remove', 'agents/sessions', session._id, {});
  // The messages go with their session; stored asks again each time, so this is the state after
  // the removal.
  expect((await stored()).total).toBe(0);
});

it('answers what a talk is asked in quick succession one after the other, and other talks meanwhile', async () => {
  const [agent] = (await demo.call('find', 'agents', {})).data;
  const begin = async () =>
    (await demo.call('create', 'agents/sessions', { agentId: agent._id }, {})).sessionId;
  const [busy, other] = [await begin(), await begin()];
  const ask = (sessionId: string) =>
    demo.call('create', MESSAGES, { text: 'Hello', agentId: agent._id, sessionId }, {});
  // Three questions at once, two of them in the same session.
  await Promise.all([busy, busy, other].map(ask));

  // Leaves out the user's messages, which may be announced while an earlier turn still runs, and
  // the sessions of other tests.
  const said = () =>
    demo.events.flatMap(([name, { sessionId, role, type }]) =>
      name === `${MESSAGES} created` && role !== 'user' && [busy, other].includes(sessionId)
        ? [{ sessionId, type }]
        : [],
    );
  const turn = ['thinking', 'debug_request', 'debug_response', 'final_response'];
  // Three answers of four records each make twelve.
  await expect.poll(() => said().length).toBe(3 * turn.length);
  const inBusy = said().filter(({ sessionId }) => sessionId === busy);
  // Two whole turns in a row: the second begins thinking only after the first has given its final
  // response.
  expect(inBusy.map(({ type }) => type)).toEqual([...turn, ...turn]);
  // Were there one queue for all sessions, the other talk, asked last, would also end last. Here
  // it is done before the second turn of the busy one.
  expect(said().at(-1)!.sessionId).toBe(busy);
});

it('tells what each trader has, in its own currency', () => {
  const { userId, name, wallet, stake_currency } = server.backend
    .records('traders')
    .where({ name: 'Binance dip buyer' })[0]!;
  // Reads the records of the trader's owner directly, so the expected total comes from the same
  // wallet as the answer.
  const sources = sourcesOf(server.backend, userId);
  const answer = takeTurn({ name: 'Manager' }, 'What are my balances?', sources).at(-1)!.text;
  const total = wallet!.total.toLocaleString('en-US', { maximumFractionDigits: 2 });
  // The line break at the end pins the whole entry, so that nothing can follow the currency
  // unnoticed.
  expect(answer).toContain(`• ${name}: ${total} ${stake_currency}\n`);
});

it('keeps its answers short, however long the lists are that it reads', () => {
  // The names alone come to more than 190,000 characters, so an answer that listed them all would
  // break the limit below, even before any escaping.
  const strategies = Array.from({ length: 1000 }, (_, index) => ({
    ...blankValues(),
    _id: String(index),
    name: `${'&'.repeat(190)} ${index}`,
  }));
  const wallet = { value: 1, total: 1, symbol: 'USD', stake: 'USDT', currencies: [] };
  const traders = strategies.map(({ name }) => ({ _id: name, userId: '', name, running: true, wallet }));
  // The questions draw on both long lists, the strategies and the traders.
  for (const question of ['strategies', 'balances', 'results']) {
    const turn = takeTurn({ name: 'Manager' }, question, { time: Date.now(), traders, strategies });
    // 20 of the 1000 are named and the rest are counted. The whole turn is measured, not just its
    // last text, since the steps in between are stored and sent too.
    expect(JSON.stringify(turn)).toContain('and 980 more');
    expect(JSON.stringify(turn).length).toBeLessThan(100_000);
  }
});

it('takes the chats and triggers of a removed agent along, but none that another agent has', async () => {
  const [type] = (await demo.call('find', 'events/types', {})).data;
  const add = (path: string, data: object) => demo.call('create', path, data, {});
  const trigger = { name: 'Night', prompt: 'Look', eventTypeId: type._id };
  // Two equal triggers, so only their use by agents can decide which one stays.
  const [own, shared] = [await add('events/triggers', trigger), await add('events/triggers', trigger)];
  const removed = await add('agents', { name: 'Owl', triggers: [own._id, shared._id] });
  const kept = await add('agents', { name: 'Lark', triggers: [shared._id] });
  // Fields that weren't sent are filled in with defaults.
  expect(kept).toMatchObject({ role: 'assistant', collaboration: { enabled: false, agents: [] } });
  const chat = await add('agents/sessions', { agentId: removed._id });
  // Names no agent: the session is enough to tell whose message it is.
  await add(MESSAGES, { text: 'Hello', sessionId: chat.sessionId });
  const other = await add('agents/sessions', { agentId: kept._id });

  await demo.call('remove', 'agents', removed._id, {});
  const left = async (path: string, query: object) =>
    (await demo.call('find', path, query)).data.map(({ _id }: any) => _id);
  // The shared trigger stays because the other agent still has it, while the one that only the
  // removed agent had is gone.
  expect(await left('events/triggers', { name: 'Night' })).toEqual([shared._id]);
  expect(await left('agents/sessions', { agentId: { $in: [removed._id, kept._id] } })).toEqual([other._id]);
  expect(await left(MESSAGES, { sessionId: chat.sessionId })).toEqual([]);
});

it('has an autonomous agent act on the events that its trigger waits for, and on no others', async () => {
  const add = (path: string, data: object) => demo.call('create', path, data, {});
  const types = (await demo.call('find', 'events/types', {})).data;
  const eventTypeId = types.find((one: any) => one.service === 'strategies' && one.event === 'created')._id;
  // Lets only strategies through whose name contains "Grid", so of the two made below just the
  // second one counts.
  const condition = { id: '1', type: 'string', field: 'name', operator: 'contains', value: 'Grid' };
  const trigger = await add('events/triggers', {
    name: 'New grid',
    prompt: 'How is the market?',
    eventTypeId,
    conditions: [condition],
  });
  // Both have the same trigger, but only the first may act by itself.
  const [owl, sleeper] = [
    await add('agents', { name: 'Owl', autonomously: true, triggers: [trigger._id] }),
    await add('agents', { name: 'Sleeper', triggers: [trigger._id] }),
  ];
  // The brackets in the second name show where text is escaped: in the notification, but not in
  // the chat.
  for (const name of ['Momentum', 'Grid <1>']) await add('strategies', { name });

  // A notification is recognised by its link to the agent; other announced records may have no
  // link at all.
  const heard = () => demo.events.filter(([, record]) => record?.link?.startsWith(`/agents/${owl._id}`));
  await expect.poll(() => heard().length).toBe(1);
  expect(heard()[0][1]).toMatchObject({
    title: 'Owl: New grid',
    description:
      'Your strategy Grid &#60;1&#62; was made. Your agent has looked into it, and has changed nothing.',
  });
  // Asks for the chats of both agents, so the single result also proves that the sleeper has begun
  // none.
  const chats = (await demo.call('find', 'agents/sessions', { agentId: { $in: [owl._id, sleeper._id] } }))
    .data;
  expect(chats).toEqual([expect.objectContaining({ agentId: owl._id, status: 'ACTIVE' })]);
  const { data: said } = await demo.call('find', MESSAGES, { sessionId: chats[0].sessionId });
  // The part after # is the session, so the link opens the very chat that the event has caused.
  expect(heard()[0][1].link).toBe(`/agents/${owl._id}#${chats[0].sessionId}`);
  // A chat that an event starts opens with the trigger's prompt, an empty line and a sentence on
  // what has happened.
  expect(said.at(0).text).toBe('How is the market?\n\nYour strategy Grid <1> was made.');
  // The event is only the occasion: it names strategies, and the prompt doesn't.
  expect(said.at(-1)).toMatchObject({
    type: 'final_response',
    text: expect.stringContaining('the latest prices'),
  });

  // The condition names no field and has an object as its value, so it can't be tested and the
  // trigger is refused.
  const broken = { name: 'x', prompt: 'x', eventTypeId, conditions: [{ operator: 'equals', value: {} }] };
  await expect(add('events/triggers', broken)).rejects.toMatchObject({ code: 400 });
});

// Each row has the prompt, whether the agent is given the action, and whether the trader ends up
// stopped. It takes both the action and a plain order about this trader: a condition ("if it goes
// on losing"), a negation or another trader leaves it running.
it.each([
  ['Stop this trader at once.', true, true],
  ['please stop "Momentum on large coins" now', true, true],
  ['Stop this trader at once.', false, false],
  ['Stop this trader if it goes on losing', true, false],
  ["Don't stop this trader", true, false],
  ['Stop my other trader', true, false],
])('is woken by a trade with the prompt "%s", and may stop traders: %s', async (prompt, mayStop, stops) => {
  const { backend } = server;
  const add = (path: string, data: object) => demo.call('create', path, data, {});
  const [trader] = backend.records('traders').where({ name: 'Momentum on large coins' });
  const { _id: traderId, userId } = trader!;
  // An earlier row may have stopped the trader, and then a later one couldn't tell whether its
  // agent did so.
  if (!trader!.running) await backend.records('traders').patch(traderId, { running: true });
  const [type] = backend.records('events/types').where({ service: 'trades', event: 'opened' });
  const [action] = backend.records('extensions').where({ name: 'Stop Trader' });
  const trigger = await add('events/triggers', { name: 'Guard', prompt, eventTypeId: type!._id });
  const agent = await add('agents', {
    name: 'Guard',
    autonomously: true,
    triggers: [trigger._id],
    actions: mayStop ? [action!._id] : [],
  });
  // Announces a trade by hand, so the test needn't wait until the trader makes one.
  backend.app.emit('traded', await invest(backend, traderId, 'ETH/USDT'));

  const told = () =>
    backend
      .records('messages')
      .where({}, userId)
      .find(({ link }) => link?.startsWith(`/agents/${agent._id}`));
  // The message reports the outcome, so the trader is looked at only once it is there.
  await expect.poll(told).toBeTruthy();
  expect(backend.records('traders').one(traderId)!.running).toBe(!stops);
  // The sentence about open trades is optional, and its number is left open, since both depend on
  // what the trader holds at that moment.
  const outcome = stops
    ? /has stopped Momentum on large coins\.( Nobody looks after its \d+ open trades? now\.)?$/
    : /has changed nothing/;
  expect(told()!.description).toMatch(outcome);
  const [answer] = backend.records(MESSAGES).where({ agentId: agent._id, type: 'final_response' }, userId);
  // When nothing was done, the chat says "have" where the notification says "has"; a stop is
  // worded alike in both.
  expect(answer!.text).toMatch(stops ? outcome : /have changed nothing/);
  // Otherwise this agent would wake again at the trade of the next row.
  await demo.call('remove', 'agents', agent._id, {});
});

it('stops agents that are deleted or switched off while an event waits for them', async () => {
  const add = (path: string, data: object) => demo.call('create', path, data, {});
  const types = (await demo.call('find', 'events/types', {})).data;
  const { _id: eventTypeId } = types.find(
    (one: any) => `${one.service}.${one.event}` === 'strategies.created',
  );
  const trigger = await add('events/triggers', { name: 'New', prompt: 'Look', eventTypeId });
  // All three agents wait for the same event, so one new strategy concerns them all.
  const waking = { autonomously: true, triggers: [trigger._id] };
  const [first, second] = [
    await add('agents', { name: 'First', ...waking }),
    await add('agents', { name: 'Second', ...waking }),
  ];
  // The third agent works with the first, which shows below that a deleted agent also leaves the
  // lists of its partners.
  const partner = { _id: first._id, name: 'First', instructions: '', memoryType: 'private' };
  const third = await add('agents', {
    name: 'Third',
    ...waking,
    collaboration: { enabled: true, agents: [partner] },
  });
  // At once, since the first one takes but a moment for its answer.
  server.backend.records(MESSAGES).on('created', ({ agentId, role }) => {
    // Reacts to the prompt that opens the first agent's chat, so the changes come while its turn
    // is under way and before the others are through.
    if (agentId !== first._id || role !== 'user') return;
    void server.backend.records('agents').remove(first._id);
    void server.backend.records('agents').patch(second._id, { autonomously: false });
  });
  await add('strategies', { name: 'Another one' });

  const told = () => demo.events.flatMap(([, { title }]) => (/: New$/.test(title) ? [title] : []));
  // The first agent was deleted in the middle of its turn and tells nothing; the third is still
  // served after that.
  await expect.poll(told).toEqual(['Third: New']);
  // Being switched off in time means that the second agent hasn't even begun a chat.
  expect((await demo.call('find', 'agents/sessions', { agentId: second._id })).total).toBe(0);
  expect((await demo.call('get', 'agents', third._id, {})).collaboration.agents).toEqual([]);
});

it('deletes with several agents their chats and what woke them alone', async () => {
  const add = (path: string, data: object) => demo.call('create', path, data, {});
  const [{ _id: eventTypeId }] = (await demo.call('find', 'events/types', {})).data;
  const trigger = { name: 'x', prompt: 'x', eventTypeId };
  // Only the first agent has the one trigger, while all three have the other.
  const [own, shared] = [await add('events/triggers', trigger), await add('events/triggers', trigger)];
  const first = await add('agents', { name: 'Passing', triggers: [own._id, shared._id] });
  const partner = { _id: first._id, name: 'Passing', instructions: '', memoryType: 'private' };
  const collaboration = { enabled: true, agents: [partner] };
  // Shares its name with the first, so that a single query removes both, although one is the
  // partner of the other.
  const second = await add('agents', { name: 'Passing', triggers: [shared._id], collaboration });
  const staying = await add('agents', { name: 'Staying', triggers: [shared._id], collaboration });
  for (const { _id: agentId } of [first, second, staying]) await add('agents/sessions', { agentId });

  // Without an id, the query decides what is removed, and the call returns all that was.
  expect(await demo.call('remove', 'agents', null, { name: 'Passing' })).toHaveLength(2);
  const { backend } = server;
  const agentId = { $in: [first._id, second._id, staying._id] };
  expect(backend.records('agents/sessions').where({ agentId })).toMatchObject([{ agentId: staying._id }]);
  const triggers = backend.records('events/triggers').where({ _id: { $in: [own._id, shared._id] } });
  // Two of the three agents that had the shared trigger are gone, but one user is enough to keep
  // it.
  expect(triggers).toMatchObject([{ _id: shared._id }]);
  // The agent that stays has lost its partner but is otherwise still there.
  expect(backend.records('agents').one(staying._id)!.collaboration!.agents).toEqual([]);
});

it('raises events with just the data that conditions are offered', async () => {
  const raised = new Map<string, EventData>();
  // Keeps the latest data under each name, so an event raised twice is checked by its last
  // occurrence.
  watchEvents(server.backend, (name, data) => raised.set(name, data));
  const [{ _id, strategyId }] = server.backend.records('traders').where({ name: 'Night shift' });
  await demo.call('patch', 'strategies', strategyId, { description: 'Another one' }, {});
  await demo.call('patch', 'traders', _id, { running: true, dry_run: false }, {});
  // As if it had been started some minutes ago, with rules that have held since then.
  const always: RuleGroup = {
    logic: 'AND',
    conditions: [{ indicator: 'close', condition: '>', compare_to: { type: 'number', value: 0 } }],
  };
  const never: RuleGroup = { logic: 'AND', conditions: [] };
  const pods = server.backend.records('traders/pods');
  // Replaces only the interval and the rules, and keeps all else that the pod had noted of its
  // strategy.
  const strategy = { ...pods.one(_id)!.strategy!, interval: '5m', buywhen: always, sellwhen: never };
  // Five minutes back is one whole interval of "5m", so a candle has ended since then and the
  // trader needn't wait for the next.
  pods.put({ _id, strategy, tradedUntil: Date.now() - 5 * MINUTE });
  // The trade must have been announced before the next line removes it.
  await expect.poll(() => raised.get('trades.opened')).toMatchObject({ trader: 'Night shift' });
  await server.backend.records('trades').remove(null, { query: { traderId: _id, is_open: true } });
  await demo.call('patch', 'traders', _id, { running: false }, {});

  const awaited = ['strategies.patched', 'traders.stopped', 'traders.started', 'messages.created'];
  // Polls for the names still missing, so a failure shows which events never came.
  await expect.poll(() => awaited.filter((name) => !raised.has(name))).toEqual([]);
  expect(raised.get('traders.started')).toEqual({ name: 'Night shift', dryRun: false });
  // Compares names of fields, not values, and sorts them because their order doesn't matter. Kinds
  // that this test hasn't raised are passed over.
  for (const { service, event, example } of EVENT_TYPES) {
    const data = raised.get(`${service}.${event}`);
    if (data) expect(Object.keys(data).sort()).toEqual(Object.keys(example!).sort());
  }
});

it('offers the kinds of events that are newer than the stored ones', async () => {
  // Has a folder of its own, since the same data must survive a stop and a second start.
  const folder = newFolder();
  const first = await startBackend({ folder });
  const kinds = ({ backend }: typeof first) => backend.records('events/types').where({ service: 'market' });
  // Dropped straight from the store, this kind of event is missing as if the data had been written
  // before it existed.
  first.backend.store.drop('events/types', kinds(first)[0]!._id);
  await first.stop();
  const second = await startBackend({ folder });
  // The second start has added the missing kind, and only once.
  expect(kinds(second)).toHaveLength(1);
  await second.stop();
});

// Numbers are compared by value, so "-6.50" equals -6.5, while text is compared with its case:
// "BTC/USDT" doesn't contain "btc". A field that the event lacks counts as unequal to any value
// given, but isn't greater than one.
it.each([
  ['profit', 'less_than', '-5', true],
  ['profit', 'less_than', '', false],
  ['profit', 'equals', '-6.50', true],
  ['pair', 'equals', 'BTC/USDT', true],
  ['pair', 'not_contains', 'btc', true],
  ['dryRun', 'equals', true, false],
  ['dryRun', 'not_equals', true, true],
  ['gone', 'not_equals', 'x', true],
  ['gone', 'greater_than', '0', false],
  ['gone', 'exists', '', false],
  ['pair', 'exists', '', true],
])('tests an event: %s %s %s', (field, operator, value, met) => {
  const data = { profit: -6.5, pair: 'BTC/USDT', dryRun: false };
  expect(holds({ id: '', type: '', field, operator, value }, data)).toBe(met);
});

it('prepares the first agents once, however often it is asked', async () => {
  const prepare = () => admin.call('create', 'agents/prepare', { template: 'initial' }, {});
  // Both calls run at the same time, so the second can't rely on finding the agents of the first
  // already stored.
  const [first, second] = await Promise.all([prepare(), prepare()]);
  expect(first.agents).toHaveLength(4);
  // The call that comes late and a third one afterwards get the same agents, in the same order.
  expect([second.agents, (await prepare()).agents]).toEqual([first.agents, first.agents]);
  const { data } = await admin.call('find', 'agents', {});
  // Looks at what is stored as well: equal replies alone wouldn't show that a second set had been
  // made.
  expect(data.map(({ _id }: any) => ({ id: _id }))).toEqual(first.agents);
});
