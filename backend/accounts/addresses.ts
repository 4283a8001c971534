import errors from '@feathersjs/errors';
import type { Settings } from '../core/backend.ts';
import type { Collection } from '../core/collection.ts';
import type { Account } from '../core/rights.ts';

const LONGEST = 254;

/** An address as accounts are known by it. What can't be one is refused before anything remembers it. */
export function readAddress(email: unknown): string {
  const address = typeof email === 'string' && email.length <= LONGEST ? email.trim().toLowerCase() : '';
  if (!/^[^\s@]+@[^\s@]+$/.test(address)) throw new errors.BadRequest('Please enter a valid email address');
  return address;
}

export function byAddress(users: Collection<Account>, address: string): Account | undefined {
  for (const account of users.all()) if (account.email === address) return account;
  return undefined;
}

/** Phones make themselves an account whose address nobody reads. It tells the password, too: no log may hold it. */
export function isOfPhone(email: string, { anonymousDomain }: Settings): boolean {
  return email.endsWith(`.${anonymousDomain}`);
}
