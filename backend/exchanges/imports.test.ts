/*
 * Runs import jobs against a backend with a fast clock: a job is created, paused, resumed and
 * repeated, its results are counted, and accounts that are not connected are refused. The tests
 * act through the demo client where a user would, and write into the backend's records where they
 * need an account of somebody else or trades with real money. The first test removes the bybit
 * account at its end, so the others work with binance, kraken and okx.
 */
import { expect, it } from 'vitest';
import { DAY } from '../../src/records/time.ts';
import { newId } from '../core/ids.ts';
import { stopTraders, useBackend } from '../testing.ts';

// An import takes long enough to be paused on the way, however late the call comes.
const { server, demo } = useBackend({ speed: 10 });

const accountAt = async (which: string) => (await demo.call('find', 'exchanges', { which })).data[0]._id;
/**
 * An account can have several jobs, among them a completed one from the seed, so the newest is
 * taken.
 */
const jobOf = async (path: string, exchangeId: string) =>
  (await demo.call('find', path, { exchangeId, $limit: 1, $sort: { createdAt: -1 } })).data[0];
const count = async (path: string, query: object) => (await demo.call('find', path, query)).total;

it('imports an account once, pausing and going on as asked', async () => {
  const path = 'exchanges/transactions/sync';
  const exchangeId = await accountAt('bybit');
  const job = await demo.call('create', path, { exchangeId }, {});
  expect(job).toMatchObject({ status: 'pending', fetchedCount: 0 });
  // While a job is pending or running, a second create gives back that job instead of adding
  // another.
  expect((await demo.call('create', path, { exchangeId }, {}))._id).toBe(job._id);

  // The huge fetchedCount must have no effect: acceptJob keeps only the status of a patch, and the
  // comparison with the stored records below would fail otherwise.
  const patch = (status: string) => demo.call('patch', path, job._id, { status, fetchedCount: 1e6 }, {});
  await expect.poll(() => jobOf(path, exchangeId)).toMatchObject({ status: 'running' });
  await patch('paused');
  const paused = await jobOf(path, exchangeId);
  // A step is due after at most 2500 on this clock, so a job that ignored the pause would have
  // moved on by now.
  await server.backend.clock.wait(10_000);
  expect(await jobOf(path, exchangeId)).toEqual(paused);
  await patch('pending');
  await expect.poll(() => jobOf(path, exchangeId)).toMatchObject({ status: 'completed' });
  await expect(patch('pending')).rejects.toMatchObject({ code: 400 });

  const { fetchedCount, totalSymbols, processedSymbols } = await jobOf(path, exchangeId);
  const imported = await count('exchanges/transactions', { exchangeId });
  expect(imported).toBeGreaterThan(20);
  // The account already had records from the seed. Both numbers agree only if the job found those
  // again under the same keys and stored none of them twice.
  expect([fetchedCount, processedSymbols]).toEqual([imported, totalSymbols]);

  // A completed job doesn't block a new one. This one goes through the whole history again and
  // must add nothing.
  await demo.call('create', path, { exchangeId }, {});
  await expect.poll(() => jobOf(path, exchangeId)).toMatchObject({ status: 'completed' });
  expect(await count('exchanges/transactions', { exchangeId })).toBe(imported);
  await stopTraders(server.backend, exchangeId);
  await demo.call('remove', 'exchanges', exchangeId, {});
  expect(await count('exchanges/transactions', { exchangeId })).toBe(0);
});

it('has a ledger with every kind of entry, which agrees with trades and deposits', async () => {
  const exchangeId = await accountAt('binance');
  const find = async (path: string) => (await demo.call('find', path, { exchangeId, $limit: 5000 })).data;
  const [ledger, trades, deposits] = await Promise.all(
    ['ledger', 'transactions', 'deposits'].map((kind) => find(`exchanges/${kind}`)),
  );
  const byType = Map.groupBy(ledger as { type: string }[], ({ type }) => type);
  expect([...byType.keys()].sort()).toEqual([
    'convert',
    'deposit',
    'dividend',
    'dust',
    'fee',
    'fiat_order',
    'trade',
    'transfer',
    'withdrawal',
  ]);
  // Each transaction moves two currencies: a buy brings in the base currency and takes out the
  // quote currency, a sale the reverse.
  expect(byType.get('trade')).toHaveLength(2 * trades.length);
  expect(byType.get('deposit')).toHaveLength(deposits.length);
});

it('tells of an account since it was added only what bots have traded there with real money', async () => {
  const { backend } = server;
  const [kraken] = backend.records('exchanges').where({ which: 'kraken' });
  const [sold] = backend.records('trades').where({ is_open: false, stake_currency: 'BTC' });
  // Ten days before the trade opened, so that both of its orders fall after the account was added.
  const created = new Date(sold!.open_timestamp - 10 * DAY).toISOString();
  const account = { ...kraken!, _id: newId(), userId: 'somebody', createdAt: created };
  const { _id: exchangeId, userId } = await backend.records('exchanges').create(account);
  const trade = { ...sold!, exchangeId, userId, dry_run: false };
  await backend.records('trades').create({ ...trade, _id: newId() });
  // The same trade as a dry run must leave no trace, or each expected entry would come twice.
  await backend.records('trades').create({ ...trade, _id: newId(), dry_run: true });

  for (const [kind, expected] of [
    ['transactions', [`buy ${sold!.pair}`, `sell ${sold!.pair}`]],
    ['ledger', [`in ${sold!.base_currency}`, 'in BTC', `out ${sold!.base_currency}`, 'out BTC']],
  ] as const) {
    // Nobody called 'somebody' is a demo user, so the generated history ends at createdAt and
    // whatever comes later has to stem from the bots.
    const job = { exchangeId, userId, status: 'pending', fetchedCount: 0, done: 0 } as const;
    const { _id } = await backend.records(`exchanges/${kind}/sync`).create(job);
    await expect.poll(() => backend.records(`exchanges/${kind}/sync`).one(_id)!.status).toBe('completed');
    const all = backend.records(`exchanges/${kind}`).where({ exchangeId });
    const since = all.filter(({ datetime }) => datetime > created) as unknown as Record<string, string>[];
    // Transactions have a side and a symbol, ledger entries a direction and a currency; either way
    // this gives texts such as "in BTC".
    const told = since.map((one) => `${one['side'] ?? one['direction']} ${one['symbol'] ?? one['currency']}`);
    expect(told.sort()).toEqual([...expected].sort());
    expect(all.length).toBeGreaterThan(since.length);
  }
});

it('imports nothing from an account that is not connected', async () => {
  // The seed gives this account no holdings and therefore doesn't connect it.
  const exchangeId = await accountAt('okx');
  const create = demo.call('create', 'exchanges/ledger/sync', { exchangeId }, {});
  await expect(create).rejects.toMatchObject({ code: 400 });
});
