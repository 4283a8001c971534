import { DAY } from '../../src/records/time.ts';
import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { isOfPhone } from './addresses.ts';

interface Email extends Stored {
  to: string;
  subject: string;
  template: string;
  status: 'sent' | 'failed' | 'pending';
  sentAt: string;
}

type Mail = Pick<Email, 'to' | 'subject' | 'template'> & { userId: string; text: string };

const WEEK = 7 * DAY;
/** Bots can cause one each second. */
const MOST_KEPT = 1000;

declare module '../core/records.ts' {
  interface Records {
    emails: Email;
  }
}

/** The mails that an account got in the last days. */
export function emails(backend: Backend): void {
  const isRecent = ({ createdAt }: Email) => Date.now() - Date.parse(createdAt!) < WEEK;
  backend.collection('emails', { readers: 'owner', staff: true, sees: isRecent });
}

/**
 * No mail leaves this machine: its text goes to the log, where a developer finds the link, and the
 * account sees that it was sent. The record never holds the text, since links in it open accounts.
 */
export async function sendMail(backend: Backend, { text, ...mail }: Mail): Promise<void> {
  if (isOfPhone(mail.to, backend.settings)) return;
  const sent = backend.records('emails');
  const now = backend.clock.now();
  const oldest = new Date(Date.now() - WEEK).toISOString();
  const kept = [...sent.all(mail.userId)];
  for (const [index, { _id, createdAt }] of kept.entries())
    if (createdAt! < oldest || index <= kept.length - MOST_KEPT) await sent.remove(_id);
  await sent.create({ ...mail, status: 'sent', sentAt: now });
  backend.settings.log(`mail to ${mail.to}: ${mail.subject}: ${text}`);
}
