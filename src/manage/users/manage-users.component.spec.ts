/*
 * Plays two users against each other: the history of the first is answered late, that of the
 * second is refused. The late answer must not wipe out the failure shown for the second, and going
 * back to the list must.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { QueryService, type Query } from '../../core/backend/query.service';
import { provideApp } from '../../testing/app';
import { ManageUsersComponent } from './manage-users.component';

it('says that the history of the shown user is missing, and of no other', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  let answerLate!: (records: object[]) => void;
  const readRecords = async (path: string, { userId }: Query) => {
    if (path === 'users') return ['Ann', 'Bob'].map((name) => ({ _id: name, name, email: '' }));
    if (path === 'events') return [];
    if (userId === 'Bob') throw new Error('Refused');
    // Only the access records of Ann get here, and they stay pending until the test calls
    // answerLate.
    return new Promise((resolve) => (answerLate = resolve));
  };
  const queries = { readRecords, watchReconnection: () => NEVER };
  provideApp({ provide: QueryService, useValue: queries });
  const fixture = TestBed.createComponent(ManageUsersComponent);
  const page: HTMLElement = fixture.nativeElement;
  const press = (text: string) =>
    [...page.querySelectorAll('button')].find(({ textContent }) => textContent.includes(text))!.click();
  const alert = () => page.querySelector('kit-load-failure');

  await expect.poll(() => page.textContent).toContain('Bob');
  press('Ann');
  press('Bob');
  await expect.poll(alert).not.toBeNull();
  answerLate([]);
  // Waits for a timer, so that the promise callbacks of the late answer have run; checking at once
  // would prove nothing.
  await new Promise((resolve) => setTimeout(resolve));
  await fixture.whenStable();
  expect(alert()).not.toBeNull();
  press('Back');
  await expect.poll(alert).toBeNull();
});
