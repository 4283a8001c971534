import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { io, type Socket } from 'socket.io-client';
import { afterAll, beforeAll, expect, onTestFinished, vi } from 'vitest';
import { tokenOf } from '../src/records/ledger-trade.ts';
import { openAreas } from './areas.ts';
import { Backend, type Settings } from './core/backend.ts';
import { openTrade, type LedgerTrade } from './traders/bots/ledger.ts';
import { settingsOf } from './traders/traders.ts';
import { USUAL_FEE } from './world/engine/stakes.ts';
import { priceOf, TIMEFRAMES } from './world/market.ts';

export const DEMO = { email: 'demo@zentaro.local', password: 'demo-Passw0rd' };
export const ADMIN = { email: 'admin@zentaro.local', password: 'demo-Passw0rd' };

/** How long a test waits for what will come, in milliseconds: a busy machine needs its time. */
export const PATIENCE = 180_000;

/** A back end of a test's own, on any free port and in memory unless told otherwise. */
export async function startBackend(settings: Partial<Settings> = {}) {
  const log: string[] = [];
  const backend = new Backend({
    port: 0,
    folder: ':memory:',
    speed: 50,
    site: 'http://site.test',
    demoPassword: DEMO.password,
    pastDays: 30,
    anonymousDomain: 'anonymous.zentaro.local',
    log: (line) => log.push(line),
    logCalls: true,
    ...settings,
  });
  await openAreas(backend);
  const port = await backend.start();
  return { backend, port, log, url: `http://127.0.0.1:${port}`, stop: () => backend.stop() };
}

export type Server = Awaited<ReturnType<typeof startBackend>>;

/**
 * A back end for the tests of a file, with a client that nobody has signed in with and one for each demo account.
 * All are there before the first test. What `prepare` does is done before anybody connects.
 */
export function useBackend(settings: Partial<Settings> = {}, prepare?: (server: Server) => void) {
  const server = {} as Server;
  const clients = { visitor: {} as Client, demo: {} as Client, admin: {} as Client };
  beforeAll(async () => {
    Object.assign(server, await startBackend(settings));
    prepare?.(server);
    for (const client of Object.values(clients)) Object.assign(client, await connect(server.port));
    await clients.demo.signIn(DEMO);
    await clients.admin.signIn(ADMIN);
  });
  afterAll(async () => {
    for (const { socket } of Object.values(clients)) socket?.close();
    await server.stop?.();
  });
  return { server, ...clients };
}

/** An empty folder, which goes when the test has ended: for back ends that follow each other on the same records. */
export function newFolder(): string {
  const folder = mkdtempSync(join(tmpdir(), 'zentaro-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  return folder;
}

/** An account can't be deleted while bots trade with it. */
export async function stopTraders(backend: Backend, exchangeId: string): Promise<void> {
  const traders = backend.records('traders');
  for (const { _id } of traders.where({ exchangeId })) await traders.patch(_id, { running: false });
}

/** Has a bot hold something, for which its own rules may wait for hours. */
export async function invest(
  backend: Backend,
  traderId: string,
  pair: string,
  stake = 20,
): Promise<LedgerTrade> {
  const trader = backend.records('traders').one(traderId)!;
  const ledger = backend.records('trades');
  const { userId, exchangeId, strategyId = '' } = trader;
  const { dry_run, stake_currency } = settingsOf(trader);
  const origin = { userId, traderId, exchangeId, strategyId, dry_run, stake_currency };
  const more = { exchange: trader.which ?? '', strategy: tokenOf(strategyId), timeframe: '1h' };
  const trade_id = 1 + ledger.where({ traderId }).length;
  const begun = { pair, stake, fee: USUAL_FEE, time: Date.now(), rate: priceOf(pair) };
  return ledger.create(openTrade({ ...origin, ...more, trade_id }, begun));
}

/** Waits until all running bots have traded up to the newest candle. */
export function haveCaughtUp(backend: Backend): Promise<void> {
  return vi.waitFor(() => {
    for (const { strategy, tradedUntil } of backend.records('traders/pods').all())
      expect(Date.now() - tradedUntil).toBeLessThan(TIMEFRAMES[strategy!.interval]!);
  }, PATIENCE);
}

export interface Client {
  /** Sends a message as the protocol has it and resolves with the result, or rejects with the error record. */
  call<T = any>(method: string, path: unknown, ...args: unknown[]): Promise<T>;
  signIn(account: { email: string; password: string }): Promise<string>;
  /** Of the latest sign-in, for calls that don't go through the socket. */
  token: string;
  events: [name: string, record: any][];
  socket: Socket;
}

export async function connect(port: number): Promise<Client> {
  // Unpacking large answers takes Node's few threads, which a busy machine may not give it in time.
  const socket = io(`http://127.0.0.1:${port}`, {
    transports: ['websocket'],
    forceNew: true,
    perMessageDeflate: false,
  } as never);
  const events: Client['events'] = [];
  socket.onAny((name, record) => events.push([name, record]));
  await new Promise((resolve) => socket.once('connect', () => resolve(undefined)));
  const call: Client['call'] = (method, path, ...args) =>
    new Promise((resolve, reject) => {
      const waiting = setTimeout(() => reject(new Error(`no answer to ${method} ${String(path)}`)), PATIENCE);
      socket.emit(method, path, ...args, (error: unknown, result: never) => {
        clearTimeout(waiting);
        if (error) reject(error);
        else resolve(result);
      });
    });
  const client: Client = {
    call,
    async signIn(account) {
      const session = await call('create', 'authentication', { strategy: 'local', ...account }, {});
      return (this.token = session.accessToken);
    },
    token: '',
    events,
    socket,
  };
  return client;
}
