/*
 * Makes the answer to a write vanish and checks both what the user is told meanwhile and what the
 * call ends with. One helper breaks the create method of a service, the other breaks fetch; each
 * replaces a single call, so a test signs in and reads what it needs first and arms the loss right
 * before the write. The messages given to the snack bar collect in an array that is emptied before
 * each test. Some tests let the write through and expect its result, others hold it back and
 * expect a failure that says so.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Unavailable } from '@feathersjs/errors';
import { firstValueFrom } from 'rxjs';
import { AdvisorService } from '../../advisor/advisor.service';
import { ExtensionsService } from '../../extensions/extensions.service';
import { ObjectivesService } from '../../objectives/objectives.service';
import type { ObjectiveTask } from '../../records/objective';
import type { RunOverrides } from '../../records/run';
import { DAY } from '../../records/time';
import { openTradesOf } from '../../records/trader';
import { ResearchService } from '../../research/research.service';
import { BacktestService } from '../../runs/backtest.service';
import { leave, provideApp, signIn } from '../../testing/app';
import { SnackBarService } from '../appearance/snack-bar.service';
import { BackendService } from '../backend/backend.service';
import { UNREACHABLE } from '../backend/failure';
import { QueryService } from '../backend/query.service';
import { ExchangesService } from '../exchanges/exchanges.service';
import { RecordWrites } from '../store/record-writes.service';
import { StrategiesService } from '../strategies/strategies.service';
import { TradersService } from '../traders/traders.service';

/**
 * The tests that use this account count on records being there, such as a running trader with an
 * open trade, an objective and a task.
 */
const DEMO = { email: 'demo@zentaro.local', password: 'demo-Passw0rd' };

let told: string[];
beforeEach(() => {
  provideApp();
  told = [];
  const bar = TestBed.inject(SnackBarService);
  // Bound before the spy takes its place; otherwise the mock below would call itself without end.
  const open = bar.open.bind(bar);
  // Notes the message and still opens the real bar, since LostAnswers waits for the notice and
  // dismisses it at the end.
  vi.spyOn(bar, 'open').mockImplementation(
    (message, ...look) => (told.push(message), open(message, ...look)),
  );
});
afterEach(() => {
  leave();
  vi.restoreAllMocks();
});

const get = <T>(service: Type<T>): T => TestBed.inject(service);
const traders = () => TestBed.inject(TradersService);
const strategies = () => TestBed.inject(StrategiesService);
const accounts = () => TestBed.inject(ExchangesService);

/** The answer to what is created next there gets lost. */
function lose(path: string): void {
  const service = TestBed.inject(BackendService).app.service(path);
  const create = service.create.bind(service);
  vi.spyOn(service, 'create').mockImplementationOnce(async (data) => {
    // The write is carried out and its own outcome dropped, so the caller learns of nothing but
    // the broken connection.
    await create(data).catch(() => undefined);
    // The same message and mark as on a call whose connection breaks before the answer; an error
    // that doesn't count as sent would be passed on at once, with no search.
    throw Object.assign(new Unavailable(UNREACHABLE), { sent: true });
  });
}

/** The next write over REST brings no answer; what happens to it is up to the test. */
function loseOverRest(fate: (send: () => Promise<unknown>) => Promise<unknown>): void {
  // The real fetch, taken before the spy, so that the fate can still send the request.
  const { fetch } = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async (...request) => {
    // Awaited first: whatever the fate does at the back end is over when the caller hears of the
    // failure.
    await fate(() => fetch(...request));
    throw new TypeError('Failed to fetch');
  });
}

it('finds a trade sold though the trader could not say so', async () => {
  await signIn(DEMO);
  const busy = () =>
    traders()
      .tradersList()
      .find((trader) => trader.running && openTradesOf(trader).length);
  // The list fills some time after the sign-in, so the trader is waited for.
  await expect.poll(busy).toBeTruthy();
  const trader = busy()!;
  lose('traders/pods/api');
  await traders().forceSell(trader._id, openTradesOf(trader)[0].trade_id!);
  expect(told).toEqual([expect.stringContaining('may have been sold')]);
  // The loss is used up by now. This refusal comes with an answer and must reach the caller as it
  // is.
  await expect(traders().forceSell(trader._id, -1)).rejects.toMatchObject({ code: 400 });
});

it('says that a trader goes on when the way to stop it broke', async () => {
  await signIn(DEMO);
  const atWork = () =>
    traders()
      .tradersList()
      .find(({ running }) => running);
  await expect.poll(atWork).toBeTruthy();
  // The request never leaves, so the trader runs on. LostAnswers gives up only when more than 3000
  // ms have passed since the first reading that worked, so such a test takes its time.
  loseOverRest(async () => undefined);
  await expect(traders().switchTrader(atWork()!._id, false)).rejects.toThrow('is still running');
  expect(told).toEqual([expect.stringContaining('may be running')]);
});

it('finds the research that a lost answer was about', async () => {
  await signIn();
  const advisor = TestBed.inject(AdvisorService);
  lose('advisor');
  const { type, content } = await advisor.sendMessage({ message: 'Is ETH cheap? ' });
  // The question was sent with a blank at its end; matching a part holds whether or not that gets
  // trimmed.
  expect([type, content]).toEqual(['assistant_response', expect.stringContaining('Is ETH cheap?')]);
  expect(told).toEqual([expect.stringContaining('may have started'), 'Your research has started']);
  // One entry shows that the question wasn't sent a second time.
  expect(await advisor.loadAdvisors()).toHaveLength(1);
});

/**
 * The path is where the answer gets lost and where the records are counted, so what add creates
 * must go through the same path.
 */
interface Addition {
  path: string;
  add: () => Promise<unknown>;
}

const ADDITIONS: Addition[] = [
  { path: 'extensions', add: () => get(ExtensionsService).createExtension({ name: 'Tides' }) },
  {
    path: 'tasks',
    add: async () => {
      const [{ _id: objectiveId }] = await get(QueryService).readRecords('objectives');
      const task = { title: 'Lose nothing', objectiveId } as ObjectiveTask;
      return firstValueFrom(get(ObjectivesService).createTask(task));
    },
  },
  {
    path: 'tasks/comments',
    add: async () => {
      const [{ _id: taskId }] = await get(QueryService).readRecords('tasks');
      return get(RecordWrites).create('tasks/comments', { taskId, content: 'Done?' }, 'comment');
    },
  },
  {
    path: 'keys',
    add: () => get(RecordWrites).create('keys', { name: 'Sheet', scopes: ['read'] }, 'API key'),
  },
  {
    path: 'strategies/research',
    add: async () => {
      const [{ _id, exchangeId }] = await get(QueryService).readRecords('traders');
      return get(ResearchService).create(_id, exchangeId!, 'Calm and steady');
    },
  },
  {
    path: 'strategies/backtest',
    add: async () => {
      // The backtest is started with the trader's strategy, so a trader without one is of no use
      // here.
      const [trader] = await get(QueryService).readRecords('traders', { strategyId: { $ne: null } });
      const { _id, exchangeId, strategyId } = trader;
      const overrides = { max_open_trades: 3, dry_run_wallet: 1000 } as RunOverrides;
      const [start, end] = [new Date(Date.now() - 10 * DAY), new Date()];
      const options = { protections: true, eps: false };
      return get(BacktestService).start(_id, exchangeId!, strategyId!, overrides, options, start, end);
    },
  },
];

it.each(ADDITIONS)('finds what was added to $path though nobody said so', async ({ path, add }) => {
  await signIn(DEMO);
  // The total counts what matches, where the length of a page would stop at its limit.
  const count = async () => (await get(QueryService).service(path).find<{ total: number }>()).total;
  const before = await count();
  lose(path);
  expect(await add()).toHaveProperty('_id');
  // Exactly one more: the write was neither lost nor repeated.
  expect(await count()).toBe(before + 1);
  expect(told[0]).toContain('The connection broke before the service answered');
});

it('opens the trader that was made though the answer got lost', async () => {
  await signIn();
  // The request is carried out and only its answer is thrown away.
  loseOverRest((send) => send());
  const { _id } = await firstValueFrom(traders().createTrader());
  // The list must match in length too, so a trader made twice would fail here.
  expect(await get(QueryService).readRecords('traders')).toMatchObject([{ _id }]);
});

it.each([
  {
    kind: 'traders',
    add: () => traders().createTrader(),
    rename: (id: string, name: string) => traders().changeTrader(id, () => ({ name })),
    other: { max_open_trades: 3 },
  },
  {
    kind: 'strategies',
    add: () => strategies().createStrategy(),
    rename: (id: string, name: string) => strategies().changeStrategy(id, () => ({ name })),
    other: { max_open_trades: 3 },
  },
  {
    kind: 'exchanges',
    add: () => accounts().createExchange(),
    rename: (id: string, name: string) => accounts().changeExchange(id, () => ({ name })),
    other: { blacklist: ['BTC/USDT'] },
  },
])('tells whether changes of $kind were saved when the answer got lost', async (sample) => {
  const { kind, add, rename, other } = sample;
  await signIn();
  const { _id } = await firstValueFrom<{ _id: string }>(add());
  loseOverRest((send) => send());
  expect(await rename(_id, 'Arrived ')).toMatchObject({ _id, name: expect.stringMatching(/^Arrived/) });

  const elsewhere = TestBed.inject(BackendService).app.service(kind);
  // Another change arrives in place of the rename. The record is then newer but lacks the name, so
  // the mere fact that it has changed must not pass for the lost write.
  loseOverRest(() => elsewhere.patch(_id, other));
  await expect(rename(_id, 'Lost')).rejects.toThrow('were not saved');
  const unknown = expect.stringContaining('may have been saved');
  // The first rename gives the warning and then the good news. The second gives just the warning,
  // because its rejection tells the rest.
  expect(told).toEqual([unknown, 'Your changes have been saved', unknown]);
});
