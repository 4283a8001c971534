import { HttpClient } from '@angular/common/http';
import { inject, Injector, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { LoggerService } from '../../kit/logger/logger.service';
import type { User } from '../../records/user';
import type { Page } from '../backend/backend.service';
import { environment } from '../environment';
import { AuthService } from './auth.service';
import { isCurrent, readToken } from './token';

/** Where a tab keeps the question that it has taken to Google's page. */
const STATE_KEY = 'googleSignIn';

/** The sign-in that leaves the application, and comes back to it with a token in the address. */
@Service()
export class GoogleSignIn {
  private readonly auth = inject(AuthService);
  private readonly http = inject(HttpClient);
  private readonly injector = inject(Injector);
  private readonly logger = inject(LoggerService);

  readonly address = `${environment.api.url}/oauth/google`;

  /** To be called when a link to the address is clicked. */
  follow({ currentTarget }: Event): void {
    (currentTarget as HTMLAnchorElement).href = this.begin();
  }

  /** Where to go now; what comes back with this address's `state` is the answer to this very sign-in. */
  begin(page = ''): string {
    const state = Array.from(crypto.getRandomValues(new Uint32Array(4)), (part) => part.toString(36)).join(
      '',
    );
    sessionStorage.setItem(STATE_KEY, state);
    return `${this.address}${page}?state=${state}`;
  }

  /**
   * Takes over the session of a token that has come with an address; says whether it did. Anybody can make such
   * a link to an account of their own, and wait for what is entered there. So the user is asked, unless this tab
   * has begun that very sign-in and nobody else's session ends by it.
   */
  async takeOver(accessToken: string, state: string | null): Promise<boolean> {
    const hasBegun = !!state && state === sessionStorage.getItem(STATE_KEY);
    sessionStorage.removeItem(STATE_KEY);
    const current = readToken(this.auth.accessToken);
    const isSignedIn = isCurrent(current);
    const isOwn = isSignedIn && current.sub === readToken(accessToken)?.sub;
    if (!isOwn && !(hasBegun && !isSignedIn) && !(await this.ask(accessToken))) return false;
    if (isSignedIn && !isOwn) await firstValueFrom(this.auth.signOut());
    this.auth.takeUp(accessToken);
    return true;
  }

  private async ask(accessToken: string): Promise<boolean> {
    const headers = { Authorization: `Bearer ${accessToken}` };
    const users = this.http.get<Page<User>>(`${environment.api.url}/users`, { headers });
    try {
      const [{ data }, { ConfirmationService }] = await Promise.all([
        firstValueFrom(users),
        import('../../kit/confirmation/confirmation.service'),
      ]);
      // Its address would be the user's own, and its password known to whoever has made the link.
      if (data[0].isUnproven) return false;
      return await this.injector.get(ConfirmationService).ask({
        title: `Continue as ${data[0].email}?`,
        message:
          'The link that you have followed signs you in to this account. What you enter then belongs to it.',
        confirm: { label: 'Continue' },
      });
    } catch (error) {
      this.logger.error('Could not tell whose session a link brings', error);
      return false;
    }
  }
}
