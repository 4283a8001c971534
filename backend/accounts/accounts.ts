/*
 * Sets up the account parts of a backend one after another, handing what userAccounts returns on
 * to sessions.
 */
import type { Backend } from '../core/backend.ts';
import { emails } from './emails.ts';
import { google } from './google.ts';
import { accountHistory } from './history.ts';
import { keys } from './keys.ts';
import { refuseKnownPassword, seedAccounts } from './seed.ts';
import { sessions } from './sessions.ts';
import { telegram } from './telegram.ts';
import { userAccounts } from './users.ts';

export { isOfPhone } from './addresses.ts';
export { whenChoiceChanges, zoneOfAccount } from './choices.ts';
export { sendMail } from './emails.ts';

/** Who uses the service, how they get in, and what is sent to them. */
export async function accounts(backend: Backend): Promise<void> {
  emails(backend);
  const sendConfirmation = userAccounts(backend);
  await seedAccounts(backend);
  // Comes after the seeding, so that it judges the passwords the demo accounts have by then. A
  // rejection here ends the setup before sessions is reached.
  await refuseKnownPassword(backend);
  sessions(backend, sendConfirmation);
  google(backend);
  telegram(backend);
  keys(backend);
  accountHistory(backend);
}
