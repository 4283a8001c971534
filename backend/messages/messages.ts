import type { Backend } from '../core/backend.ts';
import type { Collection, Stored } from '../core/collection.ts';
import type { Account } from '../core/rights.ts';
import { pastMessages } from './seed.ts';

export interface Message extends Stored {
  title: string;
  /** May hold markup. */
  description?: string;
  time: string;
  read: boolean;
  /** Such as `heroicons_outline:bell`. Those with "check", "exclamation" and "x-circle" are coloured. */
  icon?: string;
  /** A path of the application, or an address elsewhere. */
  link?: string;
  useRouter?: boolean;
}

export type NewMessage = Pick<Message, 'title' | 'description' | 'icon' | 'link'>;
export type SendMessage = (userId: string, message: NewMessage) => Promise<Message>;

declare module '../core/records.ts' {
  interface Records {
    messages: Message;
  }
}

/** Every account's inbox. Other areas put something into it with the function that this returns. */
export function messages(backend: Backend, users: Collection<Account>): SendMessage {
  const inbox = backend.collection('messages', {
    readers: 'owner',
    writes: { patch: 'accounts', remove: 'accounts' },
    accept: ({ read }) => (typeof read === 'boolean' ? { read } : {}),
  });
  inbox.fill(() => [...users.all()].flatMap(({ _id }) => pastMessages(_id)));

  return (userId, message) => {
    const useRouter = message.link?.startsWith('/') ?? false;
    return inbox.create({ ...message, useRouter, userId, time: backend.clock.now(), read: false });
  };
}
