import { createHash, createHmac, timingSafeEqual } from 'node:crypto';
import errors from '@feathersjs/errors';
import type { Backend } from '../core/backend.ts';
import { refuse } from '../core/reading.ts';
import type { Data, GuardedParams } from '../core/rights.ts';

const DAY = 24 * 60 * 60;

/**
 * Links an account to the messenger by a sign-in there. `TELEGRAM_BOT_TOKEN` is the token of the bot under
 * whose name the client asks for it: without it nobody can be linked, since anybody could claim to be anybody.
 */
export function telegram(backend: Backend): void {
  const { app } = backend;
  const users = backend.records('users');
  const token = process.env['TELEGRAM_BOT_TOKEN'] ?? '';

  const links = {
    async create(login: Data, { account }: GuardedParams): Promise<object> {
      if (!token) refuse('Telegram is not set up on this server');
      checkLogin(login, token);
      const telegramUsername = login['username'];
      const telegramId = String(login['id']);
      // Whoever writes to the bot stands for one account.
      if (users.where({ telegramId }).some(({ _id }) => _id !== account!._id))
        throw new errors.Conflict('This Telegram account is linked to another account already');
      await users.patch(account!._id, { telegramId, telegramUsername });
      return { telegramUsername };
    },
    async remove(_id: unknown, { account }: GuardedParams): Promise<object> {
      await users.patch(account!._id, { telegramId: undefined, telegramUsername: undefined });
      return { removed: true };
    },
  };
  app.use('telegram/link', links as never, { methods: ['create', 'remove'] });
}

/** The messenger signs what it says about a person with the bot's token, and dates it. */
function checkLogin({ hash, ...login }: Data, token: string): void {
  const text = Object.entries(login)
    .map(([name, value]) => `${name}=${String(value)}`)
    .sort()
    .join('\n');
  // Otherwise the same text, and its signature, would stand for other fields as well.
  if (text.split('\n').length !== Object.keys(login).length || typeof login['auth_date'] !== 'number')
    refuse('This is no sign-in of Telegram');
  const key = createHash('sha256').update(token).digest();
  const expected = createHmac('sha256', key).update(text).digest();
  const given = Buffer.from(String(hash), 'hex');
  if (given.length !== expected.length || !timingSafeEqual(given, expected))
    refuse('This sign-in does not come from Telegram');
  if (login['auth_date'] < Date.now() / 1000 - DAY)
    refuse('This sign-in is too old. Please sign in with Telegram again.');
}
