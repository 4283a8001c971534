/*
 * Lets a real session run out by moving the clock, then reads and changes a user over the socket
 * and over REST. Both ways must lead to the same questions: SessionEnd asks once for repeated
 * reads, but again for a change, which goes through once the user has signed in.
 */
import { HttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { DAY } from '../../records/time';
import { leave, newAccount, provideApp, signIn } from '../../testing/app';
import { BackendService } from '../backend/backend.service';
import { environment } from '../environment';
import { FreshStart } from './fresh-start';
import { ASK_TO_SIGN_IN, SessionEnd } from './session-end.service';

const socket = () => TestBed.inject(BackendService).app.service('users');
const http = () => TestBed.inject(HttpClient);
const address = `${environment.api.url}/users`;

afterEach(() => {
  vi.useRealTimers();
  leave();
});

it.each([
  // By a clock that is behind, the session would go on for half a minute.
  ['socket', 30 * DAY - 30_000, () => socket().find(), (id: string) => socket().patch(id, { name: 'New' })],
  [
    'REST',
    31 * DAY,
    () => firstValueFrom(http().get(address)),
    (id: string) => firstValueFrom(http().patch(`${address}/${id}`, { name: 'New' })),
  ],
])('asks once for what is read when a session has run out, and before each change: %s', async (...ways) => {
  const [, time, read, change] = ways;
  // Settles without a new session, like a user who puts signing in off.
  const ask = vi.fn(() => Promise.resolve());
  provideApp({ provide: ASK_TO_SIGN_IN, useValue: ask });
  const freshStart = vi.spyOn(TestBed.inject(FreshStart), 'open').mockReturnValue();
  const account = await newAccount();
  const { _id } = await signIn(account);
  TestBed.inject(SessionEnd);

  // Only Date is replaced: timers still run, so requests and the reconnection can finish.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + time });
  TestBed.inject(BackendService).app.io.disconnect().connect(); // the back end ends connections with their sessions
  // The first refusal asks and sets isPutOff; the second finds it set and stays silent.
  for (let count = 0; count < 2; count++) await expect(read()).rejects.toThrow();
  expect(ask).toHaveBeenCalledTimes(1);
  // A change asks in spite of isPutOff, and fails before it is sent.
  await expect(change(_id)).rejects.toThrow('Your session has ended. Please sign in again.');
  expect(ask).toHaveBeenCalledTimes(2);

  ask.mockImplementation(async () => {
    vi.useRealTimers(); // a new session would be over, too
    await signIn(account);
  });
  // The change waits for the sign-in, then is carried out.
  await expect(change(_id)).resolves.toMatchObject({ name: 'New' });
  expect(freshStart).not.toHaveBeenCalled();
});
