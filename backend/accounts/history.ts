import type { Backend } from '../core/backend.ts';
import type { Collection, Stored } from '../core/collection.ts';
import type { Account } from '../core/rights.ts';
import { pastKeys, pastLogins, pastMails } from './past.ts';

/** The demo accounts have a past, so that their settings have something to show. */
export function accountHistory({ app }: Backend, users: Collection<Account>): void {
  const demo = [...users.all()].filter((account) => account['demo']);
  const fill = (path: string, make: (account: Account) => Partial<Stored>[]) =>
    (app.service(path) as unknown as Collection<Stored>).fill(() => demo.flatMap(make));
  fill('users/access', ({ _id }) => pastLogins(_id));
  fill('emails', ({ _id, email }) => pastMails(_id, email));
  fill('keys', ({ _id }) => pastKeys(_id));
}
