import { AsyncLocalStorage } from 'node:async_hooks';
import { isIPv6 } from 'node:net';
import { setImmediate as othersHadTheirTurn, setTimeout as pause } from 'node:timers/promises';
import errors from '@feathersjs/errors';
import type { Data, GuardedParams } from '../rights.ts';
import { Mutex } from './mutex.ts';

// A concurrency limit: how many calls a caller may have under way, and whose begins next.

/** How many may be at once. An open page has a dozen at most: they end within milliseconds. */
const MOST = { account: 200, visitor: 50 };

/**
 * In bytes: with more than this still to be sent to a caller, their next call waits, but not for ever. No page asks for
 * as much, so that nobody's bot is stopped late on a slow line.
 */
const MOST_UNSENT = 5_000_000;
const LONGEST_WAIT = 10_000;
const LOOK = 20;
/** After a visitor's write: what anybody can send stays for ever, and would fill the memory within minutes. */
const REST = 100;

/** Whose call it is that runs, and from where; nobody's where the server itself has begun. */
const running = new AsyncLocalStorage<{ caller: string; address: string }>();
export const currentCaller = (): string | undefined => running.getStore()?.caller;
export const currentAddress = (): string | undefined => running.getStore()?.address;

/** How many calls wait for their beginning, of all callers. */
let beginning = 0;
const MOST_TURNS = 100;

/** For what keeps everybody waiting: ends when the calls that have arrived have begun, or at least many of them. */
export async function othersHaveBegun(): Promise<void> {
  // One may only have arrived in the first turn.
  for (let turn = 0; turn < 2 || (beginning && turn < MOST_TURNS); turn++) await othersHadTheirTurn();
}

interface Caller {
  calls: number;
  /** When the next call may begin. */
  next: Promise<void>;
}

/**
 * Looks after the calls that are under way, so that nobody can keep everything busy alone. Of those that come from one
 * address together one begins after the other, however many accounts they are of: in between others are answered. And
 * of each account's, the next begins when long answers have left the memory.
 */
export class ConcurrencyLimit {
  /** By account, and for visitors by address: each may open as many connections as they like. */
  private readonly callers = new Map<string, Caller>();
  private readonly addresses = new Mutex();

  async run(params: GuardedParams, call: () => Promise<void>, isWrite = false): Promise<void> {
    const address = networkOf(params.headers);
    const key = params.account?._id ?? address;
    const caller = this.callers.get(key) ?? { calls: 0, next: Promise.resolve() };
    if (caller.calls >= (params.account ? MOST.account : MOST.visitor))
      throw new errors.TooManyRequests('Too much was asked at once. Please try again in a moment.');
    this.callers.set(key, caller);
    caller.calls++;
    beginning++;
    const turn = caller.next.then(() => this.addresses.run(address, othersHadTheirTurn));
    caller.next = turn.then(() => (isWrite && !params.account ? pause(REST) : leave(params)));
    try {
      await turn;
      beginning--;
      await running.run({ caller: key, address }, call);
    } finally {
      caller.calls--;
      void caller.next.then(() => {
        if (!caller.calls) this.callers.delete(key);
      });
    }
  }
}

/** Ends when most of what is on its way to the caller has left. */
async function leave({ unsent }: GuardedParams): Promise<void> {
  const latest = Date.now() + LONGEST_WAIT;
  while (unsent && unsent() > MOST_UNSENT && Date.now() < latest) await pause(LOOK);
}

/** Where a request came from, as the site has seen it; what stands before that is only claimed. */
export function addressOf(headers: Data = {}): string {
  return String(headers['x-forwarded-for']).split(',').at(-1)!.trim();
}

/** Whom limits take for one caller: an IPv6 line comes with more addresses than anybody can count, which begin alike. */
export function networkOf(headers: Data = {}): string {
  const address = addressOf(headers).replace(/^::ffff:(?=[\d.]+$)/i, '');
  if (!isIPv6(address)) return address;
  const [start = [], end = []] = address.split('::').map((part) => part.split(':'));
  const zeros = Array<string>(8 - start.length - end.length).fill('0');
  return [...start, ...zeros, ...end].slice(0, 4).join(':');
}

/** How many bytes a socket still has to send: what waits for its transport, and what that has taken. */
export function unsentTo(socket: object): number {
  const { writeBuffer, transport } = socket as {
    writeBuffer: { data?: string }[];
    transport: { socket?: { bufferedAmount?: number } };
  };
  const waiting = writeBuffer.reduce((sum, { data = '' }) => sum + data.length, 0);
  return waiting + (transport.socket?.bufferedAmount ?? 0);
}
