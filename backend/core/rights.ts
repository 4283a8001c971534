import { isDeepStrictEqual } from 'node:util';
import errors from '@feathersjs/errors';
import { authenticate } from '@feathersjs/authentication';
import type { HookContext, NextFunction } from '@feathersjs/feathers';
import { ConcurrencyLimit } from './limits/concurrency-limit.ts';
import { Collection, type CollectionParams, type Stored } from './collection.ts';
import { fieldsOf, isRecord, type Query } from './query.ts';
import { isCounted } from './limits/quotas.ts';
import type { Mutex } from './limits/mutex.ts';

/** The signed-in user as the server knows it; `password` is a hash. */
export interface Account extends Stored {
  email: string;
  /** The address by which a phone still finds the account that it has made: until a password takes the place of its own. */
  phoneEmail?: string | undefined;
  password?: string;
  /** The times of the last day's changes, and of the last one in any case. */
  passwordChanges?: number[];
  /**
   * The mark of the browser that has opened the link to confirm the address, until somebody signs in there. Until then
   * the password may be that of a stranger, who has signed up with an address that isn't theirs.
   */
  confirmedIn?: string | undefined;
  role?: 'admin' | 'user' | 'guest';
  /** Of the caller of this moment: it acts for the account with a key. */
  isProgram?: boolean;
  [field: string]: unknown;
}

export type Data = Record<string, unknown>;
export type Write = 'create' | 'patch' | 'remove';

export interface Call<T> {
  /** Missing for visitors. */
  account: Account | undefined;
  method: Write;
  /** The one record that a patch changes. */
  current: T | undefined;
}

/** What callers from outside may do with a path. The server's own calls are not bound by it. */
export interface Rules<T> {
  /** Who sees the records; those of an `owner` don't exist for anybody else. Others than `staff` are refused. */
  readers: 'visitors' | 'accounts' | 'owner' | 'staff';
  /** Who may write, operation by operation; what isn't named is not offered. */
  writes?: Partial<Record<Write, 'visitors' | 'accounts' | 'staff'>>;
  /** Staff sees everybody's records: in long sorted lists (the consoles) and by id. With "writes" it changes them, too. */
  staff?: boolean | 'writes';
  /** The field that names what a record belongs to: staff also sees the records of any one such thing. */
  parent?: string;
  /**
   * Checked and carried out one after the other with all others of the same account, wherever this is set: where money
   * depends on what the last one has left.
   */
  inTurn?: boolean;
  /** Which of the records a caller sees, in answers and in events; missing where it's all that `readers` may see. */
  sees?(record: T, account: Account | undefined): boolean;
  /** Picks from what was sent what the caller may set. Without it, everything but the server's own fields. */
  accept?(data: Data, call: Call<T>): Data | Promise<Data>;
  /** Fields that no caller sees nor can ask for; `present` may show a part of them. */
  hidden?: readonly (keyof T & string)[];
  /** What callers see besides the other fields, in answers and in events; those are the same for all who hear them. */
  present?(record: T, account?: Account): object;
}

/** An open socket as calls and channels know it. */
export type Connection = Record<string, unknown>;

export interface GuardedParams extends CollectionParams {
  /** Missing for calls that don't come over a socket. */
  connection?: Connection;
  /** How many bytes of answers still wait to be sent the way that the call came. */
  unsent?: () => number;
  /** What the call has shown to prove who it comes from. */
  authentication?: {
    /** Of a session, with what stands in it. */
    accessToken?: string;
    payload?: { exp: number };
    /** Of a program's key. */
    scopes?: string[];
  };
  user?: Account;
  /** The account on whose behalf the call runs. */
  account?: Account | undefined;
}

const STANDARD = new Set(['create', 'patch', 'remove']);
const LONGEST_QUERY = 20_000;
const LONGEST_DATA = 500_000;
/** Of what counts for nobody's share: commands to bots, and what visitors tell of themselves. */
const LONGEST_UNCOUNTED = 5000;
/** The longest that pages send are those of an exchange's pairs, some hundreds. */
const LONGEST_LIST = 1000;
const DEEPEST = 100;
const LONGEST_NONCE = 100;

/** Stands before every call from outside. */
export function guard(rulesOf: (path: string) => Rules<Stored> | undefined, mutex: Mutex) {
  const concurrency = new ConcurrencyLimit();
  return async (context: HookContext, next: NextFunction): Promise<void> => {
    if (!context.params.provider) return next();
    checkForm(context);
    if (context.path === 'authentication') return concurrency.run(context.params, next);

    const rules = rulesOf(context.path);
    const method = context.method as Write | 'find' | 'get';
    const reading = method === 'find' || method === 'get';
    const writes: Partial<Record<string, string>> = rules?.writes ?? {};
    // Methods of a path's own are for signed-in callers.
    const callers = reading ? rules?.readers : STANDARD.has(method) ? writes[method] : 'accounts';
    const account = await identify(context, callers !== 'visitors');
    const params: GuardedParams = context.params; // only now: identifying makes new ones
    params.account = account;
    const scope = reading ? 'read' : 'write';
    if (params.authentication?.scopes?.includes(scope) === false)
      throw new errors.Forbidden(`This key does not allow to ${scope}`);

    if (rules) {
      refuseHidden(rules, params.query);
      if (!callers)
        throw new errors.MethodNotAllowed(`Method '${method}' is not allowed on '${context.path}'`);
      if (callers === 'staff' && account?.role !== 'admin')
        throw new errors.Forbidden('Only staff may do this');
      if (context.id === null && rules.readers !== 'owner')
        throw new errors.BadRequest('Shared records are changed one at a time');
      if (context.id === null && params.provider === 'rest') refuseAll(params.query);
      params.scope = scopeOf(rules, context, account);
      params.sees = rules.sees && ((record) => rules.sees!(record, account));
    }
    const run = async () => {
      refuseFormer(context, params);
      if (rules && STANDARD.has(method) && isRecord(context.data))
        context.data = await acceptData(rules, context, params);
      await next();
    };
    const inTurn = rules?.inTurn && !reading;
    const call = () => (inTurn ? mutex.run(ownerOf(context, params), run) : run());
    await concurrency.run(params, call, !reading);
    // An empty change is answered with the record, one of many records tells which ones a question fits, and operations
    // tell what they have found out.
    if (params.authentication?.scopes?.includes('read') === false)
      context.dispatch = { _id: context.result?._id };
  };
}

/** A call may have waited long for its turn. A new password ends what was sent by the former one, too. */
function refuseFormer({ app }: HookContext, { account, authentication }: GuardedParams): void {
  if (!account || !authentication?.payload) return;
  const users = app.service('users') as unknown as Collection<Account>;
  if (users.one(account._id)?.password !== account.password)
    throw new errors.NotAuthenticated('The password has changed. Please sign in again.');
}

/** Refuses what no honest client sends, before anything reads it. */
function checkForm({ path, method, id, data, params }: HookContext): void {
  if (id !== undefined && id !== null && typeof id !== 'string')
    throw new errors.BadRequest('An id must be a text');
  checkSize('query', params.query, LONGEST_QUERY);
  const { $limit, $skip } = (params.query ?? {}) as Query;
  if (typeof $limit === 'object' || typeof $skip === 'object')
    throw new errors.BadRequest('$limit and $skip need whole numbers');
  if (['find', 'get', 'remove'].includes(method)) return;
  if (!isRecord(data)) throw new errors.BadRequest('The data must be a record');
  checkSize('data', data, isCounted(path) ? LONGEST_DATA : LONGEST_UNCOUNTED);
}

/** Counts roughly the characters of a value's JSON, and stops reading where there are too many. */
function checkSize(name: string, whole: unknown, most: number): void {
  let left = most;
  const read = (value: unknown, depth: number): void => {
    left -= typeof value === 'string' ? value.length + 3 : 3;
    if (left < 0 || depth > DEEPEST) throw new errors.BadRequest(`The ${name} is too long`);
    if (Array.isArray(value)) {
      if (value.length > LONGEST_LIST)
        throw new errors.BadRequest(`A list may have ${LONGEST_LIST} entries at most`);
      for (const one of value) read(one, depth + 1);
    } else if (isRecord(value)) {
      for (const field in value) {
        left -= field.length + 3;
        read(value[field], depth + 1);
      }
    } else if (typeof value === 'object' && value !== null) {
      throw new errors.BadRequest(`The ${name} must be plain JSON`);
    }
  };
  read(whole, 0);
}

/** Whoever could search by a hidden field could guess it, letter by letter. */
function refuseHidden({ hidden }: Rules<Stored>, query: Query = {}): void {
  if (!hidden) return;
  for (const field of fieldsOf(query)) {
    if (hidden.includes(field as keyof Stored)) throw new errors.BadRequest(`There is no field '${field}'`);
  }
}

/** In an address, an id that is empty by mistake looks like none: it must not mean everything. */
function refuseAll(query: Query = {}): void {
  if (!fieldsOf({ ...query, $sort: undefined }).length)
    throw new errors.BadRequest('An id is missing, or a filter that says which records are meant');
}

/** A record as callers see it. */
export function shown<T extends object>({ hidden, present }: Rules<T>, record: T, account?: Account): object {
  if (!hidden && !present) return record;
  const seen = { ...record } as Data;
  for (const field of hidden ?? []) delete seen[field];
  return { ...seen, ...present?.(record, account) };
}

async function identify(context: HookContext, required: boolean): Promise<Account | undefined> {
  const params: GuardedParams = context.params;
  if (!required && !params.authentication) return undefined;
  try {
    await authenticate('jwt', 'key')(context);
    return (context.params as GuardedParams).user;
  } catch (error) {
    if (required) throw error;
    return undefined; // an old token doesn't keep anybody from the public paths
  }
}

function scopeOf(
  rules: Rules<Stored>,
  { method, id, params }: HookContext,
  account: Account | undefined,
): string | undefined {
  if (rules.readers !== 'owner') return undefined;
  const reading = method === 'find' || method === 'get';
  if (account?.role === 'admin' && (reading ? rules.staff : rules.staff === 'writes')) {
    // Staff read their own lists with the same finds; only the consoles ask for long sorted ones.
    const query = (params.query ?? {}) as Query;
    const long = query.$sort !== undefined && Number(query.$limit) >= 100;
    const ofOne = rules.parent !== undefined && typeof query[rules.parent] === 'string';
    const all = method === 'find' ? long || ofOne : typeof id === 'string';
    if (all) return undefined;
  }
  return account?._id ?? '';
}

/** Staff may also change what belongs to others. */
function ownerOf({ service, id }: HookContext, { scope, account }: GuardedParams): string {
  const record = typeof id === 'string' ? (service as Collection).one(id) : undefined;
  return scope ?? record?.userId ?? account?._id ?? '';
}

async function acceptData(rules: Rules<Stored>, context: HookContext, params: GuardedParams): Promise<Data> {
  const { _id, userId, createdAt, updatedAt, was, ...sent } = context.data as Data;
  const collection = context.service as Collection;
  const keeps = collection instanceof Collection; // operations only run something
  const method = context.method as Write;
  const current = typeof context.id === 'string' ? collection.one(context.id, params.scope) : undefined;
  if (was && current && params.sees?.(current) !== false)
    refuseOutdated(was as Data, shown(rules, current, params.account) as Data);
  const accepted = rules.accept
    ? await rules.accept(sent, { account: params.account, method, current })
    : sent;
  if (method !== 'create') {
    if (keeps) collection.refuseLargeChange(accepted, context.id as string | null, params);
    return accepted;
  }
  const { nonce } = sent;
  const made = {
    ...accepted,
    ...(rules.readers === 'owner' && params.account && { userId: params.account._id }),
    // By this, whoever hasn't heard what came of the call finds the record.
    ...(typeof nonce === 'string' && nonce.length <= LONGEST_NONCE && { nonce }),
  };
  if (keeps) collection.refuseLargeNew(made);
  return made;
}

/**
 * A change may name the values that it was made from; what is missing and what is null are the same there. Where the
 * record has others by now, it would take back what somebody else has saved since: it has to be made anew.
 */
function refuseOutdated(was: Data, now: Data): void {
  const isAsBefore = Object.entries(was).every(([field, value]) =>
    isDeepStrictEqual(withoutNulls({ value }), withoutNulls({ value: now[field] })),
  );
  if (!isAsBefore)
    throw new errors.Conflict('This has been changed meanwhile. Please read it again.', { outdated: true });
}

function withoutNulls(value: object): unknown {
  return JSON.parse(JSON.stringify(value, (_field, part: unknown) => part ?? undefined));
}

/** An `accept` rule: only these fields. */
export function only(...fields: string[]): (data: Data) => Data {
  return (data) => Object.fromEntries(Object.entries(data).filter(([field]) => fields.includes(field)));
}
