import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { io, type Socket } from 'socket.io-client';
import { afterAll, beforeAll, onTestFinished } from 'vitest';
import { openAreas } from './areas.ts';
import { Backend, type Settings } from './core/backend.ts';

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
