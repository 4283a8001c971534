/*
 * Runs one race over several kinds of records: two windows change different parts of the same
 * record at the same time, and both changes must be stored in the end. The table says for each
 * kind how to make a record, how to open it where a screen would, how each window edits it and
 * what must be left. The test at the bottom drives every entry. It holds back the first window's
 * read until the second window has saved, so the first one starts its edit from values that are
 * already old.
 */
import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { AgentsService } from '../../agents/agents.service';
import type { Extension } from '../../records/extension';
import { ExtensionsService } from '../../extensions/extensions.service';
import { ObjectivesService } from '../../objectives/objectives.service';
import type { Agent } from '../../records/agent';
import { leave, openWindow, provideApp, signIn } from '../../testing/app';
import { BackendService } from '../backend/backend.service';
import { ExchangesService } from '../exchanges/exchanges.service';
import { UserService } from '../session/user.service';
import { StrategiesService } from '../strategies/strategies.service';
import { TradersService } from '../traders/traders.service';

interface Kind {
  /**
   * Names the service whose `get` is held back in the first window, so it has to be the one
   * through which `edit` reads the record.
   */
  path: string;
  make: (window: Injector) => Promise<{ _id: string }>;
  /** For screens that begin with the record as it is then. */
  open?: (window: Injector, record: never) => void;
  /** What both windows do to the record; the second one has another part of it to change. */
  edit: (window: Injector, id: string, isSecond: boolean) => Promise<unknown>;
  /**
   * Matched as a part of the record, so fields not named here are free. An array is still compared
   * whole and in order, which is why lists that both windows append to use `arrayContaining`.
   */
  both: object;
}

/**
 * The first window adds entry 0 and the second one entry 1; the whole list is then what must be
 * stored.
 */
const BLACKLIST = [
  { left: 'SOL', right: 'USDT' },
  { left: 'XRP', right: 'USDT' },
];

const KINDS: Kind[] = [
  {
    path: 'traders',
    make: (window) => firstValueFrom(window.get(TradersService).createTrader()),
    edit: (window, id, isSecond) =>
      window.get(TradersService).changeTrader(id, () => (isSecond ? { name: 'B' } : { max_open_trades: 7 })),
    both: { name: 'B', max_open_trades: 7 },
  },
  {
    path: 'strategies',
    make: (window) => firstValueFrom(window.get(StrategiesService).createStrategy()),
    // The new step is added to the steps that the callback is given, not to a list read earlier.
    // When the change is made anew after a refusal, the callback gets the 60 minute step of the
    // second window and adds the 30 minute one behind it.
    edit: (window, id, isSecond) =>
      window.get(StrategiesService).changeStrategy(id, ({ minimal_roi: steps }) => ({
        minimal_roi: [...steps, { minutes: isSecond ? 60 : 30, profit: 1 }],
      })),
    both: {
      minimal_roi: expect.arrayContaining([
        { minutes: 30, profit: 1 },
        { minutes: 60, profit: 1 },
      ]),
    },
  },
  {
    path: 'exchanges',
    make: (window) => firstValueFrom(window.get(ExchangesService).createExchange()),
    edit: (window, id, isSecond) =>
      window.get(ExchangesService).changeExchange(id, ({ blacklist = [] }) => ({
        blacklist: [...blacklist, BLACKLIST[isSecond ? 1 : 0]],
      })),
    both: { blacklist: expect.arrayContaining(BLACKLIST) },
  },
  {
    path: 'agents',
    make: (window) =>
      firstValueFrom(
        window.get(AgentsService).createAgent({ name: 'Researcher', actions: ['start', 'stop'] }),
      ),
    // Both windows load the agent before either of them edits, so each begins with `start` and
    // `stop` as its actions.
    open: (window, agent: Agent) => window.get(AgentsService).loadExistingAgentForEdit(agent),
    edit: (window, _id, isSecond) => {
      const agents = window.get(AgentsService);
      // One window switches `tell` on and the other switches `start` off. From `start` and `stop`,
      // both together leave exactly `stop` and `tell`.
      if (isSecond) agents.updateActionEnabled('', 'tell', true);
      else agents.updateActionEnabled('', 'start', false);
      return firstValueFrom(agents.saveEdits(_id, agents.createAgentFromCurrent()));
    },
    both: { actions: ['stop', 'tell'] },
  },
  {
    path: 'extensions',
    make: (window) => window.get(ExtensionsService).createExtension({ name: 'Tides', tags: ['sea'] }),
    open: (window, extension: Extension) => window.get(ExtensionsService).setCurrentExtension(extension),
    edit: (window, _id, isSecond) => {
      const extensions = window.get(ExtensionsService);
      extensions.updateCurrentExtension({ tags: ['sea', isSecond ? 'moon' : 'sun'] });
      return extensions.saveCurrentExtension();
    },
    both: { tags: expect.arrayContaining(['sea', 'sun', 'moon']) },
  },
  {
    path: 'tasks',
    // A task is not made by itself here: an objective is created, and the first of the tasks
    // loaded for it is the record under test.
    make: async (window) => {
      const objectives = window.get(ObjectivesService);
      const { _id } = await firstValueFrom(objectives.createObjective({ description: 'Lose nothing' }));
      return (await objectives.loadTasksForObjective(_id))[0];
    },
    edit: (window, id, isSecond) => {
      const objectives = window.get(ObjectivesService);
      return firstValueFrom(objectives.updateTask(id, isSecond ? { title: 'B' } : { description: 'A' }));
    },
    both: { title: 'B', description: 'A' },
  },
  {
    path: 'users',
    // Nothing is created: the record is the signed-in user's own, so `signIn` must have finished
    // before.
    make: async (window) => window.get(UserService).user!,
    edit: (window, id, isSecond) =>
      window.get(UserService).change(id, ({ notifications }) => ({
        notifications: { ...notifications, [isSecond ? 'push' : 'email']: { enabled: false } },
      })),
    both: { notifications: { email: { enabled: false }, push: { enabled: false } } },
  },
];

beforeEach(() => provideApp());
afterEach(leave);

it.each(KINDS)('keeps what two windows change of $path at the same time', async (kind) => {
  await signIn();
  const [first, second] = [TestBed.inject(Injector), await openWindow()];
  const record = await kind.make(first);
  for (const window of [first, second]) kind.open?.(window, record as never);

  // What the first window reads is late: by the time that it writes, the second one has saved.
  const service = first.get(BackendService).app.service(kind.path);
  // Bound to the service before the spy takes the place of `get`, so the test's own reads go past
  // the spy.
  const read = service.get.bind(service);
  // Only the first read is replaced; a repeated try reads the record as it then is. The answer is
  // fetched before the second window saves and returned after it, which makes it outdated by the
  // time the first window uses it.
  const reads = vi.spyOn(service, 'get').mockImplementationOnce(async (id) => {
    const answer = await read(id);
    await kind.edit(second, record._id, true);
    return answer as never;
  });
  await kind.edit(first, record._id, false);
  expect(await read(record._id)).toMatchObject(kind.both);
  expect(reads).toHaveBeenCalled();
});
