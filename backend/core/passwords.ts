import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import errors from '@feathersjs/errors';
import { currentCaller } from './limits/concurrency-limit.ts';

const deriveNow = promisify(scrypt) as (password: string, salt: Buffer, length: number) => Promise<Buffer>;
const LENGTH = 32;

/** Node has four threads for this, which also pack the answers of everybody else. */
const AT_ONCE = 2;
const LONGEST_LINE = 100;
let deriving = 0;

interface Waiting {
  caller: string | undefined;
  /** How many of the same caller have been in line before. */
  before: number;
  begin: () => void;
  refuse: (reason: Error) => void;
}
const line: Waiting[] = [];

/** Everybody's first comes before anybody's second: nobody has many passwords to check, but an office has one address. */
function waitInLine(): Promise<void> {
  const caller = currentCaller();
  const before = caller ? line.filter((one) => one.caller === caller).length : 0;
  return new Promise((begin, refuse) => {
    const place = line.findLastIndex((one) => one.before <= before) + 1;
    line.splice(place, 0, { caller, before, begin, refuse });
    if (line.length <= LONGEST_LINE) return;
    const reason = 'Too many people sign in at this moment. Please try again soon.';
    line.pop()!.refuse(new errors.TooManyRequests(reason));
  });
}

async function derive(password: string, salt: Buffer): Promise<Buffer> {
  if (deriving < AT_ONCE) deriving++;
  else await waitInLine();
  try {
    return await deriveNow(password, salt, LENGTH);
  } finally {
    const next = line.shift();
    if (next) next.begin();
    else deriving--;
  }
}

/** Slow on purpose, but beside the event loop. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${(await derive(password, salt)).toString('hex')}`;
}

/** Takes as long without an account as with one, so that the time doesn't tell who has one. */
export async function isPassword(password: unknown, hash: string | undefined): Promise<boolean> {
  if (typeof password !== 'string') return false;
  const [salt = '', expected = ''] = (hash ?? '').split(':');
  const derived = await derive(password, Buffer.from(salt, 'hex'));
  return expected !== '' && timingSafeEqual(derived, Buffer.from(expected, 'hex'));
}

const FREE_TRIES = 10;
const LONGEST_WAIT = 60;
const MOST_REMEMBERED = 10_000;

/**
 * Checks passwords; who tries one after the other for the same address, or from the same browser, has to wait longer
 * and longer. A new password begins a new count.
 */
export class PasswordCheck {
  private readonly failures = new Map<string, { hash?: string; count: number; until: number }>();

  async passes(key: string, password: unknown, hash: string | undefined): Promise<boolean> {
    this.refuseWaiting(key, hash);
    const right = await isPassword(password, hash);
    this.refuseWaiting(key, hash); // they may also be tried all at once
    if (right) this.failures.delete(key);
    else this.countFailure(key, hash);
    return right;
  }

  private failuresOf(key: string, hash: string | undefined) {
    const failures = this.failures.get(key);
    return failures?.hash === hash ? failures : undefined;
  }

  private refuseWaiting(key: string, hash: string | undefined): void {
    const wait = Math.ceil(((this.failuresOf(key, hash)?.until ?? 0) - Date.now()) / 1000);
    if (wait > 0)
      throw new errors.TooManyRequests(
        `Too many wrong passwords. Please try again in ${wait} seconds, or set a new one by mail.`,
      );
  }

  private countFailure(key: string, hash: string | undefined): void {
    const count = (this.failuresOf(key, hash)?.count ?? 0) + 1;
    const wait = count < FREE_TRIES ? 0 : Math.min(2 ** (count - FREE_TRIES), LONGEST_WAIT);
    this.failures.set(key, { ...(hash && { hash }), count, until: Date.now() + wait * 1000 });
    if (this.failures.size > MOST_REMEMBERED) this.failures.delete(this.failures.keys().next().value!);
  }
}

/** Refuses a new password that is too easy to guess. */
export function checkNewPassword(password: unknown): asserts password is string {
  const strong =
    typeof password === 'string' &&
    password.length >= 8 &&
    password.length <= 200 &&
    [/\p{L}/u, /\d/, /[^\p{L}\d]/u].every((kind) => kind.test(password));
  if (!strong) {
    throw new errors.BadRequest(
      'The password needs at least 8 characters with letters, numbers and special characters',
    );
  }
}
