/*
 * Takes newcomers through their first steps as a client of a running backend. Before each test a
 * new user signs up, signs in and begins an onboarding record, whose id is shared with choose. The
 * tests send choices with choose, look at the step and status that come back, and read the records
 * made on the way with list.
 */
import { beforeEach, expect, it } from 'vitest';
import { DAY } from '../../src/records/time.ts';
import { connect, useBackend, type Client } from '../testing.ts';

const { server } = useBackend();
let client: Client;
let id: string;
/**
 * Gives each newcomer an email address of their own.
 */
let count = 0;

beforeEach(async () => {
  client = await connect(server.port);
  const account = {
    email: `newcomer${count++}@test.anonymous.zentaro.local`,
    password: 'demo-Passw0rd',
  };
  await client.call('create', 'users', { ...account, name: 'Nina New', agreements: true }, {});
  await client.signIn(account);
  // Needs the client to be signed in, because the record belongs to the account that creates it.
  id = (await client.call('create', 'users/onboarding', {}, {}))._id;
  // Vitest runs a function returned from beforeEach after the test, so each connection is closed
  // again.
  return () => void client.socket.close();
});

const choose = (data: object) => client.call('patch', 'users/onboarding', id, { data }, {});
const list = async (path: string) => (await client.call('find', path, {})).data;
const templateId = async (place = 0) => (await list('strategies/templates'))[place]._id;

it('leads from the choice of exchanges to simulated traders that run', async () => {
  const accounts = await choose({ exchanges: ['bitget', 'kraken'] });
  expect(accounts.step).toEqual({ current: 'preferences', completed: ['exchanges'] });
  expect((await list('exchanges')).map((account: { which: string }) => account.which)).toEqual([
    'bitget',
    'kraken',
  ]);

  // The currency has to be set before the traders start, as they are expected to show CZK further
  // down.
  expect((await choose({ preferences: { displayCurrency: 'CZK' } })).step.current).toBe('strategy');
  const { step, status } = await choose({ templateId: await templateId() });
  expect(step.current).toBe('traders');
  expect(await client.call('get', 'strategies', status.strategy, {})).toMatchObject({ configured: true });

  // Passes on the ids of the accounts that the first step has put into the status. The traders'
  // wallets may then differ from 1 BTC by less than 0.0005.
  expect((await choose({ traders: status.exchanges })).step.current).toBe('notifications');
  for (const trader of await list('traders')) {
    expect(trader).toMatchObject({
      running: true,
      healthy: true,
      dry_run: true,
      stake_amount: '0.0025',
      fiat_display_currency: 'CZK',
      wallet: { stake: 'BTC', total: expect.closeTo(1, 3) },
      warnings: { messages: [] },
    });
  }

  // The strategy can be tested while the traders wait for their first trade.
  const [start, end] = [10 * DAY, 0].map((ago) => new Date(Date.now() - ago));
  const test = { strategyId: status.strategy, exchangeId: status.exchanges[0], start, end };
  // Asked again and again until it is ready, as the preflight need not be so at the first call.
  const check = () => client.call('find', 'strategies/backtest/preflight', test);
  await expect.poll(check).toMatchObject({ ready: true });

  expect((await choose({ notifications: { preset: 'relevant' } })).step.completed).toHaveLength(5);
  const [{ notifications, bootstrap }] = await list('users');
  expect(bootstrap).toEqual({ strategy: { strategyId: status.strategy } });
  // The preset "relevant" switches on entry and exit, and every other event is set to false rather
  // than left out.
  expect(notifications.push).toMatchObject({ enabled: true, entry: true, exit: true, warning: false });
});

it('makes nothing twice when a step comes again, and never leads back into a step that is done', async () => {
  const template = await templateId();
  // Both calls are sent at once, like a double click. The backend takes them in turn, so the
  // second finds the accounts of the first and opens none.
  await Promise.all([choose({ exchanges: ['okx', 'bybit'] }), choose({ exchanges: ['okx', 'bybit'] })]);
  await choose({ preferences: { displayCurrency: 'EUR' } });
  await Promise.all([choose({ templateId: template }), choose({ templateId: template })]);
  const [okx] = (await list('exchanges')).map((account: { _id: string }) => account._id);
  await Promise.all([choose({ traders: [okx] }), choose({ traders: [okx] })]);
  const numbers = async () =>
    Promise.all(['exchanges', 'strategies', 'traders'].map(async (path) => (await list(path)).length));
  // Two exchange accounts, one strategy and one trader, although each step was sent twice.
  expect(await numbers()).toEqual([2, 1, 1]);

  // An account that isn't wanted any more goes, unless a trader uses it.
  const again = await choose({ exchanges: ['kraken'] });
  // Preferences are done already but can be visited again, unlike the strategy and the traders,
  // which are skipped once completed.
  expect(again.step.current).toBe('preferences');
  // The trader holds on to okx, bybit is dropped as nobody uses it, and kraken is new.
  expect((await list('exchanges')).map((account: { which: string }) => account.which)).toEqual([
    'okx',
    'kraken',
  ]);
  expect((await choose({ preferences: { displayCurrency: 'USD' } })).step.current).toBe('notifications');

  // The new record starts with an empty status, so what exists has to be found among the user's
  // own records instead. The preferences are left out here, as the steps don't ask for the ones
  // before them.
  await client.call('remove', 'users/onboarding', id, {});
  id = (await client.call('create', 'users/onboarding', {}, {}))._id;
  await choose({ exchanges: ['okx', 'kraken'] });
  await choose({ templateId: template });
  await choose({ traders: [okx] });
  expect(await numbers()).toEqual([2, 1, 1]);
});

it('refuses what is not offered and stays at the step', async () => {
  // Read from the backend itself, since this user's own lists wouldn't show an account of somebody
  // else.
  const stranger = server.backend.records('exchanges').where({ which: 'binance' })[0]._id;
  for (const data of [
    { exchanges: [] },
    { exchanges: ['okx', 'no-such-exchange'] },
    { preferences: { displayCurrency: 'XXX' } },
    { templateId: 'none' },
    { traders: [stranger] },
    { notifications: { preset: 'some' } },
  ]) {
    await expect(choose(data), JSON.stringify(data)).rejects.toMatchObject({ code: 400 });
  }
  // Not even okx was opened, although it came along with an unknown name: all names are checked
  // first.
  expect(await list('exchanges')).toEqual([]);
  expect((await list('users/onboarding'))[0].step.completed).toEqual([]);
});

it('starts all traders or none', async () => {
  const { status } = await choose({ exchanges: ['okx'] });
  await choose({ templateId: await templateId() });
  // An account created without any data, at which no trader can start. It comes last, so the
  // trader at okx has begun by then and has to be removed again.
  const { _id: unready } = await client.call('create', 'exchanges', {}, {});
  await expect(choose({ traders: [...status.exchanges, unready] })).rejects.toMatchObject({ code: 400 });
  expect(await list('traders')).toEqual([]);
});

it('can start a first trader at every exchange', async () => {
  // The limit is there to get the marketplaces in one answer, so that the test covers them all.
  const aliases = (await client.call('find', 'marketplaces', { $limit: 150 })).data.map(
    (exchange: { alias: string }) => exchange.alias,
  );
  const { status } = await choose({ exchanges: aliases });
  await choose({ templateId: await templateId() });
  expect((await choose({ traders: status.exchanges })).status.traders).toHaveLength(aliases.length);
});
