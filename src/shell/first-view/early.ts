// Runs in the outline of a signed-in page, long before the application is there.
import { rememberedLook } from '../../core/appearance/remembered-look';
import type { FeatureFlag } from '../../core/feature-flags/feature-flag.service';
import { lastFlags } from '../../core/feature-flags/last-flags';
import { askEarly, type Wish } from '../../core/session/early-answers';
import {
  CANDLES,
  FIRST_MARKET,
  NEWEST_EVENTS,
  NEWEST_MESSAGES,
  NEWEST_RATES,
  NEWEST_STEPS,
  traderRows,
} from '../../core/session/first-queries';
import { hasSession } from '../../core/session/token';
import { recordsOf } from '../../core/store/queries';

/** What the frame shows, and its guards ask for. */
const FRAME: Wish[] = [
  ['toggles'],
  ['users'],
  ['users/onboarding', NEWEST_STEPS],
  ['messages', NEWEST_MESSAGES],
];
/** What stands on the pages that are opened first. */
const PAGES: Record<string, Wish[] | undefined> = {
  '/dashboard': [
    ['exchanges/ohlcv', { ...FIRST_MARKET, limit: CANDLES }],
    ['currencies', NEWEST_RATES],
    ['traders/pods/events', NEWEST_EVENTS],
    ['traders'],
  ],
  '/traders': [['traders', traderRows(-1)]],
};

const splash = document.getElementById('splash')!;
const layout = new URLSearchParams(location.search).get('layout') || rememberedLook().layout || 'compact';

// Visitors are on their way to the sign-in page, and some users have another frame: they see the picture.
if (!hasSession() || layout !== 'compact') splash.className = 'plain';
if (hasSession()) {
  const known = lastFlags();
  if (known) showMenu(recordsOf(known));
  const [flags] = askEarly(FRAME);
  void flags.then((page) => showMenu(recordsOf((page as FeatureFlag[] | undefined) ?? known)));
  askEarly(PAGES[location.pathname] ?? [], 'low'); // after the scripts
}

// What was pressed last counts: a button is pressed in the page once that is there, and the address of a link is the one
// that the application begins with, or goes to if it has begun. New windows and tabs stay the browser's.
splash.onclick = (event) => {
  const pressed = (event.target as Element).closest('a, button');
  splash.querySelector('[data-pressed]')?.removeAttribute('data-pressed');
  if (!(pressed instanceof HTMLAnchorElement)) pressed?.setAttribute('data-pressed', '');
  else if (!pressed.target && !(event.ctrlKey || event.metaKey || event.shiftKey || event.altKey)) {
    event.preventDefault();
    for (const row of splash.querySelectorAll('.row')) row.classList.toggle('here', row === pressed);
    if (pressed.href !== location.href) history.pushState(null, '', pressed.href);
    dispatchEvent(new PopStateEvent('popstate'));
  }
};

/** Shows what is switched on, and closes the places of the rest; of two flags with one name, the first counts. */
function showMenu(flags: FeatureFlag[]): void {
  const rules = flags
    .toReversed()
    .map(({ name, enabled }) => `#splash .${CSS.escape(name)}{display:${enabled ? 'list-item' : 'none'}}`);
  const style = document.createElement('style');
  style.textContent = `#splash [class^=nav-]{display:none;visibility:inherit}${rules.join('')}`;
  splash.append(style);
}
