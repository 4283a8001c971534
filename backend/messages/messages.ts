import type { InboxMessage } from '../../src/records/message.ts';
import {
  completePreferences,
  type ChannelPreferences,
  type NotificationEventKey,
} from '../../src/records/notifications.ts';
import type { User } from '../../src/records/user.ts';
import { sendMail } from '../accounts/accounts.ts';
import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { escapeMarkup } from '../core/markup.ts';

export type Message = Stored & InboxMessage;

/** Plain text, with names as users write them. */
export type NewMessage = Pick<Message, 'title' | 'description' | 'icon' | 'link'>;

declare module '../core/records.ts' {
  interface Records {
    messages: Message;
  }
}

/** Bots can tell of something each second. */
const MOST_KEPT = 1000;

/** Every account's inbox. */
export function messages(backend: Backend): void {
  backend.collection('messages', {
    readers: 'owner',
    writes: { patch: 'accounts', remove: 'accounts' },
    accept: ({ read }) => (typeof read === 'boolean' ? { read } : {}),
  });
}

/**
 * Tells an account what has happened, on the channels that its user has chosen for such events. What is several
 * events at once, the chief one first, is told once to whoever wants to hear of any.
 */
export async function sendMessage(
  backend: Backend,
  userId: string,
  events: NotificationEventKey | readonly [NotificationEventKey, ...NotificationEventKey[]],
  { title, description = '', ...message }: NewMessage,
): Promise<void> {
  const account = backend.records('users').one(userId);
  if (!account) return;
  const { email, push, telegram, inApp } = completePreferences(
    account['notifications'] as User['notifications'],
  );
  const kinds = [events].flat();
  const wanted = (channel: ChannelPreferences) => channel.enabled && kinds.some((kind) => channel[kind]);
  if (wanted(inApp)) {
    const useRouter = message.link?.startsWith('/') ?? false;
    const time = backend.clock.now();
    const markup = { title: escapeMarkup(title), description: escapeMarkup(description) };
    const kept = { ...message, ...markup, useRouter, userId, time, read: false };
    const inbox = backend.records('messages');
    await inbox.create(kept);
    for (const { _id } of [...inbox.all(userId)].slice(0, -MOST_KEPT)) await inbox.remove(_id);
  }
  if (wanted(email)) {
    const mail = { userId, to: account.email, template: kinds[0], subject: title, text: description };
    await sendMail(backend, mail);
  }
  // Neither leaves this machine: the log shows what would have been sent.
  const devices = Object.keys(account['push'] ?? {});
  if (wanted(push) && devices.length)
    backend.settings.log(`push to ${devices.join(' and ')} of ${userId}: ${title}`);
  if (wanted(telegram) && account['telegramId'])
    backend.settings.log(`telegram to ${account['telegramUsername'] ?? userId}: ${title}`);
}
