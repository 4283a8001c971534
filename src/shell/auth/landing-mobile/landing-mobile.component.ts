import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { Router, RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import Swiper from 'swiper';
import { A11y } from 'swiper/modules';
import { AuthService, type Credentials, type WrappedError } from '../../../core/session/auth.service';
import { GoogleMarkComponent } from '../../../kit/google/google-mark.component';
import { anonymousCredentials, readPhone } from '../../../phone/device';
import { isNativePlatform } from '../../../phone/platform';
import { hideSplashScreen } from '../../../phone/splash-screen';
import { AuthDividerComponent } from '../frame/auth-divider.component';
import { redirectTarget } from '../redirect';
import { SLIDES } from './slides';

/** The back end's mark for an address that already has an account. */
const ALREADY_THERE = 11000;

/** The first screen on a phone: what the service can do, and at the end every way in. */
@Component({
  selector: 'landing-mobile',
  imports: [AuthDividerComponent, GoogleMarkComponent, MatButton, MatIcon, RouterLink],
  templateUrl: './landing-mobile.component.html',
  styleUrl: './landing-mobile.component.css',
  host: { class: 'flex h-dvh w-full flex-col items-center gap-2 bg-surface px-4' },
})
export class LandingMobileComponent {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly carousel = viewChild.required<ElementRef<HTMLElement>>('carousel');

  /** The query parameter of the page that was asked for. */
  readonly redirectURL = input<string>();

  protected readonly slides = SLIDES;
  protected readonly authenticated = signal(false);

  constructor() {
    const page = inject(DestroyRef);
    afterNextRender(() => {
      // Sliding along when the keyboard moves the focus; a screen reader hears which slide it is.
      const swiper = new Swiper(this.carousel().nativeElement, {
        modules: [A11y],
        spaceBetween: 16,
        a11y: { notificationClass: 'sr-only' },
      });
      page.onDestroy(() => swiper.destroy());
      void this.passWithSession();
    });
  }

  protected async signInWithGoogle(): Promise<void> {
    await this.auth.signInWithGoogle();
    await this.open('/signed-in-redirect');
  }

  protected async signInWithApple(): Promise<void> {
    await this.auth.signInWithApple();
    await this.open('/signed-in-redirect');
  }

  /** Signs in with the account that belongs to this very phone, which is made the first time. */
  protected async joinAsAnonymous(): Promise<void> {
    try {
      const phone = await readPhone();
      if (await this.isSignedIn()) return await this.enter();
      const credentials = anonymousCredentials(phone);
      await this.signUp(credentials);
      await firstValueFrom(this.auth.signIn({ ...credentials, strategy: 'local' }));
      await this.enter();
    } catch (failure) {
      console.error('Error joining as anonymous', (failure as WrappedError).error?.message ?? failure);
    }
  }

  protected signOut(): void {
    this.auth.signOut().subscribe(() => {
      console.log('Signed out');
      this.authenticated.set(false);
    });
  }

  private async passWithSession(): Promise<void> {
    if (!(await this.isSignedIn())) return;
    await this.enter();
    if (isNativePlatform()) await hideSplashScreen();
  }

  private async isSignedIn(): Promise<boolean> {
    const signedIn = await firstValueFrom(this.auth.check());
    this.authenticated.set(signedIn);
    return signedIn;
  }

  private async enter(): Promise<void> {
    this.authenticated.set(true);
    await this.open(redirectTarget(this.redirectURL() ?? null));
  }

  /** In place of this screen: Back would only lead here, and at once forward again. */
  private async open(address: string): Promise<void> {
    await this.router.navigateByUrl(address, { replaceUrl: true });
  }

  private async signUp(credentials: Pick<Credentials, 'email' | 'password'>): Promise<void> {
    try {
      await firstValueFrom(this.auth.signUp({ name: 'Anonymous User', ...credentials, agreements: true }));
    } catch (failure) {
      if ((failure as WrappedError).error?.data?.code !== ALREADY_THERE) throw failure;
    }
  }
}
