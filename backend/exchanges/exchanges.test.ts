import { expect, it, vi } from 'vitest';
import { DAY, HOUR } from '../../src/records/time.ts';
import { ADMIN, connect, DEMO, startBackend, stopTraders, useBackend, type Client } from '../testing.ts';
import { dollarPrice, fiatRate } from '../world/market.ts';
import { upToDate, withCandles } from './exchanges.ts';

const { server, visitor, demo, admin } = useBackend();

const list = async (client = demo) => (await client.call('find', 'exchanges', {})).data;
/** What a client was told of exchanges; other areas have news at any moment. */
const told = (client: Client) => client.events.filter(([name]) => name.startsWith('exchanges'));
const add = async () => (await demo.call('create', 'exchanges', {}, {}))._id;
const change = (id: string, data: object) => demo.call('patch', 'exchanges', id, data, {});
const run = (path: string, data: object, client = demo) => client.call('create', path, data, {});

it('connects an account once the exchange has all credentials, and never tells them', async () => {
  const id = await add();
  const chosen = await change(id, { which: 'okx', requiredCredentials: [], connected: true });
  expect(chosen).toMatchObject({ name: 'OKX', connected: false, avatar: expect.stringContaining('okx') });
  expect(chosen.requiredCredentials).toEqual(['apiKey', 'secret', 'password']);

  const incomplete = await change(id, { name: 'Mine', apiKey: 'KEY-1', secret: 'SECRET-1' });
  expect(incomplete).toMatchObject({ connected: false, apiKey: expect.any(String) });
  expect(incomplete.password).toBeUndefined();
  expect(await change(id, { password: 'WORD-1' })).toMatchObject({ connected: true, name: 'Mine' });
  expect(await change(id, { name: 'Renamed' })).toMatchObject({ connected: true });

  const kept = [...server.backend.store.load('exchanges')];
  expect(JSON.stringify([demo.events, await list(), server.log, kept])).not.toMatch(/KEY-1|SECRET-1|WORD-1/);
  await expect(change(id, { which: 'kraken' })).rejects.toMatchObject({ code: 400 });
  const atOnce = { which: 'binance', apiKey: 'KEY-1', secret: 'SECRET-1' };
  expect(await demo.call('create', 'exchanges', atOnce, {})).toMatchObject({ connected: true });
});

it('lists all accounts, however many there are', async () => {
  const added = await Promise.all(Array.from({ length: 101 }, add));
  expect((await list()).map(({ _id }: { _id: string }) => _id)).toEqual(expect.arrayContaining(added));
  await Promise.all(added.map((id) => demo.call('remove', 'exchanges', id, {})));
});

it('shows an account to nobody else, whatever they ask for', async () => {
  const [{ _id: exchangeId, which }] = await list();
  const own = new Set((await list()).map((account: { _id: string }) => account._id));
  const seen = await admin.call('find', 'exchanges', { $sort: { name: 1 }, $limit: 500 });
  expect(seen.data.filter((account: { _id: string }) => own.has(account._id))).toEqual([]);
  for (const attempt of [
    () => admin.call('get', 'exchanges', exchangeId, {}),
    () => admin.call('patch', 'exchanges', exchangeId, { name: 'x' }, {}),
    () => admin.call('remove', 'exchanges', exchangeId, {}),
    () => run('exchanges/balance', { exchangeId, currency: 'USD' }, admin),
    () => run('exchanges/ticker', { exchangeId, symbol: 'BTC/USDT' }, admin),
    () => run('exchanges/download', { exchangeId, nonce: 'n' }, admin),
  ]) {
    await expect(attempt()).rejects.toMatchObject({ code: 404 });
  }
  await change(exchangeId, { name: `${String(which)} renamed` });
  expect(told(admin)).toEqual([]);
});

it('repeats no long mark in each line about a download', async () => {
  const download = { exchangeId: (await list())[0]._id, nonce: 'x'.repeat(65) };
  await expect(run('exchanges/download', download)).rejects.toMatchObject({ message: /64 characters/ });
});

it('keeps pairs in one form', async () => {
  const id = await add();
  const sent = ['btc/usdt', { left: 'ETH', right: 'USDT' }];
  const pairs = [
    { left: 'BTC', right: 'USDT' },
    { left: 'ETH', right: 'USDT' },
  ];
  expect(await change(id, { whitelist: sent, blacklist: sent })).toMatchObject({
    whitelist: pairs,
    blacklist: pairs,
  });
  for (const pair of [
    'BTCUSDT',
    'BTC/',
    'A/B/C',
    'BTC/USDT',
    { left: 'BTC' },
    { left: 'ETH', right: 'USDT' },
    7,
  ]) {
    await expect(change(id, { whitelist: [...sent, pair] }), JSON.stringify(pair)).rejects.toMatchObject({
      code: 400,
    });
  }
  await change(id, { which: 'okx' });
  await expect(change(id, { whitelist: [...sent, 'BTC/USTD'] })).rejects.toMatchObject({
    code: 422,
    message: 'BTC/USTD is not traded at this exchange',
  });
  expect((await demo.call('get', 'exchanges', id, {})).whitelist).toEqual(pairs);
});

it('values an account at the prices of the market, in the asked currency, before it answers', async () => {
  const [{ _id: exchangeId }] = (await demo.call('find', 'exchanges', { which: 'binance' })).data;
  await run('exchanges/balance', { exchangeId, currency: 'JPY' });
  const { balances } = await demo.call('get', 'exchanges', exchangeId, {});
  let sum = 0;
  for (const { symbol, amount, fiat } of balances.items) {
    const value = amount * dollarPrice(symbol.split('/')[0]) * fiatRate('JPY')!;
    expect(fiat / value, symbol).toBeCloseTo(1, 2);
    sum += fiat;
  }
  expect(balances.sum).toBeCloseTo(sum);
  expect((balances.total * dollarPrice('BTC') * fiatRate('JPY')!) / sum).toBeCloseTo(1, 2);
  const refused = run('exchanges/balance', { exchangeId, currency: 'constructor' });
  await expect(refused).rejects.toMatchObject({ code: 400 });
});

it('values what is held, and what bots report, in the currency that the user has chosen last', async () => {
  const choose = async (displayCurrency: string) => {
    const [{ _id }] = (await demo.call('find', 'users', {})).data;
    await demo.call('patch', 'users', _id, { displayCurrency }, {});
    const [account] = (await demo.call('find', 'exchanges', { which: 'kraken' })).data;
    const { data: bots } = await demo.call('find', 'traders', {});
    return { balances: account.balances, bots: bots.map((bot: any) => bot.fiat_display_currency) };
  };
  const dollars = await choose('USD');
  const yen = await choose('JPY');
  expect(yen.balances.sum / dollars.balances.sum / fiatRate('JPY')!).toBeCloseTo(1, 2);
  expect(yen.balances.updatedAt).toBe(dollars.balances.updatedAt);
  expect(yen.bots).toEqual(dollars.bots.map((currency?: string) => currency && 'JPY'));
  const coin = await choose('BTC');
  expect((coin.balances.sum * dollarPrice('BTC')) / dollars.balances.sum).toBeCloseTo(1, 2);
  expect((await choose('USD')).balances.sum / dollars.balances.sum).toBeCloseTo(1, 2);
});

it('downloads candles: progress on the way, the inventory with the answer', async () => {
  const [{ _id: exchangeId, downloaded: none }] = (await demo.call('find', 'exchanges', { which: 'okx' }))
    .data;
  expect(none).toBeUndefined();
  await change(exchangeId, { whitelist: ['BTC/USDT', 'SOL/USDT'] });
  const download = (overrides: object) => run('exchanges/download', { exchangeId, nonce: 'n-1', overrides });
  const year = new Date().getUTCFullYear() - 1;
  await download({ timeframes: ['4h', '1h'], timerange: `${year}0401-${year}0430` });
  await download({ timeframes: ['1h'], timerange: `${year}0301-${year}0310` });

  const { downloaded } = await demo.call('get', 'exchanges', exchangeId, {});
  expect(Object.keys(downloaded.pairs)).toEqual(['1h', '4h']);
  const range = {
    from: `${year}-03-01T00:00:00.000Z`,
    to: `${year}-05-01T00:00:00.000Z`,
    size: 61 * 24 * 48,
  };
  expect(downloaded.pairs['1h']).toEqual([
    { key: 'BTC/USDT', ...range },
    { key: 'SOL/USDT', ...range },
  ]);
  expect(downloaded.sizes).toHaveLength(2);

  const told = demo.events.filter(([name]) => name === 'exchanges/download/webhooks created');
  expect(told.map(([, { finished }]) => finished)).toEqual([false, false, true, false, false, true]);
  for (const overrides of [{ timeframes: ['7m'] }, { timerange: 'x' }, { timerange: '20260301-20260201' }]) {
    await expect(download(overrides), JSON.stringify(overrides)).rejects.toMatchObject({ code: 400 });
  }

  await stopTraders(server.backend, exchangeId);
  await demo.call('remove', 'exchanges', exchangeId, {});
  expect(await demo.call('find', 'exchanges/download/webhooks', { exchangeId })).toMatchObject({ total: 0 });
});

it("goes on with a range until its last day is over on the user's clock", async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  vi.setSystemTime('2047-01-07T08:00Z');
  const { backend, port, stop } = await startBackend();
  const client = await connect(port);
  try {
    await client.signIn(DEMO);
    const [{ _id: exchangeId }] = await list(client);
    const [{ _id: user }] = (await client.call('find', 'users', {})).data;
    const lastOfTomorrow = async (timezone: string, timeframe: string) => {
      await client.call('patch', 'users', user, { timezone }, {});
      const overrides = { timeframes: [timeframe], timerange: '20470105-20470106' };
      await run('exchanges/download', { exchangeId, overrides }, client);
      const { downloaded } = backend.records('exchanges').one(exchangeId)!;
      return upToDate(downloaded!, Date.parse('2047-01-08T08:00Z')).pairs![timeframe]![0]!.to;
    };
    // There it is ten in the evening of the 6th.
    expect(await lastOfTomorrow('Pacific/Honolulu', '3m')).toBe('2047-01-08T08:00:00.000Z');
    expect(await lastOfTomorrow('Europe/London', '8h')).toBe('2047-01-07T00:00:00.000Z');
    // Nobody knows where that is.
    expect(await lastOfTomorrow('at home', '2h')).toBe('2047-01-08T08:00:00.000Z');
  } finally {
    client.socket.close();
    await stop();
    vi.useRealTimers();
  }
});

it('adds candles as they close, unless the range was given an end', () => {
  const now = Date.now();
  const wish = { pairs: ['BTC/USDT'], timeframes: ['1h'], from: now - 10 * DAY };
  const later = now + 2 * DAY;
  const afterwards = (to: number) => upToDate(withCandles(undefined, { ...wish, to }), later);
  const lastHour = new Date(later - (later % HOUR)).toISOString();
  const open = afterwards(Infinity);
  expect(open.pairs!['1h']).toMatchObject([{ to: lastHour, size: 12 * 24 * 48 }]);
  expect(open.updatedAt).toBe(lastHour);
  const ended = afterwards(now - DAY);
  expect(ended.pairs!['1h']).toMatchObject([{ to: new Date(now - DAY).toISOString(), size: 9 * 24 * 48 }]);
});

it('tells everybody which exchanges there are, each with a market', async () => {
  const { data } = await visitor.call('find', 'marketplaces', { $limit: 150, $sort: { name: 1 } });
  expect(data.length).toBeGreaterThan(90);
  for (const { alias, requiredCredentials } of data) {
    const query = { exchange: alias, $select: ['_id', 'bases', 'quotes', 'pairs'] };
    const { data: markets } = await demo.call('find', 'markets', query);
    expect(Object.keys(markets[0].pairs)[0], alias).toMatch(/^(BTC|ETH)\//);
    // New bots watch as many.
    const crossed = Object.keys(markets[0].pairs).filter((pair) => pair.endsWith('/BTC'));
    expect(crossed.length, alias).toBeGreaterThanOrEqual(30);
    // The dashboard begins with it, at the exchange of the first trader.
    expect(markets[0].pairs, alias).toHaveProperty('BTC/USDT');
    expect(Object.values(requiredCredentials), alias).toContain(true);
  }
});

it('sends the forming candle to whoever follows a market, and to nobody else', async () => {
  const other = await connect(server.port);
  await other.signIn(ADMIN);
  const bitcoin = { exchange: 'binance', pair: 'BTC/USDT', timeframe: '1h' };
  const past = await demo.call('find', 'exchanges/ohlcv', { ...bitcoin, limit: 60 });
  expect(past).toHaveLength(60);
  expect(past[59].time - past[0].time).toBe(59 * 3600);
  expect(past[59].close / dollarPrice('BTC')).toBeCloseTo(1, 3);

  const sent = () =>
    demo.events.filter(([name]) => name === 'exchanges/ohlcv candle').map(([, candle]) => candle);
  await run('exchanges/ohlcv', bitcoin);
  await expect.poll(sent).toContainEqual(expect.objectContaining({ ...bitcoin, time: past[59].time }));
  const ether = { ...bitcoin, pair: 'ETH/USDT' };
  await run('exchanges/ohlcv', ether);
  await demo.call('remove', 'exchanges/ohlcv', null, bitcoin); // comes late: another market is followed by now
  await expect.poll(() => sent().at(-1)).toMatchObject(ether);
  await demo.call('remove', 'exchanges/ohlcv', null, ether);
  const count = sent().length;
  await server.backend.clock.wait(5000);
  expect(sent()).toHaveLength(count);
  expect(told(other)).toEqual([]);

  await expect(run('exchanges/ohlcv', { ...bitcoin, pair: 'constructor' })).rejects.toMatchObject({
    code: 400,
  });
  other.socket.close();
});
