import type { Settings } from '../core/backend.ts';
import type { Collection } from '../core/collection.ts';
import { refuse } from '../core/reading.ts';
import type { Account } from '../core/rights.ts';

const LONGEST = 254;
/** Visible ASCII, as in the client's forms: people tell by its look whose account it is. */
const ADDRESS = /^[!-?A-~]+@[!-?A-~]+$/;

/** An address as accounts are known by it. What can't be one is refused before anything remembers it. */
export function readAddress(email: unknown): string {
  const address = typeof email === 'string' && email.length <= LONGEST ? email.trim().toLowerCase() : '';
  return ADDRESS.test(address) ? address : refuseAddress();
}

/** One that an account is to get. Nobody confirms those of phones: none may begin like a person's. */
export function readNewAddress(email: unknown, settings: Settings): string {
  const address = readAddress(email);
  const device = address.slice(0, -settings.anonymousDomain.length);
  return isOfPhone(address, settings) && !/^[\w-]+@[a-z]+\.$/.test(device) ? refuseAddress() : address;
}

function refuseAddress(): never {
  refuse('Please enter a valid email address');
}

/** Where the mails to an address arrive: what follows a plus is up to whoever writes. */
export function mailboxOf(address: string): string {
  return address.replace(/\+[^@]*/, '');
}

export function byAddress(users: Collection<Account>, address: string): Account | undefined {
  for (const account of users.all())
    if (account.email === address || account.phoneEmail === address) return account;
  return undefined;
}

/** Phones make themselves an account whose address nobody reads. It tells the password, too: no log may hold it. */
export function isOfPhone(email: string, { anonymousDomain }: Settings): boolean {
  return email.endsWith(`.${anonymousDomain}`);
}
