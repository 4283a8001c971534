import type { User } from '../../records/user';
import { environment } from '../environment';

/**
 * Where a user reads mails. Nobody does at the address of an account that a phone has made for itself: it is the key to
 * that account, and leaves the phone only to sign in there.
 */
export function mailboxOf({ email }: Pick<User, 'email'>): string | undefined {
  return email?.endsWith(`.${environment.anonymousMailDomain}`) ? undefined : email;
}
