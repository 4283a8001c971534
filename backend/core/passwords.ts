import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import errors from '@feathersjs/errors';

const derive = promisify(scrypt) as (password: string, salt: Buffer, length: number) => Promise<Buffer>;

/** Slow on purpose, but beside the event loop. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  return `${salt.toString('hex')}:${(await derive(password, salt, 32)).toString('hex')}`;
}

export async function isPassword(password: unknown, hash: string | undefined): Promise<boolean> {
  const [salt = '', expected = ''] = (hash ?? '').split(':');
  if (typeof password !== 'string' || !expected) return false;
  return timingSafeEqual(await derive(password, Buffer.from(salt, 'hex'), 32), Buffer.from(expected, 'hex'));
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
