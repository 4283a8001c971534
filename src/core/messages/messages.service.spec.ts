/*
 * Checks that the message list follows what the back end answers to updates, deletions and marking
 * all as read. It also covers the order of loading and changing: a change made before the list is
 * there waits for it, and one made after a failed load reads the list itself.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { QueryService } from '../backend/query.service';
import { leave, provideApp, signIn } from '../../testing/app';
import { MessagesService } from './messages.service';
import type { InboxMessage } from '../../records/message';

const DEMO = { email: 'demo@zentaro.local', password: 'demo-Passw0rd' };

beforeEach(() => provideApp());
afterEach(leave);

it('changes the list as the back end answers, and waits for it', async () => {
  // The account needs more than three messages for the comparisons below.
  await signIn(DEMO);
  const messages = TestBed.inject(MessagesService);
  let list: InboxMessage[] = [];
  messages.messages$.subscribe((now) => (list = now));
  const { data } = await messages.findPage(0, 3);
  // `findPage` only returns its page and leaves the shared list alone.
  expect(list).toEqual([]);

  // Deliberately not awaited: it starts before the list is loaded, and its result must still be in
  // the list afterwards.
  const early = firstValueFrom(messages.update(data[0]._id, { read: true }));
  await messages.getAll();
  await early;
  expect(list.length).toBeGreaterThan(3);
  expect(list[0]).toMatchObject({ _id: data[0]._id, title: data[0].title, read: true });

  await expect(firstValueFrom(messages.update('000000000000000000000000', {}))).rejects.toMatchObject({
    status: 404,
  });
  await firstValueFrom(messages.delete(data[1]._id));
  // The second deletion has to resolve as well, unlike the update of an unknown message above.
  await firstValueFrom(messages.delete(data[1]._id)); // pressed twice
  expect(list.map(({ _id }) => _id)).not.toContain(data[1]._id);
  expect(list[0]._id).toBe(data[0]._id);

  await firstValueFrom(messages.markAllAsRead());
  expect(list.every(({ read }) => read)).toBe(true);
  // Asked for anew, to show that the change was stored and not just displayed.
  expect((await messages.findPage(0, 100)).data.every(({ read }) => read)).toBe(true);
});

it('reads the list anew for whoever changes a message after it could not be read', async () => {
  await signIn(DEMO);
  const messages = TestBed.inject(MessagesService);
  const { data } = await messages.findPage(0, 1);
  const inbox = TestBed.inject(QueryService).service('messages');
  const find = vi.spyOn(inbox, 'find').mockRejectedValue(new Error('Too busy'));
  const change = () => firstValueFrom(messages.update(data[0]._id, { read: true }));
  await expect(messages.getAll()).rejects.toThrow('Too busy');
  // With no list at hand the change tries to load it first, and so fails with the error of that
  // load.
  await expect(change()).rejects.toThrow('Too busy');
  find.mockRestore();
  // No `getAll` in between: the change alone brings the list back.
  expect(await change()).toMatchObject({ _id: data[0]._id, read: true });
  expect(messages.loadState()).toBe('loaded');
});
