import type { User } from '../../records/user';
import type { Page } from '../backend/backend.service';
import { TOKEN_KEY } from './token';

declare global {
  interface Window {
    /** The user, asked for by the page itself while its scripts were on their way, and with which token. */
    earlyUser?: { token: string; answer: Promise<Page<User> | undefined> };
  }
}

/** The page's own question, for the first who needs its answer; that is nothing when it failed. */
export function takeEarlyUser(): Promise<Page<User> | undefined> | undefined {
  const early = window.earlyUser;
  delete window.earlyUser;
  return early?.token === localStorage.getItem(TOKEN_KEY) ? early?.answer : undefined;
}
