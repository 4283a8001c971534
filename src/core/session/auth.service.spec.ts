import { HttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { leave, newAccount, provideApp, signIn } from '../../testing/app';
import { BackendService, type Page } from '../backend/backend.service';
import { QueryService } from '../backend/query.service';
import { environment } from '../environment';
import { FeatureFlagService } from '../feature-flags/feature-flag.service';
import { AuthService } from './auth.service';
import { SessionEnd } from './session-end';
import { TOKEN_KEY } from './token';
import type { User } from '../../records/user';
import { UserService } from './user.service';

beforeEach(() => provideApp());
afterEach(leave);

const auth = () => TestBed.inject(AuthService);
const users = () => TestBed.inject(UserService);
const service = (path: string) => TestBed.inject(BackendService).app.service(path);
const check = () => firstValueFrom(auth().check());

it('signs in: token kept, user in the store, socket and REST run as the user', async () => {
  const account = await newAccount();
  await signIn(account);
  expect(await check()).toBe(true);
  expect(users().user).toMatchObject({ email: account.email });
  await expect(service('toggles').find()).resolves.toBeTruthy();
  const page = await firstValueFrom(users().get());
  expect(page.data[0].email).toBe(account.email);
});

it('leaves nothing behind after signing out, on the socket neither', async () => {
  await signIn();
  TestBed.inject(QueryService).setData(['traders', 'find', {}], { data: ['secret'] });
  const ended = vi.fn();
  TestBed.inject(SessionEnd).ended$.subscribe(ended);

  const done = firstValueFrom(auth().signOut());
  expect([auth().accessToken, users().user]).toEqual(['', undefined]);
  expect(TestBed.inject(QueryService).getData(['traders', 'find', {}])).toBeUndefined();
  expect(ended).toHaveBeenCalledOnce();
  await done;
  await expect(service('toggles').find()).rejects.toMatchObject({ code: 401 });
  expect(await check()).toBe(false);
});

it('lets no answer through that belongs to the former session', async () => {
  await signIn();
  const late = service('toggles').find();
  void auth().signOut();
  await expect(late).rejects.toMatchObject({ code: 401, message: 'The session has ended' });
});

it('keeps the new session when a sign-out is still under way', async () => {
  await signIn();
  const next = await newAccount();
  void auth().signOut();
  await firstValueFrom(auth().signIn(next), { defaultValue: undefined });
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(users().user?.email).toBe(next.email);
  expect(auth().accessToken).toBeTruthy();
  await expect(service('toggles').find()).resolves.toBeTruthy();
});

it('follows another page that has signed in somebody else', async () => {
  const first = await signIn();
  const flags = () => TestBed.inject(FeatureFlagService).getAllFlags().length;
  await expect.poll(flags).toBeGreaterThan(0);

  const next = await newAccount();
  const answer = await fetch(`${environment.api.url}/authentication`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ strategy: 'local', ...next }),
  });
  localStorage.setItem(TOKEN_KEY, (await answer.json()).accessToken);
  expect(await check()).toBe(true);
  expect(users().user?.email).toBe(next.email);
  const { data } = await service('users').find<Page<User>>();
  expect(data.map(({ email }) => email)).toEqual([next.email]);
  expect(next.email).not.toBe(first.email);
  await expect.poll(flags).toBeGreaterThan(0);
});

it('gives the refusal of a wrong password as the back end says it, and no session', async () => {
  const account = { ...(await newAccount()), password: 'wrong' };
  await expect(firstValueFrom(auth().signIn(account))).rejects.toMatchObject({
    error: { name: 'NotAuthenticated', message: 'Wrong email address or password' },
  });
  expect(auth().accessToken).toBe('');
});

it('ends the session when a REST call is answered with 401', async () => {
  await signIn();
  // A token that looks good here and is not: its signature is another one.
  localStorage.setItem(TOKEN_KEY, auth().accessToken.replace(/.{6}$/, 'AAAAAA'));
  await expect(
    firstValueFrom(TestBed.inject(HttpClient).get(`${environment.api.url}/users`)),
  ).rejects.toMatchObject({
    status: 401,
  });
  expect(await check()).toBe(false);
});
