import errors from '@feathersjs/errors';
import { DAY, HOUR, MINUTE } from '../../src/records/time.ts';
import type { Backend, Context } from '../core/backend.ts';
import { networkOf } from '../core/limits/concurrency-limit.ts';
import { checkNewPassword, hashPassword, PasswordCheck } from '../core/passwords.ts';
import { isRecord } from '../core/query.ts';
import { refuse } from '../core/reading.ts';
import type { Account, Connection, Data } from '../core/rights.ts';
import { OneTimeTokens } from './one-time-tokens.ts';
import { byAddress, isOfPhone, mailboxOf, readAddress, readNewAddress } from './addresses.ts';
import { sendMail } from './emails.ts';
import { acceptProfile } from './profile.ts';
import { idOf, type Sessions } from './sessions.ts';

const PASSWORD_CHANGES_A_DAY = 2;
const CODES_A_DAY = 10;
const LONGEST_TEXT = 100;
/** Without what a stranger may have linked to an account. */
const UNLINKED = {
  telegramId: undefined,
  telegramUsername: undefined,
  confirmedIn: undefined,
};

declare module '../core/records.ts' {
  interface Records {
    users: Account;
  }
}

/**
 * Accounts, and everything a person does about a password or an address. Gives what sends the link that confirms an
 * address: it is also for those who have lost the first one.
 */
export function userAccounts(backend: Backend): (account: Account) => Promise<void> {
  const { settings } = backend;
  const oneTimeTokens = new OneTimeTokens(backend.store);
  const passwords = new PasswordCheck();
  /** When the accounts have asked for codes, within the last day. */
  const codes = new Map<string, number[]>();
  /**
   * From where codes were sent to which mailbox within the last minute. Many accounts are easily made, but whoever asks
   * from elsewhere mustn't keep people from their own codes.
   */
  const ways = new Map<string, number>();

  const users = backend.collection('users', {
    owner: '_id',
    readers: 'owner',
    staff: 'writes',
    writes: { create: 'visitors', patch: 'accounts' },
    accept: (data, call) => (call.method === 'create' ? signUp(data) : acceptProfile(data, call)),
    hidden: ['password', 'passwordChanges', 'confirmedIn', 'email', 'phoneEmail', 'push'],
    present: ({ _id, email, push, confirmedIn }, reader) => {
      const isInPerson = reader?._id === _id && !reader.isProgram;
      // Whoever knows the address of a phone's account can sign in there, and whoever knows a device's push token can
      // have the device: neither staff nor the user's programs must.
      return {
        email: isOfPhone(email, settings) && !isInPerson ? `…@${email.split('@')[1]}` : email,
        ...(isInPerson && { push }),
        ...(confirmedIn && { isUnproven: true }),
      };
    },
    methods: { onboard: async (_data, account) => account },
  });

  users.hooks({
    after: {
      create: [
        async ({ result, params }: Context) => {
          const account = result as Account;
          if (params.provider && !account['isVerified']) await sendConfirmation(account);
        },
      ],
      patch: [
        async ({ data, result }: Context) => {
          if (isRecord(data.push)) await takeOverDevices(result as Account, data.push);
        },
      ],
    },
  });

  // Anybody can sign up with an address: only who has confirmed it takes room of whoever reads its mails.
  const assign = ({ _id, email, isVerified }: Account) =>
    backend.quotas.assign(_id, isVerified ? mailboxOf(email) : _id, isOfPhone(email, settings));
  for (const account of users.all()) assign(account);
  users.on('created', assign);
  users.on('patched', assign);

  /** Whoever used a device before must not have their trades told to the one who uses it now. */
  async function takeOverDevices({ _id: owner }: Account, tokens: Data): Promise<void> {
    for (const account of [...users.all()]) if (account._id !== owner) await forgetDevices(account, tokens);
  }

  /** All browsers share a member: only the very same token goes. */
  async function forgetDevices({ _id, push }: Account, tokens: Data): Promise<void> {
    if (!isRecord(push)) return;
    const left = Object.entries(push).filter(([platform, token]) => !token || token !== tokens[platform]);
    if (left.length < Object.keys(push).length) await users.patch(_id, { push: Object.fromEntries(left) });
  }

  async function sendConfirmation(account: Account): Promise<void> {
    if (oneTimeTokens.isFresh(account._id, 'confirm')) return;
    const token = await oneTimeTokens.issue(account._id, 'confirm', 7 * DAY);
    await mail(account, 'confirm', 'Confirm your email address', link('account-confirm', token));
  }

  async function signUp(data: Data): Promise<Data> {
    const { name, password, timezone, referralCodeUsed, couponUsed } = data;
    // No zone and no code is longer; visitors could fill the memory with such texts.
    const texts = Object.entries({ timezone, referralCodeUsed, couponUsed }).filter(
      ([, text]) => typeof text === 'string' && text.length <= LONGEST_TEXT,
    );
    const email = readNewAddress(data['email'], settings);
    if (typeof name !== 'string' || !name.trim()) refuse('A name is required');
    if (data['agreements'] !== true) refuse('Please agree to the terms');
    const anon = isOfPhone(email, settings); // usable at once
    if (!anon || typeof password !== 'string' || password.length < 8) checkNewPassword(password);
    const hash = await hashPassword(password);
    // Only now: somebody else may have taken the address meanwhile.
    if (byAddress(users, email)) {
      throw new errors.Conflict('An account with this email address exists already', { code: 11000 });
    }
    return {
      name: name.trim().slice(0, 200),
      email,
      password: hash,
      role: 'user',
      anon,
      isVerified: anon,
      ...Object.fromEntries(texts),
    };
  }

  backend.operation('users/forgot-password', 'visitors', async ({ email }) => {
    const account = byAddress(users, readAddress(email));
    // Whoever asks again and again must not make the link worthless that is on its way.
    if (account && !oneTimeTokens.isFresh(account._id, 'reset')) {
      const token = await oneTimeTokens.issue(account._id, 'reset', HOUR);
      await mail(account, 'reset', 'Reset your password', link('reset-password', token));
    }
    return { sent: true }; // the same for every address: nobody learns who has an account
  });

  backend.operation('users/reset-password', 'visitors', async ({ token, password }) => {
    checkNewPassword(password);
    const hash = await hashPassword(password); // which may be refused: the link still holds then
    const { userId } = await oneTimeTokens.redeem('reset', token);
    const { isVerified, confirmedIn } = users.one(userId)!;
    // Whoever got the mail has also shown that the address is theirs. Who has signed up with it may be somebody else.
    const changes = {
      isVerified: true,
      ...(!isVerified && { referralCodeUsed: undefined, couponUsed: undefined }),
      ...(confirmedIn && UNLINKED),
    };
    const ended = confirmedIn && 'API keys and the link to Telegram have ended with the old one; ';
    const account = await setPassword(userId, hash, { changes, ended });
    if (confirmedIn) await backend.records('keys').remove(null, { scope: userId });
    return { reset: true, browser: sessions().markBrowser(account) };
  });

  backend.operation('users/confirm', 'visitors', async ({ token }, account) => {
    // Whoever is signed in may have mistyped one; links have long tokens.
    const isCode = typeof token === 'string' && (account ? token.length < 12 : /^\d{6}$/.test(token));
    if (isCode && !account) refuse('Please sign in to confirm a new email address');
    if (isCode) {
      const { email } = await oneTimeTokens.redeem('email', token, account!._id);
      await setAddress(account!, email!);
    } else {
      const { userId } = await oneTimeTokens.redeem('confirm', token);
      const browser = sessions().markBrowser(users.one(userId)!);
      await users.patch(userId, { isVerified: true, confirmedIn: idOf(browser) });
      return { confirmed: true, browser };
    }
    return { confirmed: true };
  });

  backend.operation('users/change-password', 'accounts', async (data, account, params) => {
    await checkOwner(account, data['email'], data['password']);
    if (changesOfToday(account).length >= PASSWORD_CHANGES_A_DAY)
      refuse('The password was changed twice today');
    checkNewPassword(data['newPassword']);
    const hash = await hashPassword(data['newPassword']);
    // Its owner may have set another one by mail meanwhile.
    if (users.one(account._id)!.password !== account.password) refuse('Wrong password');
    const changed = await setPassword(account._id, hash, { kept: params.connection });
    const accessToken = await sessions().renew(changed, params);
    return { changed: true, accessToken, browser: sessions().markBrowser(changed) };
  });

  backend.operation(
    'users/change-email',
    'accounts',
    async ({ email, newEmail, password }, account, params) => {
      await checkOwner(account, email, password);
      const address = readNewAddress(newEmail, settings);
      unconfirmedAt(address, account);
      countCode(account._id, `${mailboxOf(address)} ${networkOf(params.headers)}`);
      const code = await oneTimeTokens.issue(account._id, 'email', HOUR, address);
      await mail(
        { ...account, email: address },
        'email',
        'Confirm your new email address',
        `your code is ${code}`,
      );
      return { sent: true };
    },
  );

  /** For who signs out: what comes after that may be read by somebody else. */
  backend.operation('users/forget-device', 'accounts', async (tokens, account) => {
    await forgetDevices(account, tokens);
    return { forgotten: true };
  });

  backend.operation('users/unlock', 'accounts', async ({ email, password }, account) => {
    await checkOwner(account, email, password);
    return { unlocked: true };
  });

  /**
   * A new password ends what the old one has opened: links, codes, all sessions but one, and the push messages of
   * devices, which ask for them again as soon as their user is signed in there.
   */
  async function setPassword(
    id: string,
    password: string,
    { changes, kept, ended = '' }: { changes?: Partial<Account>; kept?: Connection; ended?: string },
  ): Promise<Account> {
    const former = users.one(id)!;
    const passwordChanges = [...changesOfToday(former), Date.now()];
    const account = (await users.patch(id, {
      ...changes,
      // With an address of its own as well, it is nobody's phone's any more.
      ...(!isOfPhone(former.email, settings) && { anon: false, phoneEmail: undefined }),
      push: undefined,
      password,
      passwordChanges,
    })) as Account;
    backend.channels.disconnect(id, { kept });
    await oneTimeTokens.void(id);
    const text = `${ended}if it wasn't you, set another one: ${settings.site}/forgot-password`;
    await mail(account, 'password-changed', 'Your password was changed', text);
    return account;
  }

  /** What was sent to the old address is worthless from now on, and whoever reads there hears of it. */
  async function setAddress(account: Account, email: string): Promise<void> {
    if (email === account.email) return;
    const unconfirmed = unconfirmedAt(email, account);
    await users.patch(account._id, {
      email,
      isVerified: true,
      confirmedIn: undefined,
      ...(isOfPhone(account.email, settings) && { phoneEmail: account.email }),
    });
    await oneTimeTokens.void(account._id);
    if (unconfirmed) {
      await oneTimeTokens.void(unconfirmed._id);
      await users.remove(unconfirmed._id);
    }
    const text = `it is ${email} now; if it wasn't you, please contact support`;
    await mail(account, 'email-changed', 'Your email address was changed', text);
  }

  /** A wrong password is a plain refusal here: a 401 would end the session. */
  async function checkOwner(account: Account, email: unknown, password: unknown): Promise<void> {
    const right = await passwords.passes(account.email, password, account.password);
    if (!right || readAddress(email) !== account.email) refuse('Wrong password');
  }

  /** Each code is a mail to somebody who may not want it, and lets its account guess a few times. */
  function countCode(userId: string, way: string): void {
    const now = Date.now();
    const sent = (codes.get(userId) ?? []).filter((time) => time > now - DAY);
    for (const [former, time] of ways) if (time <= now - MINUTE) ways.delete(former);
    if (sent.at(-1)! > now - MINUTE || ways.has(way))
      throw new errors.TooManyRequests('A code was sent just now. Please wait a minute before the next one.');
    if (sent.length >= CODES_A_DAY)
      throw new errors.TooManyRequests(`${CODES_A_DAY} codes were sent today. Please try again tomorrow.`);
    codes.set(userId, [...sent, now]);
    ways.set(way, now);
  }

  /**
   * Who else has signed up with an address that an account is to get. Anybody can: until they confirm it, it is free for
   * whoever reads its mails.
   */
  function unconfirmedAt(email: string, { _id }: Account): Account | undefined {
    const holder = byAddress(users, email);
    if (holder?._id === _id) return undefined;
    if (holder?.['isVerified']) throw new errors.Conflict('Another account has this email address');
    return holder;
  }

  function mail(
    { _id: userId, email: to }: Account,
    template: string,
    subject: string,
    text: string,
  ): Promise<void> {
    return sendMail(backend, { userId, to, template, subject, text });
  }

  function sessions(): Sessions {
    return backend.app.service('authentication') as unknown as Sessions;
  }

  function link(page: string, token: string): string {
    return `${settings.site}/${page}?token=${token}`;
  }

  return sendConfirmation;
}

function changesOfToday({ passwordChanges = [] }: Account): number[] {
  return passwordChanges.filter((time) => time > Date.now() - DAY);
}
