/*
 * Wraps the content of a public page in a navbar, a decorative backdrop and an optional footer,
 * and looks after keyboard focus when the page appears. The host is at least as high as the window
 * and the main part grows, so the footer sits at the bottom even on short pages.
 */
import { InputModalityDetector } from '@angular/cdk/a11y';
import { afterNextRender, Component, ElementRef, inject, input } from '@angular/core';
import { goOnAt } from '../../kit/focus/go-on-at';
import { LandingFooterComponent } from './landing-footer.component';
import { LandingNavbarComponent } from './landing-navbar.component';

/** Header, backdrop and footer around the sections of a public page. */
@Component({
  selector: 'site-page',
  imports: [LandingFooterComponent, LandingNavbarComponent],
  host: { class: 'flex min-h-dvh w-full min-w-0 flex-col' },
  template: `
    <landing-navbar />
    <main class="relative grow overflow-x-clip">
      <svg
        class="pointer-events-none absolute inset-x-0 -top-18 -z-10 h-218 w-full mask-b-from-40% text-line"
        viewBox="0 0 960 540"
        preserveAspectRatio="xMidYMid slice"
        aria-hidden="true"
      >
        <g fill="none" stroke="currentColor" stroke-width="60" opacity=".35">
          <circle r="234" cx="130" cy="23" />
          <circle r="234" cx="850" cy="480" />
        </g>
      </svg>
      <div
        class="mx-auto max-w-7xl px-4 sm:px-6 [&_.glossary-link]:underline [&_.glossary-link]:decoration-dotted [&_.glossary-link]:decoration-1 [&_.glossary-link]:underline-offset-3 [&_:is(h1,h2,h3,h4)_.glossary-link:not(:hover,:focus-visible)]:no-underline"
      >
        <ng-content />
      </div>
    </main>
    @if (footer()) {
      <landing-footer />
    }
  `,
})
export class SitePageComponent {
  readonly footer = input(true);

  /**
   * Both injections happen before the callback is registered, because inject() needs the
   * constructor's injection context and the callback runs later. Angular skips such callbacks when
   * rendering on the server, so document may be used inside.
   */
  constructor() {
    const page: HTMLElement = inject(ElementRef).nativeElement;
    const modality = inject(InputModalityDetector);
    // The link that has led here went with the last page: without this, nobody would hear that another one has come.
    afterNextRender(() => {
      // Focus falls back to the body when the focused element is removed. If something else holds
      // it by now, it is left there, and so it is after mouse or touch input.
      const isLost = document.activeElement === document.body;
      if (isLost && modality.mostRecentModality === 'keyboard')
        goOnAt(page.querySelector('h1') ?? page.querySelector('main')!);
    });
  }
}
