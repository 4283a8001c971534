import errors from '@feathersjs/errors';
import { authenticate } from '@feathersjs/authentication';
import type { HookContext, NextFunction } from '@feathersjs/feathers';
import type { Collection, CollectionParams, Stored } from './collection.ts';
import { isRecord, type Query } from './query.ts';

/** The signed-in user as the server knows it; `password` is a hash and never leaves. */
export interface Account extends Stored {
  email: string;
  password?: string;
  role?: 'admin' | 'user' | 'guest';
  [field: string]: unknown;
}

export type Data = Record<string, unknown>;
export type Write = 'create' | 'update' | 'patch' | 'remove';

export interface Call<T> {
  /** Missing for visitors. */
  account: Account | undefined;
  method: Write;
  /** The one record that an update or a patch changes. */
  current: T | undefined;
}

/** What callers from outside may do with a path. The server's own calls are not bound by it. */
export interface Rules<T> {
  /** Who sees the records; those of an `owner` don't exist for anybody else. */
  readers: 'visitors' | 'accounts' | 'owner';
  /** Who may write, operation by operation; what isn't named is not offered. */
  writes?: Partial<Record<Write, 'visitors' | 'accounts' | 'staff'>>;
  /** Staff sees everybody's records: in long sorted lists (the consoles) and by id. */
  staff?: boolean;
  /** The field that names what a record belongs to: staff also sees the records of any one such thing. */
  parent?: string;
  /** Picks from what was sent what the caller may set. Without it, everything but the server's own fields. */
  accept?(data: Data, call: Call<T>): Data | Promise<Data>;
  /** The record as callers see it, in answers and in events. */
  present?(record: T): object;
}

export interface GuardedParams extends CollectionParams {
  user?: Account;
  /** The account on whose behalf the call runs. */
  account?: Account | undefined;
}

const STANDARD = new Set(['create', 'update', 'patch', 'remove']);
const LONGEST_QUERY = 20_000;
const LONGEST_DATA = 500_000;

/** Stands before every call from outside. */
export function guard(rulesOf: (path: string) => Rules<Stored> | undefined) {
  return async (context: HookContext, next: NextFunction): Promise<void> => {
    if (!context.params.provider) return next();
    checkForm(context);
    if (context.path === 'authentication') return next();

    const rules = rulesOf(context.path);
    const method = context.method as Write | 'find' | 'get';
    const reading = method === 'find' || method === 'get';
    const writes: Partial<Record<string, string>> = rules?.writes ?? {};
    // Methods of a path's own are for signed-in callers.
    const callers = reading ? rules?.readers : STANDARD.has(method) ? writes[method] : 'accounts';
    const account = await identify(context, callers !== 'visitors');
    const params: GuardedParams = context.params; // only now: identifying makes new ones
    params.account = account;

    if (rules) {
      if (!callers)
        throw new errors.MethodNotAllowed(`Method '${method}' is not allowed on '${context.path}'`);
      if (callers === 'staff' && account?.role !== 'admin')
        throw new errors.Forbidden('Only staff may do this');
      params.scope = scopeOf(rules, context, account);
      if (STANDARD.has(method) && isRecord(context.data))
        context.data = await acceptData(rules, context, params);
    }
    await next();
  };
}

/** Refuses what no honest client sends, before anything reads it. */
function checkForm({ method, id, data, params }: HookContext): void {
  if (id !== undefined && id !== null && typeof id !== 'string')
    throw new errors.BadRequest('An id must be a text');
  if (JSON.stringify(params.query ?? {}).length > LONGEST_QUERY)
    throw new errors.BadRequest('The query is too long');
  if (data === undefined) return;
  if (method !== 'remove' && !isRecord(data)) throw new errors.BadRequest('The data must be a record');
  if (JSON.stringify(data).length > LONGEST_DATA) throw new errors.BadRequest('The data is too long');
}

async function identify(context: HookContext, required: boolean): Promise<Account | undefined> {
  const params = context.params as GuardedParams & { authentication?: unknown };
  if (!required && !params.authentication) return undefined;
  try {
    await authenticate('jwt')(context);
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
  if (rules.staff && account?.role === 'admin') {
    // Staff read their own lists with the same finds; only the consoles ask for long sorted ones.
    const query = (params.query ?? {}) as Query;
    const long = query.$sort !== undefined && Number(query.$limit) >= 100;
    const ofOne = rules.parent !== undefined && typeof query[rules.parent] === 'string';
    const all = method === 'find' ? long || ofOne : typeof id === 'string';
    if (all) return undefined;
  }
  return account?._id ?? '';
}

async function acceptData(rules: Rules<Stored>, context: HookContext, params: GuardedParams): Promise<Data> {
  const { _id, userId, createdAt, updatedAt, ...sent } = context.data as Data;
  const collection = context.service as Collection;
  const method = context.method as Write;
  const current = typeof context.id === 'string' ? collection.one(context.id, params.scope) : undefined;
  const accepted = rules.accept
    ? await rules.accept(sent, { account: params.account, method, current })
    : sent;
  const owned = method === 'create' && rules.readers === 'owner' && params.account;
  return owned ? { ...accepted, userId: params.account!._id } : accepted;
}

/** An `accept` rule: only these fields. */
export function only(...fields: string[]): (data: Data) => Data {
  return (data) => Object.fromEntries(Object.entries(data).filter(([field]) => fields.includes(field)));
}

/** An `accept` rule: all fields but these, which the server writes itself. */
export function without(...fields: string[]): (data: Data) => Data {
  return (data) => Object.fromEntries(Object.entries(data).filter(([field]) => !fields.includes(field)));
}
