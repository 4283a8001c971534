import type { IncomingMessage, ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { AuthenticationService } from '@feathersjs/authentication';
import errors from '@feathersjs/errors';
import { feathers, type FeathersService, type HookContext, type NextFunction } from '@feathersjs/feathers';
import {
  bodyParser,
  cors,
  errorHandler,
  koa,
  rest,
  type Application as KoaApplication,
} from '@feathersjs/koa';
import socketio from '@feathersjs/socketio';
import { SlowRequests, lengthOf } from './limits/slow-requests.ts';
import { Channels } from './channels.ts';
import { unsentTo } from './limits/concurrency-limit.ts';
import { Clock } from './clock.ts';
import { Collection, type Keeping, type Stored } from './collection.ts';
import { originCheck, isPath, refuseMalformed } from './request-checks.ts';
import { Interrupted } from './interrupted.ts';
import { select, type Query } from './query.ts';
import type { Path, Records } from './records.ts';
import { guard, shown, type Account, type Data, type GuardedParams, type Rules } from './rights.ts';
import { Quotas } from './limits/quotas.ts';
import { Store } from './store.ts';
import { Mutex } from './limits/mutex.ts';

export interface Settings {
  /** 0 takes any free port. */
  port: number;
  /** Where the data is kept; `:memory:` keeps nothing. */
  folder: string;
  /** Factor on all simulated waiting. */
  speed: number;
  /** Address of the client, for links in mails and the way back from a sign-in page. */
  site: string;
  /** Origins of pages that come from elsewhere, such as the desktop window's. */
  origins?: readonly string[];
  /** A new password for the two demo accounts; without it they keep theirs. */
  demoPassword?: string | undefined;
  /**
   * How many days the runs test that the demo accounts have behind them, and for how long their bots have traded at most;
   * computing them takes seconds.
   */
  pastDays?: number;
  /** Mail domain of the accounts that phones make for themselves. */
  anonymousDomain: string;
  /** Takes the lines of the log. */
  log: (line: string) => void;
  /** Whether every call is logged, or only mails and failures. */
  logCalls: boolean;
}

type Method = (data: Data, account: Account, params: GuardedParams) => Promise<object>;

interface CollectionOptions<T extends Stored> extends Rules<T>, Keeping<T> {
  /** Records are removed with what they belong to: their field `by` holds its `key`, `_id` unless named. */
  belongsTo?: { path: Path; by: keyof T & string; key?: string };
  /** Changes aren't announced to anybody. */
  silent?: boolean;
  /** Methods besides the standard ones, for signed-in callers. */
  methods?: Record<string, Method>;
}

export type App = KoaApplication<Record<string, any>>;

const STANDARD_METHODS = ['find', 'get', 'create', 'patch', 'remove'];
/** In bytes: as much as the longest data that is taken can have, of visitors and of those who are signed in. */
const LARGEST_MESSAGE = { visitor: 50_000, account: 1_500_000 };

/** A collection as the server's own code uses it: its calls run hooks and announce changes. */
export type KeptService<T extends Stored> = Collection<T> & Pick<FeathersService<App>, 'hooks' | 'on'>;
export type Context = HookContext<App>;

/** The running server: what the services of each area are built with. */
export class Backend {
  readonly app: App;
  readonly store: Store;
  readonly interrupted: Interrupted;
  readonly clock: Clock;
  readonly settings: Settings;
  readonly channels: Channels;
  readonly mutex = new Mutex();
  readonly quotas = new Quotas();
  private readonly slowRequests = new SlowRequests();
  private readonly rules = new Map<string, Rules<Stored>>();
  private readonly methods = new Set(STANDARD_METHODS);

  constructor(settings: Settings) {
    // A line begins with what the server says: names can't pass for lines of its own.
    const log = (line: string) => settings.log(line.replace(/\r\n?|[\n\u2028\u2029]/g, '\n  | '));
    this.settings = { ...settings, log };
    this.store = new Store(settings.folder);
    this.interrupted = new Interrupted(this.store);
    this.clock = new Clock(settings.speed);
    const app = (this.app = koa(feathers()) as App);
    const isWelcome = originCheck(settings);
    app.use(cors({ origin: (ctx) => (isWelcome(ctx.headers) ? ctx.get('Origin') : '') }));
    app.use(errorHandler());
    app.use(async (ctx, next) => {
      const { request } = ctx;
      ctx.set('Cache-Control', 'no-store'); // answers are their caller's own, and change at any time
      if (!isWelcome(request.headers)) throw new errors.Forbidden('This page may not call the back end');
      if (!isPath(request.path)) throw new errors.NotFound('There is no such service');
      Object.assign((ctx.feathers ??= {}), { unsent: () => ctx.res.writableLength });
      await next();
    });
    const readUpTo = (jsonLimit: number) => bodyParser({ jsonLimit, onError: refuseBody });
    const [readShort, read] = [readUpTo(LARGEST_MESSAGE.visitor), readUpTo(LARGEST_MESSAGE.account)];
    app.use(async (ctx, next) => {
      const isLong = lengthOf(ctx.req) > LARGEST_MESSAGE.visitor && (await this.isSignedIn(ctx.req, ctx.res));
      await (isLong ? read : readShort)(ctx, next);
    });
    app.configure(rest());
    app.configure(
      socketio(
        {
          maxHttpBufferSize: LARGEST_MESSAGE.account,
          serveClient: false,
          // A fifth of the bytes for a few milliseconds; short messages arrive sooner as they are. In small pieces,
          // each of which waits for its turn, long answers would hold up all others on a busy machine.
          perMessageDeflate: {
            threshold: 5000,
            serverNoContextTakeover: true, // without this, the threshold doesn't hold
            clientNoContextTakeover: true,
            zlibDeflateOptions: { level: 5, chunkSize: 128 * 1024 },
          },
          allowRequest: ({ headers }, decide) =>
            decide(null, isWelcome(headers) && this.channels.admits(headers)),
        },
        (io) => {
          io.engine.on('connection', (connection) => this.slowRequests.followMessages(connection));
          io.on('connection', (socket) => {
            const { feathers: params } = socket as unknown as { feathers: GuardedParams };
            params.unsent = () => unsentTo(socket.conn);
            socket.use(refuseMalformed(app.services, this.methods));
          });
        },
      ),
    );
    app.hooks({
      around: {
        all: [
          (context: HookContext, next: NextFunction) => this.logged(context, next),
          guard((path) => this.rules.get(path), this.mutex),
          (context: HookContext, next: NextFunction) => this.presented(context, next),
        ],
      },
    });
    this.channels = new Channels(app);
  }

  /** Offers a path whose records are kept, with what callers from outside may do there. */
  collection<P extends Path>(path: P, options: CollectionOptions<Records[P]>): KeptService<Records[P]> {
    const { methods = {}, belongsTo, silent, ...rules } = options;
    const collection = new Collection<Records[P]>(path, this.store, options, this.quotas);
    const custom = Object.entries(methods).map(([name, run]) => [
      name,
      (data: Data, params: GuardedParams) => run(data, params.account!, params),
    ]);
    this.offer(path, Object.assign(collection, Object.fromEntries(custom)), rules, Object.keys(methods));
    const records = this.records(path);
    if (!silent)
      this.app
        .service(path)
        .publish((record: Records[P]) => this.channels.of(options, record).send(shown(options, record)));
    if (belongsTo) {
      const { path: parent, by, key = '_id' } = belongsTo;
      const follow = async ({ result }: Context) => {
        for (const [scope, removed] of Map.groupBy([result].flat(), ({ userId }) => userId))
          await records.remove(null, { query: { [by]: { $in: removed.map((one) => one[key]) } }, scope });
      };
      this.records(parent).hooks({ after: { remove: [follow] } });
    }
    return records;
  }

  /** The records of a path, wherever in the back end they are offered. */
  records<P extends Path>(path: P): KeptService<Records[P]> {
    return this.app.service(path) as unknown as KeptService<Records[P]>;
  }

  /** Has open pages read a record again whose answer has changed, though nobody has written it. */
  announce<P extends Path>(path: P, record: Records[P], event: 'created' | 'patched' = 'patched'): void {
    this.app.service(path).emit(event, record, { path, data: {}, params: {} });
  }

  /** Offers an operation: a create that runs something and keeps nothing itself. */
  operation(path: string, callers: 'visitors', run: (data: Data, account?: Account) => Promise<object>): void;
  operation(path: string, callers: 'accounts', run: Method): void;
  operation(path: string, callers: 'visitors' | 'accounts', run: Method): void {
    const create = (data: Data, params: GuardedParams) => run(data, params.account!, params);
    this.offer(path, { create }, { readers: callers, writes: { create: callers } });
  }

  /** Offers a find that is answered with something made for the call. */
  answer(
    path: string,
    readers: Rules<Stored>['readers'],
    make: (query: Query, account?: Account) => unknown,
  ): void {
    const find = async ({ query = {}, account }: GuardedParams) => make(query, account);
    this.offer(path, { find }, { readers });
  }

  async start(): Promise<number> {
    // Loopback only: the demo accounts' password is public.
    const server = await this.app.listen(this.settings.port, '127.0.0.1');
    if (!server.listening) {
      await new Promise<void>((resolve, reject) => server.once('listening', resolve).once('error', reject));
    }
    server.on('request', (request) => this.slowRequests.followRequest(request));
    return (server.address() as AddressInfo).port;
  }

  async stop(): Promise<void> {
    this.clock.stop();
    const closed = (this.app as unknown as { io: { close(): Promise<void> } }).io.close();
    this.app.server.closeAllConnections();
    await closed;
    this.interrupted.forget();
    this.store.close();
  }

  /** Whether a request shows that it comes from an account, before anything else of it is read. */
  private async isSignedIn(request: IncomingMessage, response: ServerResponse): Promise<boolean> {
    const sessions = this.app.service('authentication') as unknown as AuthenticationService;
    const strategies = ['jwt', 'key'];
    const shown = await sessions.parse(request, response, ...strategies);
    if (!shown) return false;
    const session = await sessions.authenticate(shown, {}, ...strategies).catch(() => undefined);
    return !!session;
  }

  private offer(path: string, service: object, rules: Rules<never>, custom: string[] = []): void {
    const standard = STANDARD_METHODS.filter((name) => name in service);
    for (const name of custom) this.methods.add(name);
    this.app.use(path, service as never, { methods: [...standard, ...custom] });
    this.rules.set(path, rules as Rules<Stored>);
  }

  /** Callers get records as they see them, and of each what they ask for; the server's own calls get all of it. */
  private async presented(context: HookContext, next: NextFunction): Promise<void> {
    await next();
    const { provider, account, query } = context.params as GuardedParams;
    const rules = this.rules.get(context.path);
    const result = context.dispatch ?? context.result;
    if (!provider || !rules || !result || !(context.service instanceof Collection)) return;
    if (!(rules.hidden || rules.present || query?.$select)) return;
    const show = (record: Stored) => select(shown(rules, record, account) as Stored, query?.$select);
    if (Array.isArray(result)) context.dispatch = result.map(show);
    else if (Array.isArray(result.data) && 'total' in result) {
      context.dispatch = { ...result, data: result.data.map(show) };
    } else context.dispatch = show(result);
  }

  private async logged(context: HookContext, next: NextFunction): Promise<void> {
    const { provider, connection } = context.params as GuardedParams;
    if (!provider) return next();
    const start = performance.now();
    const call = `${connection ? 'socket' : 'rest'} ${context.path} ${context.method}`;
    try {
      await next();
      if (this.settings.logCalls) this.settings.log(`${call} ${(performance.now() - start).toFixed(0)} ms`);
    } catch (error) {
      if (error instanceof errors.FeathersError) {
        if (this.settings.logCalls) this.settings.log(`${call} refused: ${error.code} ${error.message}`);
        throw error;
      }
      this.settings.log(`${call} failed: ${(error as Error).stack ?? String(error)}`);
      throw new errors.GeneralError('Something went wrong on the server');
    }
  }
}

function refuseBody(error: Error): never {
  throw new errors.BadRequest(`The request can't be read: ${error.message}`);
}
