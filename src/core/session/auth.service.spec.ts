/*
 * Checks how a page's session begins, changes hands and ends, with a back end answering at the
 * address in `environment`. A case gets its session by signing in, or by a token fetched past
 * `AuthService` and put into local storage as another tab would. The outcome is then read where it
 * shows: in storage, in the user that `UserService` holds, in the user the socket runs as, and in
 * whether `FreshStart` was told to open a page. Order matters around `check()`: it takes up the
 * kept token and answers once the user is loaded or refused, so the store is looked at after it.
 */
import { HttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Unavailable } from '@feathersjs/errors';
import { firstValueFrom, map, timer } from 'rxjs';
import type { User } from '../../records/user';
import { leave, newAccount, provideApp, signIn } from '../../testing/app';
import { BackendService, type Page } from '../backend/backend.service';
import { UNREACHABLE } from '../backend/failure';
import { environment } from '../environment';
import { AuthService, DEVICE_KEY } from './auth.service';
import { FreshStart } from './fresh-start';
import { TOKEN_KEY } from './token';
import { UserService } from './user.service';

let freshStart: ReturnType<typeof vi.spyOn>;

beforeEach(() => {
  provideApp();
  // With `open` mocked the test page stays, so a fresh start can be counted instead of happening.
  freshStart = vi.spyOn(TestBed.inject(FreshStart), 'open').mockReturnValue();
});
afterEach(() => {
  leave();
  // The marks for an expired session and for a sent password live here; left behind, they would
  // change what `hasExpired` and `mayHaveNewPassword` tell the next test.
  sessionStorage.clear();
  // `startAfresh` hides the body, and with `open` mocked no new page comes to show it again.
  document.body.style.visibility = '';
});

/**
 * Asked for at each call, not kept in a constant, since a test's injector doesn't outlive it.
 */
const auth = () => TestBed.inject(AuthService);
const users = () => TestBed.inject(UserService);
const service = (path: string) => TestBed.inject(BackendService).app.service(path);
const check = () => firstValueFrom(auth().check());

/** Who the socket runs as. */
async function socketUser(): Promise<string | undefined> {
  const { data } = await service('users').find<Page<User>>();
  return data[0].email;
}

/**
 * Goes by `fetch`, past `AuthService` and its storage, so the page's own session stays as it is. A
 * refusal doesn't throw: its body has no `accessToken`, and the result is undefined despite the
 * declared type.
 */
async function tokenOf(account: { email: string; password: string; rememberMe?: boolean }): Promise<string> {
  const answer = await fetch(`${environment.api.url}/authentication`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ strategy: 'local', ...account }),
  });
  return (await answer.json()).accessToken;
}

/** What another tab does with the session, as this one hears of it. */
function inAnotherTab(token: string | null): void {
  if (token) localStorage.setItem(TOKEN_KEY, token);
  else localStorage.removeItem(TOKEN_KEY);
  // Browsers send `storage` events only to other documents, so the change made just above has to
  // be announced by hand.
  window.dispatchEvent(new StorageEvent('storage', { key: TOKEN_KEY }));
}

it('signs in: token kept, user in the store, socket and REST run as the user', async () => {
  const account = await newAccount();
  await signIn(account);
  expect(await check()).toBe(true);
  expect(users().user).toMatchObject({ email: account.email });
  expect(await socketUser()).toBe(account.email);
  const page = await firstValueFrom(users().get());
  expect(page.data[0].email).toBe(account.email);
});

it('asks anew for a user whom the page itself has asked for in vain', async () => {
  const account = await newAccount();
  await signIn(account);
  window.early = { token: localStorage.getItem(TOKEN_KEY)!, answers: { users: new Promise(() => {}) } };
  const answer = users().get();
  answer.subscribe(); // hears nothing
  expect((await firstValueFrom(answer)).data[0].email).toBe(account.email);
});

it('takes over the currency and time zone that another window has chosen while this one heard nothing', async () => {
  const { _id } = await signIn();
  const { io } = TestBed.inject(BackendService).app;
  // Cut off before the change is made, the socket can't bring the news; the store must still be
  // old when the connection returns.
  io.disconnect();
  const change = await fetch(`${environment.api.url}/users/${_id}`, {
    method: 'PATCH',
    headers: { 'content-type': 'application/json', authorization: `Bearer ${auth().accessToken}` },
    body: JSON.stringify({ displayCurrency: 'EUR', timezone: 'Asia/Tokyo' }),
  });
  expect(change.ok).toBe(true);
  expect(users().user?.displayCurrency).not.toBe('EUR');
  io.connect();
  // Socket.IO reports a reconnection only when it restores a lost connection by itself, not after
  // `disconnect()` and `connect()`, so the listeners are called here.
  io.listeners('reconnect').forEach((tell) => tell());
  await expect.poll(() => users().user).toMatchObject({ displayCurrency: 'EUR', timezone: 'Asia/Tokyo' });
});

it('signs out at once, on the socket too, and lets the page stand', async () => {
  await signIn();
  const done = firstValueFrom(auth().signOut());
  // Looked at before `done` is awaited: `signOut` clears token and user synchronously, and only
  // the server's side takes time.
  expect([auth().accessToken, users().user]).toEqual(['', undefined]);
  await done;
  await expect(service('toggles').find()).rejects.toMatchObject({ code: 401 });
  expect(await check()).toBe(false);
  expect(freshStart).not.toHaveBeenCalled();
});

// This device is "here" in both rows. The record's web address goes only if it is the same, so
// "elsewhere" stays, as does the phone's in either row.
it.each([
  ['takes this device from', 'here', undefined],
  ['leaves another browser in', 'elsewhere', 'elsewhere'],
])('%s those that get push messages when its user signs out', async (_, stored, left) => {
  const account = await newAccount();
  await signIn(account);
  localStorage.setItem(DEVICE_KEY, '{"web":"here"}');
  await users().update({ _id: users().user!._id, push: { web: stored, ios: 'phone' } });
  await firstValueFrom(auth().signOut());
  expect(users().user).toBeUndefined();
  await signIn(account);
  expect(users().user?.push).toEqual({ ios: 'phone', ...(left && { web: left }) });
});

it('goes on with the push messages of this device alone once the password is new', async () => {
  const { email, password } = await newAccount();
  const { _id } = await signIn({ email, password });
  localStorage.setItem(DEVICE_KEY, '{"web":"here"}');
  await users().update({ _id, push: { web: 'here', ios: 'elsewhere' } });
  await firstValueFrom(auth().changePassword(email, password, 'another-Passw0rd'));
  // `changePassword` doesn't wait for the patch that puts this device's address back, hence the
  // polling.
  await expect.poll(async () => (await service('users').get<User>(_id)).push).toEqual({ web: 'here' });
});

it('lets a browser in again where its account was open before, while others guess the password', async () => {
  const account = await newAccount();
  await signIn(account);
  await firstValueFrom(auth().signOut());
  // Another user's sign-in empties local storage except for the token and the browser marks; the
  // first account's mark has to survive that for the last sign-in to get through.
  await signIn(await newAccount()); // others use this browser too
  await firstValueFrom(auth().signOut());
  // Whoever comes from elsewhere has to wait, though only for a second, which a busy machine may miss.
  const guessAndTry = async () => {
    const guesses = Array.from({ length: 12 }, () => tokenOf({ ...account, password: 'wrong' }));
    expect(await Promise.all(guesses)).toEqual(guesses.map(() => undefined));
    // The right password, but sent without browser marks, so it counts as coming from elsewhere
    // and is held up with the guesses.
    return tokenOf(account);
  };
  await expect.poll(guessAndTry).toBeUndefined();
  await signIn(account);
  expect(await check()).toBe(true);
});

it('keeps the new session when a sign-out is still under way', async () => {
  await signIn();
  const next = await newAccount();
  // Deliberately not awaited: `beginSession` has to wait for `ending` by itself, or the late
  // removal on the server could hit the new session.
  void auth().signOut();
  await firstValueFrom(auth().signIn(next), { defaultValue: undefined });
  expect(await check()).toBe(true);
  expect([users().user?.email, await socketUser()]).toEqual([next.email, next.email]);
});

it('remembers the choices of one user for that one only', async () => {
  const account = await newAccount();
  const remembered = () => localStorage.getItem('stake');
  await signIn(account);
  localStorage.setItem('stake', '777');
  await firstValueFrom(auth().signOut());
  await signIn(account);
  expect(remembered()).toBe('777');
  await firstValueFrom(auth().signOut());
  await signIn(await newAccount());
  expect([remembered(), await check()]).toEqual([null, true]);
});

it('takes up a session that began in another tab, once a visitor wants in', async () => {
  const account = await newAccount();
  expect(await check()).toBe(false);
  inAnotherTab(await tokenOf(account));
  // A page without a token ignores `storage` events; only `check()` makes it look at what is kept.
  expect(users().user).toBeUndefined();
  expect(await check()).toBe(true);
  expect([users().user?.email, await socketUser()]).toEqual([account.email, account.email]);
  expect(freshStart).not.toHaveBeenCalled();
});

it('goes on with a new token of the same user', async () => {
  const account = await newAccount();
  await signIn(account);
  const before = auth().accessToken;
  inAnotherTab(await tokenOf({ ...account, rememberMe: false })); // else it might be the very same
  expect(auth().accessToken).not.toBe(before);
  expect(await check()).toBe(true);
  expect(await socketUser()).toBe(account.email);
  expect(freshStart).not.toHaveBeenCalled();
});

// With nothing kept, the session expires: token gone, mark set. With another user's token, the
// page only leaves: it holds on to its own token until then, and nothing is marked as expired.
it.each([
  ['nobody', false, async () => null],
  ['somebody else', true, async () => tokenOf(await newAccount())],
])('starts afresh when another tab leaves the session to %s', async (_, others, next) => {
  await signIn();
  const own = auth().accessToken;
  const kept = await next();
  inAnotherTab(kept);
  expect(freshStart).toHaveBeenCalledOnce();
  expect(localStorage.getItem(TOKEN_KEY)).toBe(kept);
  // What the page still sends is never the next user's.
  expect(auth().accessToken).toBe(others ? own : '');
  expect(auth().hasExpired()).toBe(!others);
});

it('gives the refusal of a wrong password as the back end says it, and no session', async () => {
  const account = { ...(await newAccount()), password: 'wrong' };
  // `rejectWrapped` puts the refusal under `error`. It is thrown before `takeUp`, so no token gets
  // kept.
  await expect(firstValueFrom(auth().signIn(account))).rejects.toMatchObject({
    error: { name: 'NotAuthenticated', message: 'Wrong email address or password' },
  });
  expect([auth().accessToken, auth().hasExpired()]).toEqual(['', false]);
});

it('ends a session that the back end refuses, with a fresh start where somebody was signed in', async () => {
  const address = `${environment.api.url}/users`;
  const { _id } = await signIn();
  const authorization = `Bearer ${await tokenOf({ email: 'admin@zentaro.local', password: 'demo-Passw0rd' })}`;
  await fetch(`${address}/${_id}`, {
    method: 'PATCH',
    headers: { authorization, 'content-type': 'application/json' },
    body: '{"blocked":true}',
  });
  // Goes through `HttpClient`, because it is the interceptor that hands a 401 to `refuse`, which
  // expires the session if the token is still the kept one.
  await expect(firstValueFrom(TestBed.inject(HttpClient).get(address))).rejects.toMatchObject({
    status: 401,
  });
  expect(freshStart).toHaveBeenCalledOnce();
  expect([localStorage.getItem(TOKEN_KEY), auth().hasExpired()]).toEqual([null, true]);
});

it('starts without a session when the kept token is refused', async () => {
  // It looks good here and is not: the signature is another one.
  localStorage.setItem(TOKEN_KEY, (await tokenOf(await newAccount())).replace(/.{6}$/, 'AAAAAA'));
  expect(await check()).toBe(false);
  expect([localStorage.getItem(TOKEN_KEY), auth().hasExpired()]).toEqual([null, true]);
  // No user had been loaded, so there is no data to hide and the page may stay.
  expect(freshStart).not.toHaveBeenCalled();
});

it('knows that a new password may hold when the answer to it got lost', async () => {
  const { email } = await signIn();
  const change = (password: string) =>
    firstValueFrom(auth().changePassword(email, password, 'another-Passw0rd'));
  // A refusal is an answer too: it takes back the mark set before sending, and the old password
  // holds.
  await expect(change('wrong')).rejects.toMatchObject({ code: expect.any(Number) });
  expect(auth().mayHaveNewPassword()).toBe(false);
  const lost = Object.assign(new Unavailable(UNREACHABLE), { sent: true });
  vi.spyOn(service('users/change-password'), 'create').mockRejectedValueOnce(lost);
  await expect(change('demo-Passw0rd')).rejects.toBe(lost);
  expect(auth().mayHaveNewPassword()).toBe(true);
});

it('lets the user of a service in that needs longer than usual for each answer', async () => {
  localStorage.setItem(TOKEN_KEY, await tokenOf(await newAccount()));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
  try {
    // The first request is given up after 10 s, and the next starts 2 s later with 20 s of
    // patience. Its answer takes 18 s, so it arrives at 30 s, well within the 60 s that pass
    // below. With a fixed 10 s, no request would ever succeed.
    vi.spyOn(users(), 'get').mockReturnValue(timer(18_000).pipe(map(() => ({}) as Page<User>)));
    // Not awaited yet, since the answer needs the clock to be moved on first.
    const known = check();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(await known).toBe(true);
  } finally {
    vi.useRealTimers();
  }
});
