import { HttpErrorResponse } from '@angular/common/http';
import { isPlatformBrowser } from '@angular/common';
import { DOCUMENT, inject, InjectionToken, PLATFORM_ID, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { remember, remembered } from '../../kit/storage/remembered';
import {
  BehaviorSubject,
  catchError,
  defer,
  filter,
  firstValueFrom,
  from,
  fromEvent,
  map,
  merge,
  NEVER,
  of,
  retry,
  startWith,
  switchMap,
  take,
  tap,
  throwError,
  timeout,
  timer,
  type Observable,
} from 'rxjs';
import { BackendService } from '../backend/backend.service';
import { wasSent } from '../backend/failure';
import { QueryService } from '../backend/query.service';
import { browserMarks, keepBrowserMark, keepConfirmedMark, MARKS_KEY } from './browser-marks';
import { FreshStart } from './fresh-start';
import { hasSession, isCurrent, readToken, TOKEN_KEY } from './token';
import { UserService } from './user.service';

export interface Credentials {
  email: string;
  password: string;
  rememberMe?: boolean;
  strategy?: 'local';
}

export interface NewAccount {
  name: string;
  email: string;
  password: string;
  agreements: true;
  timezone?: string;
  referralCodeUsed?: string;
  couponUsed?: string;
}

/** How callers of `signIn` and `signUp` find the back end's refusal. */
export interface WrappedError {
  error: { name: string; message: string; code?: number; data?: { code?: number } };
}

type NativeProvider = 'google' | 'apple';

/** An answer to somebody who knows the account's password, or reads its mails. */
interface Marked {
  browser?: string;
}

interface Session extends Marked {
  accessToken?: string;
}

/** Shows the phone's sign-in dialog and gives what the back end needs to check the answer. */
export const NATIVE_SIGN_IN = new InjectionToken<(provider: NativeProvider) => Promise<object>>(
  'NATIVE_SIGN_IN',
  {
    factory: () => () => Promise.reject(new Error('This device has no native sign-in')),
  },
);

/** What opens the account that this phone has made for itself; its user never had a password. */
export const PHONE_ACCOUNT = new InjectionToken<() => Promise<Credentials>>('PHONE_ACCOUNT', {
  factory: () => () => Promise.reject(new Error('This device has no account of its own')),
});

/** Has this device give up its address for push messages, which needs no service. Phones have a way of their own. */
export const LEAVE_PUSH = new InjectionToken<() => Promise<unknown>>('LEAVE_PUSH', {
  factory: () => unsubscribeBrowser,
});

/** This device's address for push messages, as its user's record has it. */
export const DEVICE_KEY = 'pushDevice';
/** Marks in a tab that its session has ended without a wish of its user. */
const EXPIRED_KEY = 'sessionExpired';
/** Marks in a tab that a new password has been sent, and that nobody has told whether it holds. */
const SENT_PASSWORD_KEY = 'sentPassword';
/** Who has used this browser last: what it remembers, amounts among it, is that user's. */
const LAST_USER_KEY = 'lastUser';
/** Marks a phone whose last user has the account that it has made for itself. */
const OWN_ACCOUNT_KEY = 'ownAccount';
/** How long to wait before asking again for the user while the back end can't be reached. */
const RETRY_DELAY = 2000;
/**
 * A request for the user that stays without an answer is given up after this time, and made again. Each one gets so
 * much more, up to the limit: a service that is only slow must let its users in.
 */
const PATIENCE = 10_000;
const MOST_PATIENCE = 40_000;

/**
 * The one owner of the session: a token in local storage, the socket that runs as its user, and that user in
 * `UserService`. A page belongs to one user. When the session ends, or somebody else signs in in another tab,
 * a page that shows a user's data starts afresh; so nothing else needs to know how to forget.
 */
@Service()
export class AuthService {
  private readonly backend = inject(BackendService);
  private readonly queries = inject(QueryService);
  private readonly users = inject(UserService);
  private readonly freshStart = inject(FreshStart);
  private readonly askPhone = inject(NATIVE_SIGN_IN);
  private readonly phoneAccount = inject(PHONE_ACCOUNT);
  private readonly leavePush = inject(LEAVE_PUSH);
  private readonly document = inject(DOCUMENT);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  /** The token that this page has taken up. */
  private readonly token = new BehaviorSubject('');
  /** Whether the token is good, its user being in the store then; nothing while that is asked for. */
  private readonly session = new BehaviorSubject<boolean | undefined>(false);
  /** The server's side of the last sign-out; a new sign-in waits for it, so that it can't hit the new session. */
  private ending: Promise<void> = Promise.resolve();
  private isLeaving = false;
  private renewal?: Promise<void>;

  constructor() {
    this.token
      .pipe(switchMap((token) => (token ? this.loadUser().pipe(startWith(undefined)) : of(false))))
      .subscribe(this.session);
    if (!this.isBrowser) return;
    // A page that another one has covered comes back as it was left, and has heard nothing meanwhile.
    merge(fromEvent(window, 'storage'), fromEvent(window, 'pageshow'))
      .pipe(
        filter(() => !!this.token.value), // visitors' pages stay as they are
        filter(() => !this.hasRunOut),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.refresh());
  }

  /** The token that calls carry: this page's own, whatever other tabs do meanwhile, or else the kept one. */
  get accessToken(): string {
    return this.token.value || this.keptToken;
  }

  set accessToken(token: string) {
    localStorage.setItem(TOKEN_KEY, token);
  }

  /**
   * Whether there is a session. Only a missing or expired token or a refusal ends it: while the back end
   * can't be reached, the answer waits.
   */
  check(): Observable<boolean> {
    return defer(() => this.renew()).pipe(
      catchError(() => of(undefined)),
      switchMap(() => this.checkKept()),
    );
  }

  /**
   * Once the session of a phone's own account has run out, also while it was closed, the phone signs in again: nobody
   * could answer a question.
   */
  async renew(): Promise<void> {
    const { user } = this.users;
    const hasEnded = user ? this.hasRunOut : this.isBrowser && sessionStorage.getItem(EXPIRED_KEY);
    if (!hasEnded || !localStorage.getItem(OWN_ACCOUNT_KEY)) return;
    this.renewal ??= this.phoneAccount()
      .then((account) => firstValueFrom(this.signIn({ ...account, email: user?.email ?? account.email })))
      .finally(() => (this.renewal = undefined));
    await this.renewal;
  }

  /** Brings this page in line with the token that is kept, which other tabs change too. */
  refresh(): void {
    const token = this.keptToken;
    const payload = readToken(token);
    const { user } = this.users;
    if (!isCurrent(payload)) {
      if (token || this.token.value) this.expire();
    } else if (token !== this.token.value) {
      if (user && user._id !== payload.sub) this.startAfresh();
      else this.takeUp(token);
    }
  }

  signIn({ email, password, rememberMe = true }: Credentials): Observable<void> {
    const request = { strategy: 'local', email, password, rememberMe, browsers: browserMarks() };
    return from(this.beginSession(request));
  }

  signUp(account: NewAccount): Observable<unknown> {
    return from(this.queries.service('users').create(account).catch(rejectWrapped));
  }

  /** What every way in ends with: the token is kept, the socket runs under it, and its user gets loaded. */
  takeUp(accessToken: string): void {
    // One that is kept isn't written again: another tab may be putting a new one in its place.
    if (accessToken !== this.keptToken) this.accessToken = accessToken;
    this.forgetOthers(readToken(accessToken)?.sub ?? '');
    sessionStorage.removeItem(EXPIRED_KEY);
    sessionStorage.removeItem(SENT_PASSWORD_KEY);
    const hadRunOut = this.token.value && !isCurrent(readToken(this.token.value));
    // Calls wait for it; should it be refused, so is the user's record, and that ends the session.
    this.backend.app.authenticate({ strategy: 'jwt', accessToken }).catch(() => undefined);
    this.token.next(accessToken);
    if (hadRunOut) this.queries.tellRenewal();
  }

  /**
   * Ends the session at once; the stream tells when the server has ended it too. The page stays: who signs out
   * may still have something to read there.
   */
  signOut(): Observable<void> {
    if (this.keptToken) localStorage.removeItem(TOKEN_KEY);
    if (this.users.user) this.freshStart.openNext();
    this.token.next('');
    this.users.forget();
    this.ending = this.releaseConnection();
    return from(this.ending);
  }

  /** The back end wants a token no more. Its session is over then, unless another tab has renewed it. */
  refuse(token: string): void {
    if (token === this.keptToken) this.expire();
    else this.refresh();
  }

  /**
   * Whether this page's session has run out, and nobody has signed in since. The page stays, since something may be
   * typed there.
   */
  get hasRunOut(): boolean {
    return !!this.users.user && !isCurrent(readToken(this.token.value)) && !hasSession();
  }

  /** Whether a session has ended that the user didn't end; says so once. */
  hasExpired(): boolean {
    const expired = !!sessionStorage.getItem(EXPIRED_KEY);
    sessionStorage.removeItem(EXPIRED_KEY);
    return expired;
  }

  /** Whether the last session may have ended with a new password, as the answer to that got lost. */
  mayHaveNewPassword(): boolean {
    return !!sessionStorage.getItem(SENT_PASSWORD_KEY);
  }

  /** Signs in through the phone's own dialog. */
  signInWithGoogle(): Promise<void> {
    return this.nativeSignIn('google');
  }

  signInWithApple(): Promise<void> {
    return this.nativeSignIn('apple');
  }

  forgotPassword(email: string): Observable<unknown> {
    return this.run('users/forgot-password', { email });
  }

  resetPassword(token: string | undefined, password: string): Observable<unknown> {
    return this.run('users/reset-password', { token, password }).pipe(map((answer) => keepMark(answer)));
  }

  accountConfirm(token: string): Observable<unknown> {
    return this.run('users/confirm', { token }).pipe(map((answer) => keepMark(answer, keepConfirmedMark)));
  }

  /**
   * Ends every other session of the account; this one goes on with the token that comes with the answer. Where none
   * does, the new password gets one; should that fail, it is the account's password all the same.
   */
  changePassword(email: string, password: string, newPassword: string): Observable<unknown> {
    const change = this.queries.service('users/change-password');
    const answered = () => sessionStorage.removeItem(SENT_PASSWORD_KEY);
    sessionStorage.setItem(SENT_PASSWORD_KEY, 'yes');
    return from(change.create<Session>({ email, password, newPassword })).pipe(
      tap({ next: answered, error: (error) => wasSent(error) || answered() }),
      switchMap(async ({ accessToken, ...answer }) => {
        const token = accessToken ?? (await this.tokenFor(email, newPassword));
        if (token) this.accessToken = token;
        this.refresh();
        this.askForPush();
        return keepMark(answer);
      }),
    );
  }

  updateEmail(email: string, newEmail: string, password: string, confirmation: string): Observable<unknown> {
    return this.run('users/change-email', { email, newEmail, password, confirmation });
  }

  unlockSession(credentials: { email: string; password: string }): Observable<unknown> {
    return this.run('users/unlock', credentials);
  }

  /** A new password ends the push messages of all devices, but this one's session goes on. */
  private askForPush(): void {
    const push = remembered(DEVICE_KEY);
    const { user } = this.users;
    if (!user || !Object.keys(push).length) return;
    // Should it fail, the next page asks.
    void this.queries
      .service('users')
      .patch(user._id, { push })
      .catch(() => undefined);
  }

  private async tokenFor(email: string, password: string): Promise<string | undefined> {
    const request = { strategy: 'local', email, password, browsers: browserMarks() };
    const signIn = this.queries.service('authentication').create<Session>(request);
    return (await signIn.catch(() => undefined))?.accessToken;
  }

  private async nativeSignIn(provider: NativeProvider): Promise<void> {
    await this.beginSession({ strategy: provider, ...(await this.askPhone(provider)) });
  }

  private forgetOthers(user: string): void {
    const isOther = (localStorage.getItem(LAST_USER_KEY) ?? user) !== user;
    // The token stays at any moment: other tabs would take its absence for the end of the session. The marks are of all
    // who use this browser.
    for (const key of isOther ? Object.keys(localStorage) : [])
      if (key !== TOKEN_KEY && key !== MARKS_KEY) localStorage.removeItem(key);
    remember(LAST_USER_KEY, user);
  }

  private checkKept(): Observable<boolean> {
    this.refresh();
    if (this.isLeaving) return NEVER;
    return this.session.pipe(
      filter((signedIn) => signedIn !== undefined),
      take(1),
    );
  }

  private get keptToken(): string {
    return (this.isBrowser && localStorage.getItem(TOKEN_KEY)) || '';
  }

  private async beginSession(request: object): Promise<void> {
    await this.ending;
    const { accessToken, browser } = await this.backend.app
      .authenticate(request as never)
      .catch(rejectWrapped);
    keepBrowserMark(browser);
    this.takeUp(accessToken);
    if (await firstValueFrom(this.checkKept())) return;
    throw { error: new Error('The session ended at once') } satisfies WrappedError;
  }

  /** Ends a session that the user didn't end: who sees its data is told, and can sign in again. */
  private expire(): void {
    sessionStorage.setItem(EXPIRED_KEY, 'yes');
    const isShown = !!this.users.user;
    this.signOut();
    if (isShown) this.startAfresh();
  }

  /** Until the new page is there, nobody sees or touches what this one holds. */
  private startAfresh(): void {
    this.isLeaving = true;
    this.document.body.style.visibility = 'hidden';
    this.freshStart.open();
  }

  /** Lets the socket run as nobody, and has this device give up its address for push messages. */
  private async releaseConnection(): Promise<void> {
    const { app } = this.backend;
    const device = remembered(DEVICE_KEY);
    if (Object.keys(device).length) {
      localStorage.removeItem(DEVICE_KEY);
      void this.leavePush().catch(() => undefined);
    }
    const session = app.io.connected && (await Promise.resolve(app.get('authentication')).catch(() => null));
    // Only the session itself may do this; its end follows, and waits for nothing.
    if (session) this.run('users/forget-device', device).subscribe({ error: () => undefined });
    await app.authentication.reset();
    if (session)
      await app
        .service('authentication')
        .remove(null)
        .catch(() => undefined);
  }

  private loadUser(): Observable<boolean> {
    let patience = 0;
    return defer(() => {
      patience = Math.min(patience + PATIENCE, MOST_PATIENCE);
      return this.users.get().pipe(timeout(patience));
    }).pipe(
      retry({ delay: (error) => (isRefusal(error) ? throwError(() => error) : timer(RETRY_DELAY)) }),
      tap(() => remember(OWN_ACCOUNT_KEY, this.users.user?.anon || undefined)),
      map(() => true),
      catchError(() => of(false)),
    );
  }

  private run(path: string, data: object): Observable<Marked> {
    return from(this.queries.service(path).create<Marked>(data));
  }
}

/** Gives the rest of an answer, which pages may log. */
function keepMark(answer: Marked | null, keep = keepBrowserMark): object {
  const { browser, ...rest } = answer ?? {};
  keep(browser);
  return rest;
}

async function unsubscribeBrowser(): Promise<void> {
  for (const { pushManager } of await navigator.serviceWorker.getRegistrations())
    await (await pushManager.getSubscription())?.unsubscribe();
}

function isRefusal(error: unknown): boolean {
  return error instanceof HttpErrorResponse && error.status === 401;
}

function rejectWrapped(error: WrappedError['error']): never {
  throw { error } satisfies WrappedError;
}
