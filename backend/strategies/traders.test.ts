/*
 * The tests share one server, which useBackend starts before the first of them, and check how
 * strategies and the traders that follow them affect each other. Questions go in as the demo
 * account, over its socket or by HTTP with its token, while preparations and many checks reach
 * straight into the server's records. What a test changes there stays for the tests after it, so a
 * new one has to pick records that the earlier ones have not removed or given another strategy.
 */
import { expect, it } from 'vitest';
import { useBackend } from '../testing.ts';
import { liveSummary } from './live.ts';

const { server, demo: client } = useBackend();

/**
 * The records are looked up at each call, since `server` is an empty object until the setup before
 * the tests has filled it. An unknown name gives undefined.
 */
const strategy = (name: string) => server.backend.records('strategies').where({ name })[0];
const trader = (name: string) => server.backend.records('traders').where({ name })[0];
/**
 * Resolves with the JSON body whatever the HTTP status is, so that a refusal can be matched by its
 * `code` or `message` like any other answer.
 */
const post = async (path: string, body: object = {}) => {
  const headers = { authorization: `Bearer ${client.token}`, 'content-type': 'application/json' };
  const options = { method: 'POST', headers, body: JSON.stringify(body) };
  return (await fetch(`${server.url}/strategies/${path}`, options)).json();
};

it('knows its traders: who runs, how they do, and that they come before a deletion', async () => {
  const { _id, name } = strategy('Weekend scalper');
  const { _id: traderId, performance } = trader('Weekend scalper');
  const traders = server.backend.records('traders');
  // This link is planted so that the check for "secret" below can show that an answer about the
  // strategy doesn't pass it on.
  await traders.patch(traderId, { telegram: { invite_link: 'https://t.example/secret' } });

  const used = await client.call('get', 'strategies', _id, {});
  expect(used).toMatchObject({
    connected: true,
    traders: [{ _id: traderId, name: 'Weekend scalper', running: true }],
    last: { trader: { totalTrades: performance!.closed_trade_count }, backtest: expect.anything() },
  });
  expect(JSON.stringify(used)).not.toContain('secret');
  // `last.trader` is worked out for each answer and not stored, so it has to be there in lists
  // too, even if `last` is all that is selected.
  const rows = await client.call('find', 'strategies', { _id, $select: ['last'] });
  expect(rows.data).toEqual([{ _id, last: { trader: expect.anything(), backtest: expect.anything() } }]);

  await expect(client.call('remove', 'strategies', _id, {})).rejects.toMatchObject({
    code: 409,
    message: `"${name}" is in use. Please stop "Weekend scalper" first.`,
  });
  await traders.patch(traderId, { running: false });
  expect(await client.call('remove', 'strategies', _id, {})).toMatchObject({ _id });
  // The trader outlives its strategy: its `strategyId` is emptied and doesn't go on pointing to a
  // record that is gone.
  expect(traders.one(traderId)).toMatchObject({ name: 'Weekend scalper', strategyId: '' });
});

it('shows real money before simulated, whichever trader was heard of last', () => {
  // The dry run gets each advantage but real money: it is running, its trader was updated a day
  // later and it stands first in the list. These are copies, so the records stay as they are.
  const live = { ...trader('Binance dip buyer'), running: false, updatedAt: '2026-01-01T00:00:00.000Z' };
  const [real] = live.results!;
  const simulated = { ...real!, dry_run: true, updatedAt: '2026-01-02T00:00:00.000Z' };
  const dry = { ...live, results: [simulated], running: true, updatedAt: simulated.updatedAt };
  const { updatedAt } = real!;
  expect(liveSummary(real!.strategyId, [dry, live])).toMatchObject({ dry_run: false, updatedAt });
});

it('credits each strategy with its own trades, also when their trader follows another one by now', async () => {
  const [former, next] = [strategy('Night shift (VWAP)'), strategy('Golden cross savings plan')];
  const { _id, performance } = trader('Night shift');
  const live = async ({ _id }: { _id: string }) =>
    (await client.call('get', 'strategies', _id, {})).last.trader;
  const { profit_closed_percent: totalProfit, closed_trade_count: totalTrades } = performance!;
  expect(await live(former)).toMatchObject({ totalProfit, totalTrades });

  const traders = server.backend.records('traders');
  await traders.patch(_id, { strategyId: next._id });
  // The trader follows this strategy now but has made no trade by it, so there is nothing to show
  // yet.
  expect(await live(next)).toBeUndefined();
  expect(await live(former)).toMatchObject({ totalTrades });

  // In other money, too: what it began with there is still known.
  await traders.patch(_id, { stake_currency: 'USDC', dry_run_wallet: 5 });
  // The profit in percent stays the same although the wallet is now 5 USDC, so it can't be
  // measured against the new starting amount.
  expect(await live(former)).toMatchObject({ totalProfit, totalTrades });
});

it('deploys to own traders only, and nothing that is not set up', async () => {
  const [mine, foreign] = [strategy('Golden cross savings plan'), strategy('CCI momentum')];
  const [own, other] = [trader('OKX')._id, trader('Trial at KuCoin')._id];
  // Without a template it keeps the blank values: not configured, and no buy conditions. Setting
  // `configured` further down gets past the first refusal and so reaches the one about missing
  // rules.
  const bare = await server.backend.records('strategies').create({ userId: mine.userId });
  expect(await post(`${mine._id}/deploy`, { traderId: other })).toMatchObject({ code: 404 });
  expect(await post(`${foreign._id}/deploy`, { traderId: own })).toMatchObject({ code: 404 });
  expect(await post(`${bare._id}/deploy`, { traderId: own })).toMatchObject({ code: 400 });
  await server.backend.records('strategies').patch(bare._id, { configured: true });
  expect(await post(`${bare._id}/deploy`, { traderId: own })).toMatchObject({
    message: 'This strategy has no buy rules yet',
  });
  // None of the refused requests has left a strategy with the trader.
  expect(trader('OKX').strategyId).toBeUndefined();

  const deployed = { strategyId: mine._id, traderId: own };
  expect(await post(`${mine._id}/deploy`, { traderId: own })).toEqual(deployed);
  expect(trader('OKX').strategyId).toBe(mine._id);
  // Open pages hear who uses it now.
  const told = () =>
    client.events
      .filter(([name, { _id }]) => name === 'strategies patched' && _id === mine._id)
      .flatMap(([, { traders }]) => traders.map((one: { _id: string }) => one._id));
  // The event comes over the socket, apart from the HTTP answer, and may arrive after it, hence
  // the polling.
  await expect.poll(told).toContain(own);
});

it('searches better settings for a strategy with the trader that uses it', async () => {
  const { _id: strategyId } = strategy('RSI dip buyer');
  const { _id: traderId, exchangeId } = trader('Binance dip buyer');
  // The request names no trader: the server finds the one that follows the strategy, and its
  // exchange account with it.
  expect(await post(`${strategyId}/hyperopt`)).toMatchObject({ strategyId, traderId, exchangeId });
  const { _id: unused } = strategy('Donchian 20/10');
  expect(await post(`${unused}/hyperopt`)).toMatchObject({
    code: 400,
    message: 'No trader uses "Donchian 20/10" yet',
  });
});

it('makes a complete strategy for the server itself from an account, a name and a template', async () => {
  const { userId, templateId } = strategy('Night shift (VWAP)');
  const made = await server.backend.records('strategies').create({ userId, name: 'First steps', templateId });
  expect(made).toMatchObject({ name: 'First steps', configured: true, templateId });
  // Blank values have no conditions at all, so a single one shows that the rules came from the
  // template.
  expect(made.buywhen.conditions.length).toBeGreaterThan(0);
});
