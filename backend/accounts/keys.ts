/*
 * Makes API keys and lets programs act with them for the account that owns them. A hook draws the
 * key, stores only its digest and keeps the key in the call's params until the answer is given.
 * Later requests pass through KeyStrategy, which finds the record by that digest and hands on the
 * account with the key's scopes. Those scopes are also how refusePrograms tells a program from a
 * person. The services it guards, and the authentication service, have to be registered before
 * keys() runs.
 */
import { hash as digestOf, randomBytes } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import {
  AuthenticationBaseStrategy,
  type AuthenticationRequest,
  type AuthenticationService,
} from '@feathersjs/authentication';
import errors from '@feathersjs/errors';
import { MINUTE } from '../../src/records/time.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { refuse } from '../core/reading.ts';
import type { Account, Call, Data, GuardedParams } from '../core/rights.ts';

interface ApiKey extends Stored {
  name: string;
  scopes: string[];
  active: boolean;
  /**
   * Times are kept as toISOString writes them, so comparing the texts compares the times. Without
   * this one the key doesn't run out.
   */
  expiresAt?: string;
  lastUsedAt?: string;
  /** All that is kept of the key itself. */
  hash: string;
}

/**
 * No scope includes another: a key with write alone can't read, and admin only leaves the account
 * the role it has.
 */
const SCOPES = ['read', 'write', 'admin'];
/** What a program can't do for its account: it could give itself more rights, or others that outlive its key. */
const IN_PERSON = ['users/change-password', 'users/change-email', 'telegram/link'];

declare module '../core/records.ts' {
  interface Records {
    keys: ApiKey;
  }
}

/** Keys with which programs act for an account. Only the answer that makes one has the key in it. */
export function keys(backend: Backend): void {
  const collection = backend.collection('keys', {
    readers: 'owner',
    writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
    whole: true,
    // A patch gets through with nothing but the switch, so name, scopes and end stay as they were
    // made.
    accept: (data, call) => (call.method === 'create' ? readKey(data, call) : readActivation(data)),
    hidden: ['hash'],
    // Announcing what was made would carry the key to every open page.
    silent: true,
  });

  // The name has to be the one that parseStrategies lists in the configuration, or the header
  // would not be read.
  (backend.app.service('authentication') as unknown as AuthenticationService).register(
    'key',
    new KeyStrategy(backend),
  );
  for (const path of IN_PERSON) backend.app.service(path).hooks({ before: { all: [refusePrograms] } });
  // A device, too, would go on hearing what the account does.
  const refuseDevice = (context: Context) => void ('push' in context.data && refusePrograms(context));
  // Patches without push pass, so a program may still change a title.
  backend.records('users').hooks({ before: { patch: [refuseDevice] } });

  // Programs can't so much as list the keys, since the check runs before all methods.
  collection.hooks({
    before: {
      all: [refusePrograms],
      create: [
        ({ data, params }: Context) => {
          // 24 random bytes make 32 characters, 36 with the prefix by which parse knows a key. So
          // much chance can't be guessed, which is why a fast digest without salt will do, and it
          // lets a key be found by its hash.
          const raw = `ztr_${randomBytes(24).toString('base64url')}`;
          data.hash = digestOf('sha256', raw);
          params['raw'] = raw;
        },
      ],
    },
    after: {
      create: [
        (context: Context) => {
          context.result = { ...context.result, raw: context.params['raw'] };
        },
      ],
    },
  });
}

/** Programs send their key with each request, where a page sends its token. */
class KeyStrategy extends AuthenticationBaseStrategy {
  private readonly backend: Backend;

  constructor(backend: Backend) {
    super();
    this.backend = backend;
  }

  async parse({ headers }: IncomingMessage): Promise<AuthenticationRequest | null> {
    // A session token lacks the prefix and gives null, which leaves the header to the next
    // strategy, jwt.
    const raw = /^Bearer (ztr_.+)$/.exec(headers.authorization ?? '')?.[1];
    return raw ? { strategy: this.name, raw } : null;
  }

  async authenticate({ raw }: AuthenticationRequest): Promise<object> {
    const keys = this.backend.records('keys');
    const hash = digestOf('sha256', raw);
    const key = [...keys.all()].find((one) => one.hash === hash);
    const account = this.backend.records('users').one(key?.userId);
    const now = new Date().toISOString();
    // The account is read anew for each request, so blocking it stops its keys at once. One
    // message serves all the causes and doesn't tell which it was.
    if (!key?.active || (key.expiresAt && key.expiresAt < now) || !account || account['blocked'])
      throw new errors.NotAuthenticated('This key opens nothing (any more)');
    // Spares a write for each request: used at 10:00:00 and again at 10:00:30, the key keeps the
    // first time; at 10:01:01 it gets a new one.
    if (!key.lastUsedAt || Date.parse(key.lastUsedAt) < Date.now() - MINUTE)
      await keys.patch(key._id, { lastUsedAt: now });
    const { scopes } = key;
    // The role is changed in a copy, after the account's own fields are spread, so the stored
    // account keeps its own.
    const user: Account = { ...account, isProgram: true, ...(!scopes.includes('admin') && { role: 'user' }) };
    return { authentication: { strategy: this.name, scopes }, user };
  }
}

function refusePrograms({ params }: Context): void {
  // Calls from within the backend have no provider and pass, as do people, whose sessions carry no
  // scopes.
  if (params.provider && (params as GuardedParams).authentication?.scopes)
    throw new errors.Forbidden('This is done in person, not by a program with a key');
}

function readKey({ name, scopes, expiresAt }: Data, { account }: Call<ApiKey>): Data {
  if (typeof name !== 'string' || !name.trim()) refuse('The key needs a name');
  if (!Array.isArray(scopes) || !scopes.length || !scopes.every((scope) => SCOPES.includes(scope)))
    refuse('The key needs at least one of the scopes read, write and admin');
  if (scopes.includes('admin') && account?.role !== 'admin')
    throw new errors.Forbidden('Only administrators can make keys with the scope admin');
  const end = expiresAt === undefined ? undefined : new Date(String(expiresAt));
  // Written as a negation because an unreadable date such as "soon" has the time NaN, which fails
  // every comparison. With <= it would pass, and toISOString would throw below.
  if (end && !(end.getTime() > Date.now())) refuse('The key has to end in the future');
  // Only these fields are passed on, so a userId or hash in the request is dropped. Scopes named
  // twice are kept once.
  return {
    name: name.trim().slice(0, 200),
    scopes: [...new Set(scopes)],
    active: true,
    ...(end && { expiresAt: end.toISOString() }),
  };
}

function readActivation({ active }: Data): Data {
  // A text such as "false" would count as true where the key is checked, so only real booleans are
  // taken.
  if (typeof active !== 'boolean') refuse('A key is either active or not');
  return { active };
}
