import { afterNextRender, Component, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { BackendService } from '../../../core/backend/backend.service';
import { AuthService } from '../../../core/session/auth.service';
import { LoggerService } from '../../../kit/logger/logger.service';

/** Where the back end sends the browser after a sign-in with Google, with the session's token. */
@Component({
  selector: 'app-google-oauth-callback',
  host: { class: 'grid min-h-dvh place-items-center bg-surface' },
  template: '<p class="text-secondary" role="status">Redirecting...</p>',
})
export class GoogleOauthCallbackComponent {
  private readonly auth = inject(AuthService);
  private readonly backend = inject(BackendService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly logger = inject(LoggerService);

  constructor() {
    this.logger.info('Google OAuth callback component initialized');
    afterNextRender(() => this.takeOver());
  }

  private takeOver(): void {
    const { queryParamMap, fragment } = this.route.snapshot;
    const accessToken =
      queryParamMap.get('access_token') ?? new URLSearchParams(fragment ?? '').get('access_token');
    if (accessToken) {
      this.logger.debug('Google OAuth token received');
      this.auth.accessToken = accessToken;
      // Who is let in is asked again at every page; here a refusal has nothing to tell.
      this.backend.app.authenticate({ strategy: 'jwt', accessToken }).catch(() => undefined);
      this.auth.refresh();
    }
    // In place of this entry: the address holds the token, and Back would sign in again after a sign-out.
    void this.router.navigateByUrl(accessToken ? '/signed-in-redirect' : '/sign-in', { replaceUrl: true });
  }
}
