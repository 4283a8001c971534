import { DAY, HOUR } from '../../src/records/time.ts';
import type { Backend } from '../core/backend.ts';
import { Random } from '../core/random.ts';

const ago = (time: number) => new Date(Date.now() - time).toISOString();

/** The demo accounts have a past, so that their settings have something to show. */
export function accountHistory(backend: Backend): void {
  const demo = [...backend.records('users').all()].filter((account) => account['demo']);
  backend.records('users/access').fill(() => demo.flatMap(({ _id }) => pastLogins(_id)));
  backend.records('emails').fill(() => demo.flatMap(({ _id, email }) => pastMails(_id, email)));
  backend.records('keys').fill(() => demo.flatMap(({ _id }) => pastKeys(_id)));
}

/** Sign-ins of the last weeks, at home, at work and on the way. */
function pastLogins(userId: string) {
  const random = new Random('logins');
  return Array.from({ length: 9 }, (_, index) => ({
    userId,
    strategy: random.pick(['local', 'local', 'google']),
    ip: random.pick(['198.51.100.24', '198.51.100.24', '203.0.113.7', '192.0.2.146']),
    createdAt: ago((index + 1) * 2.9 * DAY + random.between(0, 12) * HOUR),
  }));
}

/** Mails of the last week: most arrived, one did not. */
function pastMails(userId: string, to: string) {
  const mails = [
    [20, 'Your daily report', 'daily-report', 'sent'],
    [27, 'Backtest finished', 'backtest', 'sent'],
    [44, 'Your daily report', 'daily-report', 'sent'],
    [51, 'A trading protection was triggered', 'protection', 'failed'],
    [68, 'Your daily report', 'daily-report', 'sent'],
    [93, 'New sign-in to your account', 'sign-in', 'sent'],
  ] as const;
  return mails.map(([hours, subject, template, status]) => ({
    userId,
    to,
    subject,
    template,
    status,
    createdAt: ago(hours * HOUR),
    ...(status === 'sent'
      ? { sentAt: ago(hours * HOUR - 4000) }
      : { error: 'The mail server did not answer in time' }),
  }));
}

/** One key in use, one that has never been used, and one that has run out. None of them opens anything. */
function pastKeys(userId: string) {
  const keys = [
    { name: 'Portfolio sheet', scopes: ['read'], createdAt: ago(80 * DAY), lastUsedAt: ago(3 * HOUR) },
    { name: 'Alert script', scopes: ['read', 'write'], createdAt: ago(12 * DAY) },
    {
      name: 'Old tax export',
      scopes: ['read'],
      createdAt: ago(200 * DAY),
      expiresAt: ago(110 * DAY),
      lastUsedAt: ago(115 * DAY),
    },
  ];
  return keys.map((key) => ({ ...key, userId, active: true }));
}
