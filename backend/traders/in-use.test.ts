/*
 * Tries bots against a running backend: how those at one exchange account share its money, what is
 * refused while real money stands in open trades, and what becomes of balances and history when a
 * bot changes its currency, mode, wallet or account. Calls through `demo` go to the services,
 * while `server.backend.records` reads and writes stored records directly, to set up a situation
 * or to look at trades. Trading goes on by itself meanwhile, so tests that depend on a bot's own
 * steps wait with `vi.waitFor`, and those that need still books pause the bot first.
 */
import { expect, it, vi } from 'vitest';
import type { Trader } from '../../src/records/trader.ts';
import { invest, PATIENCE, useBackend } from '../testing.ts';
import type { KeptEvent } from './events.ts';

const { server, demo } = useBackend({ speed: 20 });

const bot = async (name: string): Promise<Trader> => (await demo.call('find', 'traders', { name })).data[0];
/**
 * With `{}` as changes it alters no setting and serves as a fresh look at the bot, wallet and
 * performance included.
 */
const change = ({ _id }: Pick<Trader, '_id'>, changes: object): Promise<Trader> =>
  demo.call('patch', 'traders', _id, changes, {});
const command = ({ _id }: Trader, action: string, options = {}) =>
  demo.call('create', 'traders/pods/api', { traderId: _id, action, options }, {});
/**
 * Real and simulated trades alike, read from the records at the moment of the call.
 */
const openTrades = ({ _id }: Trader) =>
  server.backend.records('trades').where({ traderId: _id, is_open: true });
/** With an open trade, at least. */
const invested = async (name: string): Promise<Trader> => {
  const trader = await bot(name);
  if (!openTrades(trader).length) {
    // The stake is counted in the bot's own currency, so it has to fit that: 0.005 of BTC, but 100
    // of anything else.
    const { stake_currency: stake } = trader;
    await invest(server.backend, trader._id, `ETH/${stake}`, stake === 'BTC' ? 0.005 : 100);
  }
  // `trader` was fetched before the investment, so the bot is asked for again.
  return change(trader, {});
};
/** It buys nothing new until it is told to. */
const sellAll = async (trader: Trader) => {
  // Has to come before the exits: a bot that still buys could open a trade after the list below
  // was taken, and the wait for no open trades might not end.
  await command(trader, 'stop');
  for (const { trade_id } of openTrades(trader)) await command(trader, 'force_exit', { tradeid: trade_id });
  await vi.waitFor(() => expect(openTrades(trader)).toEqual([]), PATIENCE);
};
/** An account of its own at an exchange, with so many dollars. */
const fund = async (amount: number): Promise<string> => {
  const { _id } = await demo.call('create', 'exchanges', {}, {});
  const keys = { which: 'bitget', apiKey: 'k', secret: 's', password: 'p' };
  await demo.call('patch', 'exchanges', _id, keys, {});
  // Written straight to the record, as the amount is what the test decides and no setting of the
  // account.
  await server.backend.records('exchanges').patch(_id, { brought: { USDT: amount } });
  return _id;
};
const remove = (path: string, id?: string) => demo.call('remove', path, id, {});
/**
 * Matches errors by code and wording. 409 is the conflict thrown for what is in use or invested;
 * settings that can't work are refused with 400.
 */
const refusal = (message: RegExp, code = 409) => ({ code, message: expect.stringMatching(message) });

it('shares the money at an account among its bots: each claims what it can use, however many begin at once', async () => {
  const { strategyId } = await bot('Night shift');
  const exchangeId = await fund(1000);
  const live = { exchangeId, strategyId, dry_run: false, stake_currency: 'USDT', running: true };
  // `more` comes last, so that a test can replace what `live` has set.
  const make = (name: string, more: object): Promise<Trader> =>
    demo.call('create', 'traders', { ...live, name, ...more }, {});
  // Calls that have waited for a connection go out together.
  const few = { stake_amount: '20', max_open_trades: 5 };
  // Begun together on purpose: if two of them worked out their share from the same free money, it
  // would be claimed twice and the totals below would be too high.
  const [one, other, rest] = await Promise.all([
    make('A', few),
    make('B', few),
    make('C', { stake_amount: 'unlimited', tradable_balance_ratio: 50 }),
  ]);
  // The limit is stake times trades plus the fee: 20 * 5 * 1.001 = 100.1. The third has no limit
  // by its stake, so its ratio decides: half of 1000.
  const totalOf = async ({ _id }: Trader) => (await demo.call('get', 'traders', _id, {})).wallet.total;
  expect(await totalOf(one)).toBeCloseTo(100.1, 5);
  expect(await totalOf(other)).toBeCloseTo(100.1, 5);
  expect(await totalOf(rest)).toBeCloseTo(0.5 * 1000, 5);

  const all = { tradable_balance_ratio: 100, stake_amount: 'unlimited' };
  // It asks for everything and gets what the others leave: 1000 - 500 - 200.2 = 299.8. After that
  // the account is fully claimed, which is why the next bot finds nothing.
  expect(await totalOf(await make('D', all))).toBeCloseTo(500 - 2 * 100.1, 5);
  await expect(make('E', all)).rejects.toMatchObject({ message: 'There is no free USDT at "Bitget"' });
  await expect(make('E', { max_open_trades: 0 })).rejects.toMatchObject(
    refusal(/"Max Number of Open Trades" .* is 0/, 400),
  );
  // One that stands still claims only what its trades hold, and one that can use more gets the rest.
  await invest(server.backend, rest._id, 'ETH/USDT', 100);
  // Standing still, it claims nothing beyond its open trade, though its own total stays until
  // another bot takes the money over.
  await change(rest, { running: false });
  expect(await totalOf(rest)).toBeGreaterThan(490);
  // By its settings it could now use 100 * 5 * 1.001 = 500.5, but only 500 is left: 1000 less
  // 299.8 and 100.1 claimed by others and 100.1 in the open trade, fee included.
  await change(one, { stake_amount: '100' });
  expect(await totalOf(one)).toBeCloseTo(500, 5);
  // Its free money has gone to the other bot meanwhile, so it goes on with its open trade and next
  // to nothing besides.
  const again = await change(rest, { running: true });
  expect(again.trades!.open).toHaveLength(1);
  expect(again.wallet!.currencies[0]!.free).toBeCloseTo(0, 5);
  // One that can use less leaves to others what they need.
  await change(one, { stake_amount: 'unlimited', max_open_trades: 0 });
  await change(other, { stake_amount: '100' });
  expect(await totalOf(other)).toBeCloseTo(500.5, 5);
  expect(await totalOf(one)).toBeCloseTo(1000 - (500 - 2 * 100.1) - 100.1 - 500.5, 5);
});

it("leaves a bot's profit what it was when its money goes to others", async () => {
  const { strategyId } = await bot('Night shift');
  const live = { exchangeId: await fund(1000), strategyId, dry_run: false, stake_currency: 'USDT' };
  const make = (name: string, stake_amount: string): Promise<Trader> =>
    demo.call('create', 'traders', { ...live, name, stake_amount, max_open_trades: 5, running: true }, {});
  const { _id } = await make('Older', '190');
  const traded = await invest(server.backend, _id, 'ETH/USDT', 100);
  // Closes the trade by hand, with a known profit, instead of waiting for the bot to sell.
  const end = { is_open: false, close_timestamp: Date.now(), close_rate: 2 * traded.open_rate };
  await server.backend
    .records('trades')
    .patch(traded._id, { ...end, close_profit: 0.95, close_profit_abs: 95 });
  // Stopped, it no longer claims its free money. These figures are the ones to compare with later.
  const { performance, wallet } = await change({ _id }, { running: false });

  // Unlimited, so it takes over what the stopped bot has left unclaimed.
  await make('Newer', 'unlimited');
  const after = await demo.call('get', 'traders', _id, {});
  expect(after.wallet.total).toBeLessThan(wallet!.total / 2);
  // The money that went is booked as gone, while the capital that profits are measured against
  // stays. Were that capital lowered instead, the same 95 of profit would show as a larger
  // percentage.
  expect(after.performance.profit_closed_percent).toBe(performance!.profit_closed_percent);
});

it('keeps real money in sight: nothing takes it out of the books while trades are open', async () => {
  const trader = await invested('Binance dip buyer');
  await command(trader, 'stop'); // buys nothing new
  // Each of these would move the bot to other books or empty them, while the trade stays open at
  // the exchange.
  for (const changes of [{ stake_currency: 'BTC' }, { dry_run: true }, { reset: true }]) {
    await expect(change(trader, changes)).rejects.toMatchObject(refusal(/"Binance dip buyer".* still open/));
  }
  // Currency and mode are sent with the values they already have. Only a real difference counts as
  // leaving the books, so a form that sends all its fields still gets through.
  await change(trader, { stake_currency: 'USDT', dry_run: false, max_open_trades: 3 }); // the rest can be changed

  await expect(remove('traders', trader._id)).rejects.toMatchObject(refusal(/still open/));
  // Stopping is allowed, unlike the changes above, but it leaves a warning among the messages.
  await change(trader, { running: false });
  const [{ description }] = server.backend.records('messages').where({ title: `${trader.name} has stopped` });
  expect(description).toMatch(/^Attention: .* real money .* still open\. Nobody looks after/);
  await expect(remove('traders', trader._id)).rejects.toMatchObject(refusal(/still open/));
  // Running bots are looked for before open trades, so the refusal names the other bot at this
  // account and not the stopped one with the trade.
  await expect(remove('exchanges', trader.exchangeId)).rejects.toMatchObject(refusal(/Momentum/)); // which runs
  // No running bot is in the way here, so the check goes on to the open trades with real money.
  await expect(remove('strategies', trader.strategyId)).rejects.toMatchObject(refusal(/still open/));
  const kraken = (await bot('Kraken, for more bitcoin')).exchangeId;
  await expect(change(trader, { exchangeId: kraken })).rejects.toMatchObject(refusal(/still open/));
});

it('shows at the exchange account what its bots have bought and sold', async () => {
  const trader = await invested('Kraken, for more bitcoin');
  const { exchangeId } = trader;
  await command(trader, 'stop');
  const [{ _id, trade_id, base_currency: coin, amount }] = openTrades(trader);
  // Amounts of the traded coin and of bitcoin at the account. A coin that isn't listed counts as
  // 0, as it may be after the last of it was sold.
  const held = async () => {
    const { items } = await demo.call('create', 'exchanges/balance', { exchangeId, currency: 'USD' }, {});
    const amountOf = (one: string) =>
      items.find(({ symbol }: { symbol: string }) => symbol === `${one}/USDT`)?.amount ?? 0;
    return [amountOf(coin), amountOf('BTC')];
  };
  const [coins, bitcoin] = await held();
  await command(trader, 'force_exit', { tradeid: trade_id });
  // Waits for this one trade to close, not for an empty list, because the bot may hold others.
  await vi.waitFor(() => expect(openTrades(trader).map((one) => one._id)).not.toContain(_id), PATIENCE);
  const [left, gained] = await held();
  expect(left).toBeCloseTo(coins - amount, 8);
  expect(gained).toBeGreaterThan(bitcoin);

  // What a bot did while the machine slept is written down afterwards, when the account may have been asked already.
  const ledger = server.backend.records('trades');
  // A second closed trade like the first, without the `_id` so that it gets one of its own. Bought
  // and sold again, it changes the bitcoin at the account by its profit alone.
  const { _id: sold, ...trade } = ledger.one(_id)!;
  const late = await ledger.create(trade);
  expect((await held())[1]).toBeCloseTo(gained + trade.close_profit_abs!, 8);
  // Takes the made-up trade out of the books again and lets the bot go on.
  await ledger.remove(late._id);
  await command(trader, 'start');
});

it('gives a bot back what it had when it returns to a currency', async () => {
  const trader = await bot('Binance dip buyer');
  await change(trader, { running: true });
  await sellAll(trader);

  // Taken after everything is sold, so that no price can move the total between here and the
  // return.
  const { wallet, performance } = await change(trader, {});
  // The books are kept by currency: those in BTC hold no trades, while the ones in USDT wait
  // untouched.
  const away = await change(trader, { stake_currency: 'BTC', stake_amount: '0.01' });
  expect(away).toMatchObject({ wallet: { stake: 'BTC' }, performance: { trade_count: 0 } });
  const back = await change(trader, { stake_currency: 'USDT', stake_amount: 500 });
  expect(back.wallet!.total).toBeCloseTo(wallet!.total, 6);
  expect(back.performance!.profit_closed_percent).toBe(performance!.profit_closed_percent);
});

it('keeps count of real money while a bot trades something else, and begins anew with that', async () => {
  const trader = await bot('Binance dip buyer');
  await change(trader, { running: true });
  await sellAll(trader);
  const { wallet, performance } = await change(trader, {});
  // From here on the books are the simulated ones. What happens in them must not show up in the
  // count of real trades at the end.
  await change(trader, { dry_run: true, dry_run_wallet: 5000 });
  await invest(server.backend, trader._id, 'ETH/USDT');
  // A wallet of 1 can't have paid for the simulated trade, so these books begin again with 1 and
  // no trades.
  const small = await change(trader, { dry_run_wallet: 1 });
  expect(small).toMatchObject({ wallet: { total: 1 }, performance: { trade_count: 0 } });
  const live = await change(trader, { dry_run: false });
  expect(live.performance!.closed_trade_count).toBe(performance!.closed_trade_count);

  await change(trader, { dry_run: false, stake_currency: 'BTC', stake_amount: '0.01' });
  // The reset comes while the bot trades BTC but goes through its funds in each currency: what is
  // free there becomes the new starting capital. The USDT total therefore survives it, though the
  // trades behind it no longer count.
  await change(trader, { reset: true });
  const back = await change(trader, { stake_currency: 'USDT', stake_amount: 500 });
  expect(back.wallet!.total).toBeCloseTo(wallet!.total, 6);
});

it('ends simulated trades with the change that leaves them behind', async () => {
  const trader = await invested('Momentum on large coins');
  await command(trader, 'stop');
  // Asks for figures in the old currency, so that the last check has something to find gone.
  await command(trader, 'performance');
  const open = openTrades(trader);
  expect(open.length).toBeGreaterThan(0);
  await change(trader, { stake_currency: 'BTC', stake_amount: '0.01' });
  expect(openTrades(trader)).toEqual([]);
  // Simulated trades are closed by the change and stay on record. With real money the same change
  // is refused instead.
  expect(server.backend.records('trades').one(open[0]._id)).toMatchObject({ exit_reason: 'force_exit' });
  // Its page would show what pairs have brought in the other currency.
  expect((await demo.call('find', 'traders/pods/api', { traderId: trader._id })).total).toBe(0);
});

it('has no past with real money before it has had any', async () => {
  const trader = await bot('Night shift');
  // The chart follows the mode: the simulated balance has points, the real one has none until
  // there has been real money.
  const past = () => demo.call('find', 'series/balance', { traderId: trader._id, $chart: true });
  expect(await past()).not.toEqual([]);
  await change(trader, { dry_run: false });
  expect(await past()).toEqual([]);
  await change(trader, { dry_run: true });
});

it('begins anew with a simulated wallet that could not have paid for the open trades', async () => {
  const trader = await invested('Weekend scalper');
  // A larger wallet could have paid for the same trades, so the history stays. Only the smaller
  // one below makes the bot start over.
  const larger = await change(trader, { dry_run_wallet: 3000 });
  expect(larger.performance!.trade_count).toBeGreaterThan(0);
  const smaller = await change(trader, { dry_run_wallet: 100 });
  expect(smaller).toMatchObject({ wallet: { total: 100 }, performance: { trade_count: 0 } });
});

it('tells which bot was paused, and when it went on', async () => {
  const trader = await bot('Weekend scalper');
  // The name has characters with a meaning in HTML, to see them escaped in the descriptions below.
  await change(trader, { name: 'Scalps & <b>' });
  // The second stop finds the bot paused already and must leave it so.
  for (const action of ['stop', 'stop', 'start']) {
    await command(trader, action);
    expect(await bot('Scalps & <b>')).toMatchObject({ paused: action === 'stop' });
  }
  // Renamed before the events are read: they still have to tell the name the bot had when it was
  // paused.
  await change(trader, { name: trader.name });
  const { data } = await demo.call('find', 'traders/pods/events', { traderId: trader._id, event: 'status' });
  const told = data.map(({ description, status }: KeptEvent) => [description, status]);
  expect(told.slice(-2)).toEqual([
    ['Scalps &#38; &#60;b&#62; is paused', 'paused'],
    ['Scalps &#38; &#60;b&#62; trades again', 'running'],
  ]);
});

it('deletes the account of bots that stand still, which then can choose another one', async () => {
  const trader = await bot('Weekend scalper');
  await expect(remove('exchanges', trader.exchangeId)).rejects.toMatchObject(
    refusal(/"Bybit" is in use. Please stop "Weekend scalper" first/),
  );
  // Stopping is enough to free the account here. The record then loses its `exchangeId`, which
  // becomes an empty string.
  await change(trader, { running: false });
  await remove('exchanges', trader.exchangeId);
  expect(await bot('Weekend scalper')).toMatchObject({ exchangeId: '' });
  const okx = (await bot('OKX')).exchangeId;
  expect(await change(trader, { exchangeId: okx, running: true })).toMatchObject({
    exchange: { name: 'OKX' },
  });
});

it('trades no real money while the exchange account refuses it, and goes on afterwards', async () => {
  const trader = await invested('Kraken, for more bitcoin');
  const { _id } = trader;
  const account = (connected: boolean) =>
    server.backend.records('exchanges').patch(trader.exchangeId!, { connected });
  const ledger = () => server.backend.records('trades').where({ traderId: _id });
  // Room for up to 40 small trades, so that a bot that buys nothing is held back by the account
  // and not by its own limit.
  await change(trader, { stake_amount: '0.001', max_open_trades: 40 });
  await account(false);
  const [{ trade_id, _id: tradeId }] = openTrades(trader);
  await expect(command(trader, 'force_exit', { tradeid: trade_id })).rejects.toMatchObject(
    refusal(/refuses the connection/),
  );
  // Puts an exit request on the trade directly, past the refusal above. It has to stay pending
  // while the account refuses and be carried out once it is connected. It comes before the
  // snapshot, which would differ otherwise.
  await server.backend.records('trades').patch(tradeId, { close_rate_requested: 1 });
  const before = ledger();
  const refused = Date.now();
  // Collects the different values of `last` seen while polling. More than three mean that the bot
  // has kept working since the refusal, so unchanged trades are not just a sign of looking too
  // early.
  const looks = new Set<string>();
  await vi.waitFor(async () => {
    looks.add((await bot(trader.name)).trades!.last!);
    expect(looks.size).toBeGreaterThan(3);
  }, PATIENCE);
  expect(ledger()).toEqual(before);
  // The bot's trading time moves on although nothing was traded; it stays running but counts as
  // unhealthy.
  expect(server.backend.records('traders/pods').one(_id)!.tradedUntil).toBeGreaterThan(refused);
  expect(await bot(trader.name)).toMatchObject({ running: true, healthy: false });

  await account(true);
  await vi.waitFor(() => expect(ledger().find((one) => one._id === tradeId)!.is_open).toBe(false), PATIENCE);
  expect(await bot(trader.name)).toMatchObject({ healthy: true });
});

it('lets a running bot turn to real money only at an account that is connected', async () => {
  const trader = await bot('OKX');
  const { strategyId } = await bot('Night shift');
  const funds = { USDT: { given: 100, gone: 0 } };
  // Gives the bot real funds from before, directly in its record, since `funds` is not among the
  // settings that a user may send.
  await server.backend.records('traders').patch(trader._id, { funds });
  const wallet = { stake_currency: 'USDT', stake_amount: '20', dry_run_wallet: 1000 };
  await change(trader, { ...wallet, strategyId, running: true });
  const { _id } = await invest(server.backend, trader._id, 'ETH/USDT');
  const live = change(trader, { dry_run: false });
  await expect(live).rejects.toMatchObject({ message: expect.stringContaining('"OKX" is not connected') });
  // The refusal has to come before simulated trades are ended; otherwise a change that fails would
  // still have closed them.
  expect(server.backend.records('trades').one(_id)!.exit_reason).not.toBe('force_exit');
});

it.each([1500, 50])(
  'keeps its history at another account, where it trades with its share of %s',
  async (amount) => {
    const trader = await bot('Binance dip buyer');
    await change(trader, { running: true });
    await sellAll(trader);
    const { performance } = await change(trader, { running: false });
    const exchangeId = await fund(amount);

    // The real money stays behind at the old account, and a bot that stands still is given none at
    // the new one.
    expect((await change(trader, { exchangeId })).wallet!.total).toBe(0);
    const moved = await change(trader, { running: true });
    // A start gives it its share of the new balance, 1425 of 1500 or 47.5 of 50, whatever it had
    // before. The count of closed trades moves along.
    expect(moved.wallet!.total).toBeCloseTo(0.95 * amount, 5);
    expect(moved.performance!.closed_trade_count).toBe(performance!.closed_trade_count);
  },
);
