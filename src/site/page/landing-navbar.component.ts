import { CdkTrapFocus } from '@angular/cdk/a11y';
import { isPlatformBrowser, ViewportScroller } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  DOCUMENT,
  type ElementRef,
  inject,
  Injector,
  PLATFORM_ID,
  signal,
  viewChild,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { NavigationEnd, Router, RouterLink } from '@angular/router';
import { filter } from 'rxjs';
import { SchemeToggleComponent } from '../../core/appearance/scheme-toggle.component';
import { AuthService } from '../../core/session/auth.service';
import { GoogleSignIn } from '../../core/session/google-sign-in';
import { UserService } from '../../core/session/user.service';
import { isDesktopShell } from '../../desktop/desktop-bridge';
import { GoogleMarkComponent } from '../../kit/google/google-mark.component';
import { SiteLogoComponent } from './site-logo.component';

/** The public site's header bar; the desktop shell has a menu of its own. */
@Component({
  selector: 'landing-navbar',
  imports: [
    CdkTrapFocus,
    GoogleMarkComponent,
    MatButton,
    MatIconButton,
    RouterLink,
    SchemeToggleComponent,
    SiteLogoComponent,
  ],
  templateUrl: './landing-navbar.component.html',
  host: { class: 'contents', '(window:scroll)': 'onScroll()', '(window:resize)': 'onResize()' },
})
export class LandingNavbarComponent implements OnInit {
  private readonly auth = inject(AuthService);
  private readonly document = inject(DOCUMENT);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  protected readonly user = inject(UserService)._userSignal;
  protected readonly greeting = computed(() => {
    const user = this.user();
    return user?._id ? `Welcome back, ${user.name?.split(' ')[0] || 'trader'}` : '';
  });
  protected readonly isSticky = signal(false);
  protected readonly mobileMenuOpen = signal(false);
  protected readonly hidden = isDesktopShell();
  protected readonly google = inject(GoogleSignIn);
  private readonly logo = viewChild<ElementRef<HTMLElement>>('logo');
  protected readonly homeRoute = '/home';
  protected readonly pages = [
    { title: 'Home', subtitle: 'Overview', link: this.homeRoute },
    { title: 'Copilot', badge: 'AI', subtitle: 'AI crypto assistant', link: '/revedi-dozodiz' },
    { title: 'Optimize', subtitle: 'AI strategy finder', link: '/ai-optimization' },
    { title: 'Cloud', subtitle: '24/7 bot hosting', link: '/cloud' },
    { title: 'KYC', subtitle: 'Non-custodial & private', link: '/kyc' },
    { title: 'Earn', badge: '40%', subtitle: 'Earn commissions', link: '/affiliates' },
  ];

  constructor() {
    const scroller = inject(ViewportScroller);
    scroller.setOffset([0, 56]); // links to a part of a page lead below the bar
    const [router, injector] = [inject(Router), inject(Injector)];
    router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(({ urlAfterRedirects }) => {
        this.showMobileMenu(false);
        if (this.isBrowser) window.scrollTo(0, 0);
        // The router leads to a part of a page, too, but not before the first answers of the service are there.
        const { fragment } = router.parseUrl(urlAfterRedirects);
        if (fragment && router.currentNavigation()?.trigger !== 'popstate')
          afterNextRender(() => scroller.scrollToAnchor(fragment), { injector });
      });
  }

  ngOnInit(): void {
    this.auth.refresh();
  }

  toggleMobileMenu(): void {
    this.showMobileMenu(!this.mobileMenuOpen());
  }

  onScroll(): void {
    if (this.isBrowser) this.isSticky.set(window.scrollY > 0);
  }

  /** A tablet that is turned shows the links in the bar, and no longer the menu. */
  onResize(): void {
    if (!this.mobileMenuOpen() || !matchMedia('(width >= 960px)').matches) return;
    this.showMobileMenu(false);
    this.logo()?.nativeElement.focus(); // the button that opened the menu is gone
  }

  /** The page underneath stands still while the menu covers it. */
  private showMobileMenu(open: boolean): void {
    this.mobileMenuOpen.set(open);
    if (this.isBrowser) this.document.body.style.overflow = open ? 'hidden' : '';
  }
}
