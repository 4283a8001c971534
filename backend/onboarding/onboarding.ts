import type { NextFunction } from '@feathersjs/feathers';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { isRecord } from '../core/query.ts';
import { refuse } from '../core/reading.ts';
import type { Data } from '../core/rights.ts';
import { firstSteps, type Made } from './steps.ts';

const ORDER = ['exchanges', 'preferences', 'strategy', 'traders', 'notifications'];
const FINISHED = { current: 'notifications', completed: ORDER };
/** Their pages lead on by themselves once they are done, so nobody can be sent back to them. */
const PASSED = ['strategy', 'traders'];

interface Onboarding extends Stored {
  step: { current: string; completed: string[] };
  status: Made;
  data: Data;
}

declare module '../core/records.ts' {
  interface Records {
    'users/onboarding': Onboarding;
  }
}

/**
 * How far an account has come in its first steps; it holds one record at most. Each step sends what was
 * chosen, and is answered once that is done.
 */
export function onboarding(backend: Backend): void {
  const steps = firstSteps(backend);
  const records = backend.collection('users/onboarding', {
    readers: 'owner',
    writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
    inTurn: true, // each step builds on what the last one has made
    accept: (sent, { method }) => {
      if (sent['action'] === 'skip') return { step: FINISHED };
      const data = isRecord(sent['data']) ? sent['data'] : {};
      return method === 'patch'
        ? { data }
        : { step: { current: 'exchanges', completed: [] }, status: {}, data };
    },
  });

  // The demo accounts have their first steps behind them.
  records.fill(() =>
    [...backend.records('users').all()].map(({ _id }) => ({
      userId: _id,
      step: FINISHED,
      status: {},
      data: {},
    })),
  );

  records.hooks({
    before: {
      create: [
        async ({ data }: Context) => {
          await records.remove(null, { scope: data.userId, query: {} });
        },
      ],
    },
    around: {
      patch: [
        (context: Context, next: NextFunction) => (context.params.provider ? advance(context, next) : next()),
      ],
    },
  });

  async function advance(context: Context, next: NextFunction): Promise<void> {
    if (context.id === null) refuse('Steps are taken one at a time');
    const record = records.one(context.id as string, context.params['scope']);
    const { data } = context.data;
    if (record && data) {
      let { status } = record;
      const completed = new Set(record.step.completed);
      let { current } = record.step;
      for (const { key, field, run } of steps) {
        if (data[field] === undefined) continue;
        status = { ...status, ...(await run(data[field], record.userId!, status)) };
        completed.add(key);
        current = after(key, completed);
      }
      const step = { current, completed: [...completed] };
      context.data = { data: { ...record.data, ...data }, status, step };
    }
    await next();
  }
}

function after(key: string, completed: ReadonlySet<string>): string {
  const following = ORDER.slice(ORDER.indexOf(key) + 1);
  return following.find((step) => !(PASSED.includes(step) && completed.has(step))) ?? 'notifications';
}
