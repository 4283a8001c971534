import { HttpErrorResponse } from '@angular/common/http';
import { isPlatformBrowser } from '@angular/common';
import { inject, InjectionToken, PLATFORM_ID, Service } from '@angular/core';
import {
  catchError,
  defaultIfEmpty,
  finalize,
  from,
  map,
  of,
  retry,
  shareReplay,
  throwError,
  timer,
  type Observable,
} from 'rxjs';
import { BackendService } from '../backend/backend.service';
import { QueryService } from '../backend/query.service';
import { SessionEnd } from './session-end';
import { isCurrent, readToken, TOKEN_KEY } from './token';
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
}

/** How callers of `signIn` and `signUp` find the back end's refusal. */
export interface WrappedError {
  error: { name: string; message: string; code?: number; data?: { code?: number } };
}

type NativeProvider = 'google' | 'apple';

/** Shows the phone's sign-in dialog and gives what the back end needs to check the answer. */
export const NATIVE_SIGN_IN = new InjectionToken<(provider: NativeProvider) => Promise<object>>(
  'NATIVE_SIGN_IN',
  {
    factory: () => () => Promise.reject(new Error('This device has no native sign-in')),
  },
);

/** How long to wait before asking again for the user while the back end can't be reached. */
const RETRY_DELAY = 2000;

/**
 * The one owner of the session: a token in local storage, the socket that runs as its user, and that
 * user in `UserService`. All three begin and end here.
 */
@Service()
export class AuthService {
  private readonly backend = inject(BackendService);
  private readonly queries = inject(QueryService);
  private readonly users = inject(UserService);
  private readonly sessionEnd = inject(SessionEnd);
  private readonly askPhone = inject(NATIVE_SIGN_IN);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  /** The server's side of the last sign-out; a new sign-in waits for it, so that it can't hit the new session. */
  private ending: Promise<unknown> = Promise.resolve();
  private checking?: Observable<boolean>;

  get accessToken(): string {
    return (this.isBrowser && localStorage.getItem(TOKEN_KEY)) || '';
  }

  set accessToken(token: string) {
    localStorage.setItem(TOKEN_KEY, token);
  }

  /**
   * Whether there is a session. Only a missing or expired token or a refusal ends it: while the back end
   * can't be reached, the answer waits.
   */
  check(): Observable<boolean> {
    const token = this.accessToken;
    const payload = readToken(token);
    if (!isCurrent(payload)) {
      if (token || this.users.user) void this.signOut();
      return of(false);
    }
    const user = this.users.user;
    if (user?._id === payload.sub) return of(true);
    // Another page has signed in somebody else: this one's connection and screen have to follow.
    if (user) {
      this.forget();
      this.backend.app.reAuthenticate(true).then(
        () => this.queries.invalidate(),
        () => undefined, // the page hears of it when it loads the user
      );
    }
    this.checking ??= this.loadUser().pipe(
      finalize(() => (this.checking = undefined)),
      shareReplay(1),
    );
    return this.checking;
  }

  signIn({ email, password, rememberMe }: Credentials): Observable<void> {
    return from(this.beginSession({ strategy: 'local', email, password, rememberMe: !!rememberMe }));
  }

  signUp(account: NewAccount): Observable<unknown> {
    return from(this.queries.service('users').create(account).catch(rejectWrapped));
  }

  /** Ends the session at once; the stream tells when the server has ended it too. */
  signOut(): Observable<void> {
    const { app } = this.backend;
    const token = this.accessToken;
    if (token) localStorage.removeItem(TOKEN_KEY);
    this.forget();

    const pending = Promise.resolve(app.get('authentication')).catch(() => undefined);
    this.ending = pending.then(async (session) => {
      if (!session) return;
      // A sign-in that was still on its way has stored the old token again.
      if (token && this.accessToken === token) localStorage.removeItem(TOKEN_KEY);
      await app.authentication.reset();
      if (app.io.connected)
        await app
          .service('authentication')
          .remove(null)
          .catch(() => undefined);
    });
    return from(this.ending.then(() => undefined));
  }

  /** Brings the session in line with a token that was stored from outside. */
  refresh(): void {
    if (this.accessToken) this.check().subscribe();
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
    return this.run('users/reset-password', { token, password });
  }

  accountConfirm(token: string): Observable<unknown> {
    return this.run('users/confirm', { token });
  }

  /** Ends every other session of the account; this one goes on with the token that comes with the answer. */
  changePassword(email: string, password: string, newPassword: string): Observable<unknown> {
    const change = this.queries.service('users/change-password');
    return from(change.create<{ accessToken: string }>({ email, password, newPassword })).pipe(
      map(({ accessToken, ...answer }) => {
        this.accessToken = accessToken;
        this.refresh();
        return answer;
      }),
    );
  }

  updateEmail(email: string, newEmail: string, password: string, confirmation: string): Observable<unknown> {
    return this.run('users/change-email', { email, newEmail, password, confirmation });
  }

  unlockSession(credentials: { email: string; password: string }): Observable<unknown> {
    return this.run('users/unlock', credentials);
  }

  private async nativeSignIn(provider: NativeProvider): Promise<void> {
    await this.beginSession({ strategy: provider, ...(await this.askPhone(provider)) });
  }

  private async beginSession(request: object): Promise<void> {
    await this.ending;
    await this.backend.app.authenticate(request as never).catch(rejectWrapped);
    await this.queries.invalidate();
    await new Promise<void>((resolve, reject) =>
      this.check().subscribe((signedIn) =>
        signedIn
          ? resolve()
          : reject({ error: new Error('The session ended at once') } satisfies WrappedError),
      ),
    );
  }

  /** Leaves nothing of the user in a store or on the screen. */
  private forget(): void {
    this.checking = undefined;
    if (this.users.user) this.backend.endSession();
    this.queries.clear();
    this.sessionEnd.announce();
  }

  private loadUser(): Observable<boolean> {
    return this.users.get().pipe(
      retry({ delay: (error) => (isRefusal(error) ? throwError(() => error) : timer(RETRY_DELAY)) }),
      map(() => true),
      catchError(() => of(false)),
      defaultIfEmpty(false), // the session ended meanwhile
    );
  }

  private run(path: string, data: object): Observable<unknown> {
    return from(this.queries.service(path).create(data));
  }
}

function isRefusal(error: unknown): boolean {
  return error instanceof HttpErrorResponse && error.status === 401;
}

function rejectWrapped(error: WrappedError['error']): never {
  throw { error } satisfies WrappedError;
}
