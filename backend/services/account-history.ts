import type { Backend } from '../core/backend.ts';
import type { Collection, Stored } from '../core/collection.ts';
import type { Account } from '../core/rights.ts';
import { pastKeys, pastLogins, pastMails } from '../seed/account-history.ts';

/** The demo accounts have a past, so that their settings have something to show. */
export function accountHistory({ app }: Backend, users: Collection<Account>): void {
  const kept = (path: string) => app.service(path) as unknown as Collection<Stored>;
  for (const { _id, email, demo } of users.all()) {
    if (!demo) continue;
    kept('users/access').fill(() => pastLogins(_id), _id);
    kept('emails').fill(() => pastMails(_id, email), _id);
    kept('keys').fill(() => pastKeys(_id), _id);
  }
}
