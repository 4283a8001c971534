import { isPlatformBrowser } from '@angular/common';
import { effect, inject, PLATFORM_ID, Service } from '@angular/core';
import { NotAuthenticated, Unavailable } from '@feathersjs/errors';
import type { HookContext, NextFunction } from '@feathersjs/feathers';
import socketio from '@feathersjs/socketio-client';
import { io, type Socket } from 'socket.io-client';
import { currentTime } from '../../kit/clock/current-time';
import { environment } from '../environment';
import { takeEarly } from '../session/early-answers';
import { hasSession, readToken, TOKEN_KEY } from '../session/token';
import { recordsOf } from '../store/queries';
import { createClient, type BackendApp, type Connection } from '../zentaro-client';
import { UNREACHABLE } from './failure';
import { withoutNulls } from './without-nulls';

/**
 * One answer with a part of a list. Other pages: `TraderPage` and its like are the state of a big screen, which provides
 * it to its parts, and `PAGES` are the addresses of the public site.
 */
export interface Page<T> {
  total: number;
  limit: number;
  skip: number;
  data: T[];
}

type Kept = { _id: string };

/** A call waits this long for the connection to come back, then fails without having been sent. */
const PATIENCE = 10_000;
/** Once the socket could bring it, too, an early answer is waited for so long. */
const EARLY_PATIENCE = 2000;
/** So long the line belongs to what the page still lacks; what it has is read again after that. */
const FIRST_READS = 3000;
/** A call that was sent waits this long for its answer. */
export const ANSWER_TIMEOUT = 30_000;

/** How the socket ends calls whose answer it has given up. */
const LOST = ['socket has been disconnected', 'operation has timed out'];

/** The one holder of the real-time client and its socket. */
@Service()
export class BackendService {
  readonly app: BackendApp;
  /** Stands around each call once there is a connection, and before it waits for the session. */
  around = (_call: HookContext, next: NextFunction): Promise<void> => next();

  constructor() {
    const isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
    const socket = io(environment.api.ws || undefined, {
      autoConnect: isBrowser,
      reconnection: environment.api.reconnection,
      reconnectionDelay: 500,
      reconnectionDelayMax: 3000,
      // Calls have given up by then. A new attempt tells the user, and has them made again once it succeeds.
      timeout: PATIENCE,
      transports: ['websocket'],
      ackTimeout: ANSWER_TIMEOUT,
    });
    const transport = socketio(socket) as unknown as Connection;
    const connection: Connection = Object.assign((app: Parameters<Connection>[0]) => {
      transport(app);
      // Before anything else, also the wait for a pending authentication.
      app.hooks([
        readOthers,
        ...(isBrowser ? [answerEarly(socket)] : []),
        (context: HookContext, next: NextFunction) => whenConnected(socket, context).then(next),
        (context: HookContext, next: NextFunction) => this.around(context, next),
      ]);
    }, transport);
    this.app = createClient(connection, { storageKey: TOKEN_KEY });

    // The manager knows of reconnections, the rest of the client asks the socket.
    let attempts = 0;
    const tell = (event: string) => socket.listeners(event).forEach((listener) => listener(attempts));
    const attempt = (count: number) => {
      attempts = count;
      tell('reconnect_attempt');
    };
    socket.io.on('reconnect_attempt', attempt);
    socket.io.on('open', () => {
      if (attempts) tell('reconnect');
      attempts = 0;
    });
    // An attempt that was given up would keep its place in the browser, which opens one after the other for all windows.
    socket.io.on('error', () => socket.io.engine.transport.close());
    // After a sleep, a page that asks for nothing would go on as if it still heard the server.
    if (isBrowser)
      effect(() => {
        currentTime();
        if (socket.connected && !document.hidden) socket.io.engine._hasPingExpired();
      });
    // Before whoever asked, or listens, reads anything of it.
    this.app.hooks({
      after: { all: [({ result }: HookContext) => void withoutNulls(result)] },
      error: { all: [nameLostConnection], remove: [countAsRemoved] },
    });
    socket.onAny((_event, record) => withoutNulls(record, true));
    socket.on('disconnect', (reason) => {
      this.app.emit('disconnect', reason);
      // A server that shuts down says goodbye, and the socket would take that as final.
      if (reason !== 'io server disconnect' || !environment.api.reconnection) return;
      setTimeout(() => {
        attempt(1);
        socket.connect();
      }, 500);
    });
  }

  /** The path's service for callers that only read lists. */
  wrapService<T = unknown>(path: string): { find(params: { query: object }): Promise<Page<T> | T[]> } {
    return this.app.service(path) as never;
  }
}

function nameLostConnection(context: HookContext): void {
  if (LOST.includes(context.error?.message))
    context.error = Object.assign(new Unavailable(UNREACHABLE), { sent: true });
}

/** What another window has removed before is gone, as it was to be. */
function countAsRemoved(context: HookContext): void {
  if (context.id && context.error?.code === 404) context.result = { _id: context.id };
}

/**
 * A service may hand out fewer records at once than were asked for: the others follow. A list for which no number is
 * named is wanted whole, since sums are made of it, and the next page of a table begins after what this one should hold.
 */
async function readOthers(context: HookContext, next: NextFunction): Promise<void> {
  const { app, method, path, params } = context;
  await next();
  if (method !== 'find' || !Array.isArray(context.result?.data) || !context.result.data.length) return;
  const { total = 0, data } = context.result as Page<Kept>;
  const { $limit = Infinity, $skip = 0 } = params.query ?? {};
  if (data.length >= Math.min($limit, total - $skip)) return;
  const rest = { $skip: $skip + data.length, ...($limit < Infinity && { $limit: $limit - data.length }) };
  const others: Page<Kept> = await app.service(path).find({ query: { ...params.query, ...rest } });
  // What is new meanwhile moves the others on: none may count twice.
  const known = new Set(data.map(({ _id }) => _id));
  data.push(...recordsOf(others).filter(({ _id }) => !known.has(_id)));
}

/**
 * What the page's first script has asked for is here before the socket is. What changes until then is announced to
 * nobody: whoever follows the path hears `missed` once the socket is there, and reads it again.
 */
function answerEarly(socket: Socket) {
  const connected = new Promise<void>((resolve) => socket.once('connect', resolve));
  const pause = (time: number) => new Promise<void>((resolve) => setTimeout(resolve, time));
  return async (context: HookContext, next: NextFunction): Promise<void> => {
    const { method, path, params } = context;
    const early = method === 'find' && takeEarly(path, params.query);
    const answer = early && (await Promise.race([early, connected.then(() => pause(EARLY_PATIENCE))]));
    if (!answer) return next();
    context.result = answer;
    void Promise.all([connected, pause(FIRST_READS)]).then(() =>
      socket.listeners(`${path} missed`).forEach((listener) => listener()),
    );
  };
}

/**
 * Nothing is sent before the socket is up. Otherwise what was called meanwhile would reach the server
 * ahead of the authentication, or a write would happen minutes after the user gave it up. Only a kept token
 * waits for as long as it takes, unless its session ends meanwhile.
 */
async function whenConnected(socket: Socket, { path, data }: HookContext): Promise<void> {
  // After a sleep, the socket still counts as connected until somebody looks when the server was last heard.
  if (socket.connected && !socket.io.engine._hasPingExpired()) return;
  const isKeptToken = path === 'authentication' && data?.strategy === 'jwt';
  await new Promise<void>((resolve, reject) => {
    const giveUp = () => {
      socket.off('connect', connected);
      reject(new Unavailable(UNREACHABLE));
    };
    const timer = isKeptToken ? undefined : setTimeout(giveUp, PATIENCE);
    const connected = () => {
      clearTimeout(timer);
      resolve();
    };
    socket.once('connect', connected);
  });
  if (!isKeptToken) return;
  if (!hasSession()) throw new NotAuthenticated('The session has ended');
  // With a new password, another tab has put a new token in place of the one that was to be shown.
  const kept = localStorage.getItem(TOKEN_KEY)!;
  if (readToken(kept)?.sub === readToken(data.accessToken)?.sub) data.accessToken = kept;
}
