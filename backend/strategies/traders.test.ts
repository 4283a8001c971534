import { afterAll, beforeAll, expect, it } from 'vitest';
import { Backend, type KeptService } from '../core/backend.ts';
import { seedAccounts } from '../accounts/seed.ts';
import { connect, DEMO, type Client } from '../testing.ts';
import { accounts } from '../accounts/accounts.ts';
import { sessions } from '../accounts/sessions.ts';
import { strategies, type StoredStrategy } from './strategies.ts';
import type { StoredTrader } from '../traders/traders.ts';
import { strategyActions } from './actions.ts';

/** Strategies beside plain traders, which have no life of their own. */
let backend: Backend;
let kept: KeptService<StoredStrategy>;
let traders: KeptService<StoredTrader>;
let client: Client;
let url: string;
let authorization: string;

beforeAll(async () => {
  const texts = { site: 'http://site.test', demoPassword: DEMO.password, anonymousDomain: 'x.test' };
  const log = () => undefined;
  backend = new Backend({ port: 0, speed: 1, log, folder: ':memory:', logCalls: false, ...texts });
  const users = accounts(backend, async () => undefined);
  await seedAccounts(backend, users);
  sessions(backend, users);
  kept = strategies(backend, users);
  traders = backend.collection('traders', { readers: 'owner' });
  backend.collection('exchanges', { readers: 'owner' });
  const start = async (...asked: unknown[]) => ({ asked }) as never;
  strategyActions(backend, { strategies: kept, traders, runs: { start } });
  const port = await backend.start();
  url = `http://127.0.0.1:${port}/strategies`;
  client = await connect(port);
  authorization = `Bearer ${await client.signIn(DEMO)}`;
});
afterAll(async () => {
  client.socket.close();
  await backend.stop();
});

const post = async (path: string, body: object = {}) => {
  const headers = { authorization, 'content-type': 'application/json' };
  const answer = await fetch(`${url}/${path}`, { method: 'POST', headers, body: JSON.stringify(body) });
  return answer.json();
};

it('knows its traders: who runs, how they do, and that they come before a deletion', async () => {
  const [{ _id, userId, name }] = kept.where({ name: 'Donchian 20/10' });
  const see = () => client.call('get', 'strategies', _id, {});
  expect(await see()).toMatchObject({ connected: false, traders: [] });
  expect(await post(`${_id}/hyperopt`)).toMatchObject({ code: 400, message: `No trader uses "${name}" yet` });

  const performance = {
    trade_count: 9,
    winning_trades: 6,
    losing_trades: 2,
    profit_all_percent: 4.2,
  } as never;
  const secret = { telegram: { invite_link: 'https://t.example/secret' } };
  const trader = await traders.create({ userId, name: 'Alpha', running: true, performance, ...secret });
  expect(await post(`${_id}/deploy`, { traderId: trader._id })).toEqual({
    strategyId: _id,
    traderId: trader._id,
  });

  const { asked } = await post(`${_id}/hyperopt`);
  expect(asked).toMatchObject(['hyperopt', userId, { strategyId: _id, traderId: trader._id }]);

  const used = await see();
  expect(used).toMatchObject({
    connected: true,
    traders: [{ _id: trader._id, name: 'Alpha', running: true }],
    last: { trader: { totalProfit: 4.2, totalTrades: 9, winRate: 75 }, backtest: expect.anything() },
  });
  expect(JSON.stringify(used)).not.toContain('secret');

  await expect(client.call('remove', 'strategies', _id, {})).rejects.toMatchObject({
    code: 409,
    message: `"${name}" is trading. Please stop "Alpha" first.`,
  });
  await traders.patch(trader._id, { running: false });
  expect(await client.call('remove', 'strategies', _id, {})).toMatchObject({ _id });
  expect(traders.one(trader._id)).toMatchObject({ name: 'Alpha', strategyId: '' });
});

it('deploys to own traders only, and nothing that is not set up', async () => {
  const [mine, foreign] = [
    kept.where({ name: 'Weekend scalper' })[0],
    kept.where({ name: 'CCI momentum' })[0],
  ];
  const other = await traders.create({ userId: foreign.userId, name: 'Beta' });
  expect(await post(`${mine._id}/deploy`, { traderId: other._id })).toMatchObject({ code: 404 });
  const own = await traders.create({ userId: mine.userId, name: 'Gamma' });
  expect(await post(`${foreign._id}/deploy`, { traderId: own._id })).toMatchObject({ code: 404 });
  const bare = await kept.create({ userId: mine.userId });
  expect(await post(`${bare._id}/deploy`, { traderId: own._id })).toMatchObject({ code: 400 });
  expect(traders.one(own._id)!.strategyId).toBeUndefined();
});

it('makes a complete strategy for the server itself from an account, a name and a template', async () => {
  const [{ userId, templateId }] = kept.where({ name: 'Weekend scalper' });
  const made = await kept.create({ userId, name: 'First steps', templateId });
  expect(made).toMatchObject({ name: 'First steps', configured: true, interval: '5m', stoploss: -0.025 });
});
