import type { NextFunction } from '@feathersjs/feathers';
import { zoneOf } from '../../src/records/calendar.ts';
import type { Backend, Context } from '../core/backend.ts';

/** What holds until an account has chosen. */
const USUAL = { displayCurrency: 'USD', timezone: '', supervised: 'false' };

/** Does something for a user who has chosen something else than before, before the choice is answered. */
export function whenChoiceChanges(
  backend: Backend,
  choice: keyof typeof USUAL,
  follow: (userId: string, to: string, from: string) => Promise<void>,
): void {
  const users = backend.records('users');
  const chosen = (account: object = {}) => String((account as typeof USUAL)[choice] ?? USUAL[choice]);
  const change = async (context: Context, next: NextFunction) => {
    const before = chosen(users.one(context.id as string));
    await next();
    const after = chosen(context.result);
    if (after !== before) await follow(context.result._id, after, before);
  };
  users.hooks({ around: { patch: [change] } });
}

/** The zone by whose clock an account counts its days; it may have none, or none that can be read. */
export function zoneOfAccount(backend: Backend, userId: string, otherwise = 'UTC'): string {
  return zoneOf(String(backend.records('users').one(userId)?.['timezone'] ?? '')) || otherwise;
}
