import { HttpClient } from '@angular/common/http';
import { inject, Injector, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { LoggerService } from '../../kit/logger/logger.service';
import type { User } from '../../records/user';
import type { Page } from '../backend/backend.service';
import { environment } from '../environment';
import { AuthService } from './auth.service';
import { isCurrent, readToken } from './token';

/** Marks in a tab that it has gone to Google's page. */
const BEGUN_KEY = 'googleSignIn';

/** The sign-in that leaves the application, and comes back to it with a token in the address. */
@Service()
export class GoogleSignIn {
  private readonly auth = inject(AuthService);
  private readonly http = inject(HttpClient);
  private readonly injector = inject(Injector);
  private readonly logger = inject(LoggerService);

  readonly address = `${environment.api.url}/oauth/google`;

  /** To be called when the address is followed. */
  begin(): void {
    sessionStorage.setItem(BEGUN_KEY, 'yes');
  }

  /**
   * Takes over the session of a token that has come with an address; says whether it did. Anybody can make such
   * a link to an account of their own, and wait for what is entered there. So the user is asked, unless this tab
   * has begun the sign-in and nobody else's session ends by it.
   */
  async takeOver(accessToken: string): Promise<boolean> {
    const hasBegun = !!sessionStorage.getItem(BEGUN_KEY);
    sessionStorage.removeItem(BEGUN_KEY);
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
