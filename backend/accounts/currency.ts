import type { NextFunction } from '@feathersjs/feathers';
import type { Backend, Context } from '../core/backend.ts';

/** Does something for a user who has chosen another currency, before the choice is answered. */
export function whenCurrencyChanges(
  backend: Backend,
  follow: (userId: string, to: string, from: unknown) => Promise<void>,
): void {
  const users = backend.records('users');
  const change = async (context: Context, next: NextFunction) => {
    const before = users.one(context.id as string)?.['displayCurrency'] ?? 'USD';
    await next();
    const { _id, displayCurrency: after } = context.result;
    if (after && after !== before) await follow(_id, after, before);
  };
  users.hooks({ around: { patch: [change] } });
}
