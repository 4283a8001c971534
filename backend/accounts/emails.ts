import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';

interface Email extends Stored {
  to: string;
  subject: string;
  template: string;
  status: 'sent' | 'failed' | 'pending';
  sentAt: string;
}

export type SendMail = (mail: {
  userId: string;
  to: string;
  subject: string;
  template: string;
  text: string;
}) => Promise<void>;

const WEEK = 7 * 24 * 60 * 60 * 1000;

declare module '../core/records.ts' {
  interface Records {
    emails: Email;
  }
}

/**
 * No mail leaves this machine: its text goes to the log, where a developer finds the link, and the
 * account sees that it was sent. The record never holds the text, since links in it open accounts.
 */
export function emails(backend: Backend): SendMail {
  const sent = backend.collection('emails', { readers: 'owner', staff: true });

  return async ({ text, ...mail }) => {
    const now = backend.clock.now();
    const oldest = new Date(Date.now() - WEEK).toISOString();
    await sent.remove(null, { scope: mail.userId, query: { createdAt: { $lt: oldest } } });
    await sent.create({ ...mail, status: 'sent', sentAt: now });
    backend.settings.log(`mail to ${mail.to}: ${mail.subject}: ${text}`);
  };
}
