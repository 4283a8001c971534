import { createHash, randomBytes } from 'node:crypto';
import errors from '@feathersjs/errors';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import type { Call, Data } from '../core/rights.ts';

interface ApiKey extends Stored {
  name: string;
  scopes: string[];
  active: boolean;
  expiresAt?: string;
  lastUsedAt?: string;
  /** All that is kept of the key itself. */
  hash: string;
}

const SCOPES = ['read', 'write', 'admin'];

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
    accept: (data, call) => (call.method === 'create' ? readKey(data, call) : readActivation(data)),
    hidden: ['hash'],
  });
  // Announcing what was made would carry the key to every open page.
  backend.app.service('keys').publish(() => undefined as never);

  collection.hooks({
    before: {
      create: [
        ({ data, params }: Context) => {
          const raw = `ztr_${randomBytes(24).toString('base64url')}`;
          data.hash = createHash('sha256').update(raw).digest('hex');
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

function readKey({ name, scopes, expiresAt }: Data, { account }: Call<ApiKey>): Data {
  if (typeof name !== 'string' || !name.trim()) throw new errors.BadRequest('The key needs a name');
  if (!Array.isArray(scopes) || !scopes.length || !scopes.every((scope) => SCOPES.includes(scope)))
    throw new errors.BadRequest('The key needs at least one of the scopes read, write and admin');
  if (scopes.includes('admin') && account?.role !== 'admin')
    throw new errors.Forbidden('Only administrators can make keys with the scope admin');
  const end = expiresAt === undefined ? undefined : new Date(String(expiresAt));
  if (end && !(end.getTime() > Date.now())) throw new errors.BadRequest('The key has to end in the future');
  return {
    name: name.trim().slice(0, 200),
    scopes: [...new Set(scopes)],
    active: true,
    ...(end && { expiresAt: end.toISOString() }),
  };
}

function readActivation({ active }: Data): Data {
  if (typeof active !== 'boolean') throw new errors.BadRequest('A key is either active or not');
  return { active };
}
