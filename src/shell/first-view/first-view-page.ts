import application from '../application.routes';

const areas = application.flatMap(({ children }) => children).map(({ path }) => path);

/** The part of the signed-in application that an address belongs to; public ones belong to none. */
export function signedInArea(address: string): string | undefined {
  return areas.find((area) => `${address}/`.startsWith(`/${area}/`));
}

/**
 * Puts the frame that the server has drawn into a splash screen. There it stands from the start on, its links work,
 * and the browser draws the user's own one below it without having to match it.
 */
export function asFirstView(page: string): string {
  return page
    .replace(/<script[^>]* id="ng-event-dispatch-contract"[^]*?<\/script>/, '')
    .replace(/<script>window.__jsaction_bootstrap[^]*?<\/script>/, '')
    .replace(/<script id="ng-state"[^]*?<\/script>/, '')
    .replace(/<app-root[^>]*>([^]*)<\/app-root>/, (_, frame) => splash(frame) + '<app-root></app-root>')
    .replaceAll('<link rel="modulepreload"', '$& fetchpriority="low"');
}

const splash = (frame: string) => `<div id="splash">
  <style>
    #splash { position: fixed; inset: 0; z-index: 900; display: flex; background: var(--mat-sys-surface); }
    #splash > img { width: 3rem; margin: auto; }
    #splash > div { display: flex; width: 100%; }
    #splash:not(.plain) > img, #splash.plain > div { display: none; }
    @media (width < 960px) { #splash vertical-navigation { display: none; } }
  </style>
  <script>${WHILE_IT_STANDS}</script>
  <div>${frame}</div>
  <img src="assets/images/logo/logo-colored.svg" alt="" />
</div>`;

/**
 * Visitors are on their way to the sign-in page, and some users have another frame: they see the picture. The user is
 * asked for at once, and a button that is pressed now is kept for the real frame.
 */
const WHILE_IT_STANDS = `{
  const splash = document.getElementById('splash');
  const { accessToken: token } = localStorage;
  const layout = new URLSearchParams(location.search).get('layout') ?? localStorage.layout ?? 'compact';
  let isSignedIn = false;
  try {
    const payload = token.split('.')[1].replaceAll('-', '+').replaceAll('_', '/');
    isSignedIn = JSON.parse(atob(payload)).exp * 1000 > Date.now();
  } catch {}
  if (!isSignedIn || layout !== 'compact') splash.className = 'plain';
  if (isSignedIn) {
    const answer = fetch('/api/users', { headers: { Authorization: 'Bearer ' + token } });
    earlyUser = { token, answer: answer.then((it) => (it.ok ? it.json() : undefined)).catch(() => undefined) };
  }
  splash.onclick = ({ target }) => (splash.dataset.pressed = target.closest('button')?.ariaLabel ?? '');
}`;
