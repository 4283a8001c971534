import errors from '@feathersjs/errors';
import type { Backend, Context, KeptService } from '../core/backend.ts';
import type { Collection } from '../core/collection.ts';
import { checkNewPassword, hashPassword, isPassword } from '../core/passwords.ts';
import { isRecord } from '../core/query.ts';
import { only, type Account, type Call, type Data } from '../core/rights.ts';
import { Tickets } from '../core/tickets.ts';
import type { SendMail } from './emails.ts';

const HOUR = 60 * 60 * 1000;
const DAY = 24 * HOUR;
const PASSWORD_CHANGES_A_DAY = 2;

// prettier-ignore
const PROFILE = [
  'name', 'avatar', 'anon', 'appearance', 'timezone', 'displayCurrency', 'country', 'language', 'profile',
  'about', 'title', 'company', 'notifications', 'push', 'supervised',
];

declare module '../core/records.ts' {
  interface Records {
    users: Account;
  }
}

/** Accounts, and everything a person does about a password or an address. */
export function accounts(backend: Backend, sendMail: SendMail): KeptService<Account> {
  const { settings } = backend;
  const tickets = new Tickets(backend.store);

  const users = backend.collection('users', {
    owner: '_id',
    readers: 'owner',
    staff: true,
    writes: { create: 'visitors', patch: 'accounts' },
    accept: (data, call) => (call.method === 'create' ? signUp(data) : acceptProfile(data, call)),
    hidden: ['password', 'passwordChanges'],
    methods: { onboard: async (_data, account) => account },
  });

  users.hooks({
    after: {
      create: [
        async ({ result, params }: Context) => {
          const account = result as Account;
          if (!params.provider || account['isVerified']) return;
          const token = await tickets.issue(account._id, 'confirm', 7 * DAY);
          await mail(account, 'confirm', 'Confirm your email address', link('account-confirm', token));
        },
      ],
    },
  });

  async function signUp(data: Data): Promise<Data> {
    const { name, password, timezone, referralCodeUsed } = data;
    const email = readAddress(data['email']);
    if (typeof name !== 'string' || !name.trim()) throw new errors.BadRequest('A name is required');
    if (data['agreements'] !== true) throw new errors.BadRequest('Please agree to the terms');
    if (byAddress(users, email)) {
      throw new errors.Conflict('An account with this email address exists already', { code: 11000 });
    }
    // Phones make themselves an account whose address nobody reads: it is usable at once.
    const anon = email.endsWith(`.${settings.anonymousDomain}`);
    if (!anon || typeof password !== 'string' || password.length < 8) checkNewPassword(password);
    return {
      name: name.trim().slice(0, 200),
      email,
      password: await hashPassword(password),
      role: 'user',
      anon,
      isVerified: anon,
      ...(typeof timezone === 'string' && { timezone }),
      ...(typeof referralCodeUsed === 'string' && { referralCodeUsed }),
    };
  }

  backend.operation('users/forgot-password', 'visitors', async ({ email }) => {
    const account = byAddress(users, readAddress(email));
    if (account) {
      const token = await tickets.issue(account._id, 'reset', HOUR);
      await mail(account, 'reset', 'Reset your password', link('reset-password', token));
    }
    return { sent: true }; // the same for every address: nobody learns who has an account
  });

  backend.operation('users/reset-password', 'visitors', async ({ token, password }) => {
    checkNewPassword(password);
    const { userId } = await tickets.redeem('reset', token);
    // Whoever got the mail has also shown that the address is theirs.
    await users.patch(userId, { password: await hashPassword(password), isVerified: true });
    return { reset: true };
  });

  backend.operation('users/confirm', 'visitors', async ({ token }, account) => {
    const isCode = typeof token === 'string' && /^\d{6}$/.test(token);
    if (isCode && !account) throw new errors.BadRequest('Please sign in to confirm a new email address');
    const { userId, email } = isCode
      ? await tickets.redeem('email', token, account!._id)
      : await tickets.redeem('confirm', token);
    if (email) refuseTaken(email);
    await users.patch(userId, { isVerified: true, ...(email && { email }) });
    return { confirmed: true };
  });

  backend.operation(
    'users/change-password',
    'accounts',
    async ({ email, password, newPassword }, account) => {
      await checkOwner(account, email, password);
      const changes = ((account['passwordChanges'] ?? []) as number[]).filter(
        (time) => time > Date.now() - DAY,
      );
      if (changes.length >= PASSWORD_CHANGES_A_DAY)
        throw new errors.BadRequest('The password was changed twice today');
      checkNewPassword(newPassword);
      await users.patch(account._id, {
        password: await hashPassword(newPassword),
        passwordChanges: [...changes, Date.now()],
      });
      return { changed: true };
    },
  );

  backend.operation('users/change-email', 'accounts', async ({ email, newEmail, password }, account) => {
    await checkOwner(account, email, password);
    const address = readAddress(newEmail);
    refuseTaken(address);
    const code = await tickets.issue(account._id, 'email', HOUR, address);
    await mail(
      { ...account, email: address },
      'email',
      'Confirm your new email address',
      `your code is ${code}`,
    );
    return { sent: true };
  });

  backend.operation('users/unlock', 'accounts', async ({ email, password }, account) => {
    await checkOwner(account, email, password);
    return { unlocked: true };
  });

  function refuseTaken(email: string): void {
    if (byAddress(users, email)) throw new errors.Conflict('Another account has this email address');
  }

  function mail(
    { _id: userId, email: to }: Account,
    template: string,
    subject: string,
    text: string,
  ): Promise<void> {
    return sendMail({ userId, to, template, subject, text });
  }

  function link(page: string, token: string): string {
    return `${settings.site}/${page}?token=${token}`;
  }

  return users;
}

export function byAddress(users: Collection<Account>, email: unknown): Account | undefined {
  if (typeof email !== 'string') return undefined;
  const address = email.trim().toLowerCase();
  for (const account of users.all()) if (account.email === address) return account;
  return undefined;
}

function readAddress(email: unknown): string {
  const address = typeof email === 'string' ? email.trim().toLowerCase() : '';
  if (address.length > 254 || !/^[^\s@]+@[^\s@]+$/.test(address)) {
    throw new errors.BadRequest('Please enter a valid email address');
  }
  return address;
}

/** A wrong password is a plain refusal here: a 401 would end the session. */
async function checkOwner(account: Account, email: unknown, password: unknown): Promise<void> {
  const right = readAddress(email) === account.email && (await isPassword(password, account.password));
  if (!right) throw new errors.BadRequest('Wrong password');
}

function acceptProfile(data: Data, { account, current }: Call<Account>): Data {
  const changes = only(...PROFILE, ...(account?.role === 'admin' ? ['role', 'blocked'] : []))(data);
  // Each device sends its own push token alone.
  if (isRecord(changes['push'])) changes['push'] = { ...(current?.['push'] as object), ...changes['push'] };
  return changes;
}
