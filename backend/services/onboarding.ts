import type { Backend, Context } from '../core/backend.ts';
import type { Collection, Stored } from '../core/collection.ts';
import { only, type Account, type Data } from '../core/rights.ts';

const FINISHED = {
  current: 'notifications',
  completed: ['exchanges', 'preferences', 'strategy', 'traders', 'notifications'],
};

interface Onboarding extends Stored {
  step: { current: string; completed: string[] };
  status: Data;
  data: Data;
}

/** How far an account has come in its first steps; it holds one record at most. */
export function onboarding(backend: Backend, users: Collection<Account>): void {
  const records = backend.collection<Onboarding>('users/onboarding', {
    readers: 'owner',
    writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
    accept: (sent, { method, current }) => {
      if (sent['action'] === 'skip') {
        return { step: FINISHED };
      }
      const { data = {} } = only('data')(sent);
      if (method === 'patch') return { data: { ...current?.data, ...(data as Data) } };
      return { step: { current: 'exchanges', completed: [] }, status: {}, data };
    },
  });

  // The demo accounts have their first steps behind them.
  records.fill(() =>
    [...users.all()].map(({ _id }) => ({ userId: _id, step: FINISHED, status: {}, data: {} })),
  );

  records.hooks({
    before: {
      create: [
        async ({ data }: Context) => {
          await records.remove(null, { scope: data.userId, query: {} });
        },
      ],
    },
  });
}
