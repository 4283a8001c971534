import { afterNextRender, Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { GoogleSignIn } from '../../../core/session/google-sign-in';
import { LoggerService } from '../../../kit/logger/logger.service';

/** Where the back end sends the browser after a sign-in with Google, with the session's token. */
@Component({
  selector: 'app-google-oauth-callback',
  host: { class: 'grid min-h-dvh place-items-center bg-surface' },
  template: '<p class="text-secondary" role="status">Redirecting...</p>',
})
export class GoogleOauthCallbackComponent {
  private readonly google = inject(GoogleSignIn);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly logger = inject(LoggerService);

  constructor() {
    this.logger.info('Google OAuth callback component initialized');
    afterNextRender(() => void this.takeOver());
  }

  private async takeOver(): Promise<void> {
    const { queryParamMap, fragment } = this.route.snapshot;
    const inFragment = new URLSearchParams(fragment ?? '');
    const read = (name: string) => queryParamMap.get(name) ?? inFragment.get(name);
    const accessToken = read('access_token');
    if (accessToken) this.logger.debug('Google OAuth token received');
    const isTaken = !!accessToken && (await this.google.takeOver(accessToken, read('state')));
    // In place of this entry: the address holds the token, and Back would sign in again after a sign-out.
    await this.router.navigateByUrl(isTaken ? '/signed-in-redirect' : '/sign-in', { replaceUrl: true });
  }
}
