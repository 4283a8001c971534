import application from '../application.routes';

const areas = application.flatMap(({ children }) => children).map(({ path }) => path);

/** The part of the signed-in application that an address belongs to; public ones belong to none. */
export function signedInArea(address: string): string | undefined {
  return areas.find((area) => `${address}/`.startsWith(`/${area}/`));
}

/**
 * Puts the frame that the server has drawn into a splash screen. There it stands from the start on, its links work,
 * and the browser draws the user's own one below it without having to match it. The script is `early.ts`, built.
 */
export function asFirstView(page: string, script: string): string {
  return page
    .replace(/<script[^>]* id="ng-event-dispatch-contract"[^]*?<\/script>/, '')
    .replace(/<script>window.__jsaction_bootstrap[^]*?<\/script>/, '')
    .replace(/<script id="ng-state"[^]*?<\/script>/, '')
    .replace(
      /<app-root[^>]*>([^]*)<\/app-root>/,
      (_, frame) => splash(frame, script) + '<app-root></app-root>',
    )
    .replaceAll('<link rel="modulepreload"', '$& fetchpriority="low"')
    .replace('</head>', ICONS + '$&');
}

/** What the frame draws first, with the icons of its menu. */
const ICONS =
  '<link rel="preload" as="fetch" crossorigin="anonymous" fetchpriority="low" href="assets/icons/heroicons-outline.svg">';

/**
 * Without what only Angular would read. What looks otherwise for some users keeps its place empty: the sun, the logo, and
 * entries whose flag may be off.
 */
const splash = (frame: string, script: string) => `<div id="splash">
  <style>
    #splash { position: fixed; inset: 0; z-index: 900; display: flex; background: var(--mat-sys-surface); }
    #splash > img { width: 3rem; margin: auto; }
    #splash > div { display: flex; width: 100%; }
    #splash:not(.plain) > img, #splash.plain > div { display: none; }
    .light #splash scheme-toggle svg, body:not(.theme-amber) #splash frame-logo, #splash [class^="nav-"] {
      visibility: hidden;
    }
    @media (width < 960px) { #splash vertical-navigation { display: none; } }
  </style>
  <script>${script}</script>
  <div>${frame.replace(/<!--[^]*?-->| (ngh|jsaction|data-mat-icon-\w+)="[^"]*"/g, '')}</div>
  <img src="assets/images/logo/logo-colored.svg" alt="" loading="lazy" />
</div>`;
