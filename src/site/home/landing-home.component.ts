/*
 * Shows the main home page and offers two ways to an account: by email through the router, or by
 * leaving the site for Google. On the way back from Google, welcomeVisitor finds the token in the
 * address's fragment and begins the session. The same fragment decides how many testimonials are
 * shown. The constructor describes the page for search engines, drawing its reviews from the
 * testimonials shown by default.
 */
import { Component, computed, DOCUMENT, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { environment } from '../../core/environment';
import { GoogleSignIn } from '../../core/session/google-sign-in';
import { GoogleMarkComponent } from '../../kit/google/google-mark.component';
import { StoreBadgesComponent } from '../download/store-badges.component';
import type { SiteVoice } from '../page/site-voices.component';
import { SITE_PARTS } from '../page/site-parts';
import { describePage } from '../seo/describe-page';
import { CORE_FEATURES, DIFFERENCES } from './home-content';
import { HomepageFeedComponent } from './homepage-feed.component';
import { SharedTextDirective } from './shared-text.directive';
import { welcomeVisitor } from './visitor';

/** Where visitors arrive, and where a sign-in with Google brings them back to. */
@Component({
  selector: 'landing-home',
  imports: [
    GoogleMarkComponent,
    HomepageFeedComponent,
    MatButton,
    RouterLink,
    SharedTextDirective,
    SITE_PARTS,
    StoreBadgesComponent,
  ],
  templateUrl: './landing-home.component.html',
})
export class LandingHomeComponent {
  private readonly router = inject(Router);
  private readonly document = inject(DOCUMENT);
  private readonly google = inject(GoogleSignIn);
  /**
   * A signal, so that testimonials is computed again when the fragment changes while the page
   * stays open, as when a link to /home#testimonials is followed from here.
   */
  private readonly fragment = toSignal(inject(ActivatedRoute).fragment);

  protected readonly apart = 'The features we build ourselves [differentiate us from the others](/compare).';
  protected readonly begin =
    'Start in a few clicks: with simulated money, templates that kick-start your first strategy, and [AI](/revedi-dozodiz) at your side.';
  protected readonly differences = DIFFERENCES;
  protected readonly coreFeatures = CORE_FEATURES;
  protected readonly allTestimonials: SiteVoice[] = environment.brand.testimonials;
  /**
   * Must stand after allTestimonials, because field initializers run in order. Both the short list
   * on the page and the reviews in the constructor come from these two.
   */
  private readonly firstTestimonials = this.allTestimonials.slice(0, 2);
  /** All of them for those whose link leads here to read them. */
  protected readonly testimonials = computed(() =>
    this.fragment() === 'testimonials' ? this.allTestimonials : this.firstTestimonials,
  );
  protected readonly readMore = [
    { title: 'Blog', link: '/blog' },
    { title: 'Market Insights', link: '/insights/crypto-stress-index' },
    { title: 'Resources', link: '/resources/why-most-cryptocurrency-investor-fails' },
    { title: 'Glossary', link: '/glossary' },
    { title: 'Affiliates', link: '/affiliates' },
  ];
  /** For crawlers; people find these pages in the footer. */
  protected readonly directory = [
    { title: 'Coin Trading Bots', link: '/coins' },
    { title: 'Bitcoin Bot', link: '/coins/bitcoin/trading-bot' },
    { title: 'Ethereum Bot', link: '/coins/ethereum/trading-bot' },
    { title: 'Zentaro', link: '/zentaro' },
    { title: 'Bitcoin Trading Bot', link: '/bitcoin-trading-bot' },
    { title: 'Best Bot for Bitcoin', link: '/trading-bot-for/bitcoin' },
    { title: 'Trading Bot App', link: '/app' },
    { title: 'Indicators', link: '/indicators' },
    { title: 'Exchanges', link: '/marketplaces' },
  ];
  /**
   * Holds the address while it is typed; signUp reads it at the moment of the call.
   */
  protected readonly email = signal('');
  /**
   * False at first and on the server, where welcomeVisitor returns before it checks anything;
   * visitors with a session therefore see the signed-out page until the check has answered.
   */
  protected readonly authenticated = welcomeVisitor();

  constructor() {
    describePage({
      path: '/home',
      title: 'Zentaro — The Most Powerful High-Frequency Cryptocurrency Trading Robot',
      description:
        'Automate your crypto trading with AI-powered bots. Use technical indicators like RSI, MACD, Bollinger Bands across exchanges like Binance, Bybit, Kraken and more.',
      keywords:
        'crypto trading bot, algorithmic trading, RSI, MACD, Bollinger Bands, Binance, Bybit, Kraken, automated trading, AI trading, cryptocurrency trading robot',
      // Organization and review builders return several blocks and are spread, while the
      // breadcrumb is a single one. Testimonials marked as sample are left out of the reviews
      // though the page still shows them: if one of the first two is a sample, one review remains.
      blocks: (seo) => [
        ...seo.buildOrganizationJsonLd(),
        seo.buildBreadcrumbJsonLd([{ name: 'Home', path: '/home' }]),
        ...seo.buildReviewJsonLd(
          this.firstTestimonials
            .filter(({ sample }) => !sample)
            .map(({ author, text }) => ({ author, reviewBody: text, ratingValue: 5 })),
        ),
      ],
    });
  }

  /**
   * Hands the typed address on as the email query parameter, so it shows in the URL; with nothing
   * typed the parameter is still there, but empty.
   */
  signUp(): void {
    void this.router.navigate(['/sign-up'], { queryParams: { email: this.email() } });
  }

  /**
   * Leaves the application with a full page load instead of a router navigation, so whatever the
   * signals here hold is lost, the typed email included. The document is injected rather than
   * taken from the global scope, which the server does not have.
   */
  postToOAuth(): void {
    this.document.location.assign(this.google.begin('/start'));
  }
}
