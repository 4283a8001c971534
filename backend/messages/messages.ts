import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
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

declare module '../core/records.ts' {
  interface Records {
    messages: Message;
  }
}

/** Every account's inbox. */
export function messages(backend: Backend): void {
  const inbox = backend.collection('messages', {
    readers: 'owner',
    writes: { patch: 'accounts', remove: 'accounts' },
    accept: ({ read }) => (typeof read === 'boolean' ? { read } : {}),
  });
  inbox.fill(() => [...backend.records('users').all()].flatMap(({ _id }) => pastMessages(_id)));
}

/** Puts something into an account's inbox. */
export function sendMessage(backend: Backend, userId: string, message: NewMessage): Promise<Message> {
  const useRouter = message.link?.startsWith('/') ?? false;
  const time = backend.clock.now();
  return backend.records('messages').create({ ...message, useRouter, userId, time, read: false });
}
