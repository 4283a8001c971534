/*
 * Looks at the public pages in a browser. Each address in the table is read twice, first as served
 * without scripts and then with the application running, and both have to agree. The other tests
 * follow links, sign-ins, scrolling, colour schemes and the contact form. They share one system
 * and its demo user, whose name one of them makes very long, so later ones recognise the greeting
 * by its beginning.
 */
import errors from '@feathersjs/errors';
import axe from 'axe-core';
import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

/**
 * Tells the compiler of the global that exists once the source of axe has been run in the page.
 */
declare global {
  interface Window {
    axe: typeof axe;
  }
}

const system = useSystem();

/**
 * A title has to contain the text given here, while the headline has to be equal to it once runs
 * of white space have become single spaces.
 */
const PAGES: [path: string, title: string, headline: string][] = [
  ['/home', 'Zentaro — The Most Powerful', 'The Most Powerful High-Frequency Cryptocurrency Trading Robot'],
  ['/home-alternative', 'Grow Your Bitcoin', "Your Bitcoin Won't Grow Itself."],
  ['/features', 'Features — AI-Powered', 'Platform Features'],
  ['/features/hyperopt', 'Hyperopt & Optimization — Zentaro', 'Automated Strategy Optimization'],
  ['/revedi-dozodiz', 'Revedi Dozodiz & AI Agents', 'Defend and Grow Your Capital'],
  ['/ai-optimization', 'AI Optimization', 'AI That Finds Profitable Strategies for You'],
  ['/cloud', 'Cloud-Powered Backtesting', 'Institutional-Grade Performance. Zero Setup.'],
  ['/telegram', 'Telegram Integration', 'Your Copilot, Right in Telegram'],
  ['/affiliates', 'Affiliate Program', 'Earn While Others Trade. Recurring Commissions. Forever.'],
  ['/agent-extensions', '', 'AI Copilot Extensions'],
  ['/app', 'Crypto Trading Bot App — Build', 'Crypto Trading Bot App'],
  ['/crypto-trading-bot-app?x=1', 'Crypto Trading Bot App — Automate', 'Crypto Trading Bot App'],
  ['/app-store', 'Download zentaro on iOS', 'zentaro on iOS'],
  ['/play-store', 'Download zentaro on Android', 'zentaro on Android'],
  ['/desktop', 'Download zentaro Desktop App', 'Zentaro on Desktop'],
  ['/security', 'Security — How We Protect', 'Your Assets. Your Keys. Our Protection.'],
  ['/security-bounty-program', 'Security Bounty Program', 'Security Bounty Program'],
  ['/protections', 'Capital Protections', 'Multi-Layer Defense for Your Portfolio'],
  ['/kyc', 'No KYC Required', 'No KYC. No Deposits. No Risk of Scam.'],
  ['/taxes', 'Tax Reporting', 'Complete Tax Solution — Built In'],
  ['/contact-us', 'Contact Us | Zentaro', "Let's talk about your needs"],
  ['/about', '', 'Why, What, and How'],
  ['/terms', '', 'Terms of Service'],
  [
    '/alternative/freqtrade',
    'zentaro vs Self-Hosted',
    'Everything a Self-Hosted Bot Offers. None of the Headaches.',
  ],
  [
    '/alternative/freqtrade/docker',
    'Freqtrade Docker',
    'Docker Makes Freqtrade Easier. No Docker Makes It Effortless.',
  ],
  ['/compare', 'Zentaro vs Competitors', 'Zentaro vs Competitors'],
  ['/compare/pionex', 'Zentaro vs Pionex', 'Zentaro vs Pionex: Bots on Your Own Exchange Account'],
  ['/marketplaces', 'Supported Crypto Exchanges', 'Available Exchanges'],
  ['/marketplaces/binance', 'Binance — Automated', 'Binance'],
  ['/marketplaces/binance/capabilities/createOrder', 'Create Order — Binance', 'Create Order'],
  ['/marketplaces/kraken/best-indicators', 'Best Indicators', 'Best Indicators for Trading on Kraken'],
  ['/indicators', 'Technical Indicators', 'Popular Technical Indicators'],
  ['/indicators/rsi', 'Relative Strength Index', 'Relative Strength Index (RSI)'],
  ['/indicators/macd/vs/rsi', 'MACD vs RSI', 'MACD vs RSI: What Is the Difference?'],
  ['/glossary/pt', 'Crypto Glossary', 'Crypto Glossary'],
  ['/glossary/halving', 'Halving — Crypto Glossary', 'Halving'],
  ['/coins', 'Crypto Trading Bots', 'Crypto Trading Bots for 200+ Coins'],
  ['/coins/btc/trading-bot', 'Bitcoin Trading Bot', 'Bitcoin Trading Bot'],
  ['/bitcoin-robot', 'Bitcoin Robot', 'Bitcoin Robot — Automated BTC Trading'],
  ['/countries', 'Crypto Trading by Country', 'Crypto Trading by Country'],
  ['/countries/japan/best-crypto-exchanges', 'Best Crypto Exchanges', 'Best Crypto Exchanges in Japan'],
  ['/zentaro-ai', 'AI Zentaro', 'AI Zentaro'],
  ['/performance/cagr', 'CAGR Explained', 'CAGR — Compound Annual Growth Rate'],
  ['/insights/crypto-stress-index', 'Crypto Stress Index', 'Crypto Stress Index'],
  ['/insights/bearish-news', 'Bearish Crypto News', 'Bearish Crypto News'],
  ['/resources/am-i-too-late-to-invest-in-crypto', 'Am I Too Late', 'Am I Too Late to Invest in Crypto?'],
  ['/blog', 'Blog — Crypto', 'Blog'],
  [
    '/blog/rsi-macd-combining-indicators-crypto-trading',
    'RSI and MACD Combined',
    'RSI and MACD: Combining Indicators for Stronger Trade Signals',
  ],
  ['/no/such/page', 'Page Not Found', '404'],
];

it.each(PAGES)('serves %s ready to read, and keeps it so in the browser', async (path, title, headline) => {
  // A plain file of the site to begin with: no application runs there that could change the
  // content set below.
  const page = await system.open('/robots.txt');
  const served = await (await page.request.get(path)).text();
  // Takes out the scripts but leaves the structured data, which search engines read. The s flag
  // lets the pattern run across lines, and the lazy match stops at the nearest closing tag.
  await page.setContent(served.replace(/<script(?! type="application\/ld).*?<\/script>/gs, '')); // as a crawler sees it
  const read = async () => ({
    title: await page.title(),
    description: await page.locator('meta[name="description"]').getAttribute('content'),
    headline: (await page.locator('h1').innerText()).replace(/\s+/g, ' '),
    structuredData: await page.locator('script[type="application/ld+json"]').count(),
  });
  const before = await read();
  expect(before).toMatchObject({
    title: expect.stringContaining(title),
    description: expect.stringMatching(/.{50}/),
    headline,
  });
  // Without scripts nothing would take a splash screen away again, so it must not be there in the
  // first place.
  expect(await page.locator('#splash').count()).toBe(0);

  // The listeners come before the visit, or errors from the start of the application would be
  // missed.
  const failures: string[] = [];
  page.on('console', (message) => message.type() === 'error' && failures.push(message.text()));
  page.on('pageerror', (error) => failures.push(error.message));
  await page.goto(path, { waitUntil: 'networkidle' });
  // The application takes over the served page. If it drew another title, headline or amount of
  // structured data, search engines and visitors would see different pages.
  expect(await read()).toEqual(before);
  // Loose text within a flex or grid box becomes an item of its own, so a link in the middle of a
  // sentence would break it into columns. The texts are collected so that a failure names them.
  const torn = await page.locator('.glossary-link').evaluateAll((links) =>
    links
      // Between two texts, of which one may be empty.
      .filter((link) => `${link.previousSibling?.nodeValue}${link.nextSibling?.nodeValue}`.trim())
      .map(({ parentElement }) => parentElement!)
      .filter((parent) => /flex|grid/.test(getComputedStyle(parent).display))
      .map(({ textContent }) => textContent),
  );
  expect(torn, 'texts that a link to the glossary has cut into columns').toEqual([]);
  await page.evaluate(axe.source);
  for (const scheme of ['dark', 'light']) {
    await page.evaluate(async (name) => {
      document.body.classList.remove('dark', 'light');
      document.body.classList.add(name);
      // Colours may fade from one scheme to the other, and contrast measured halfway would be
      // wrong. An animation that is cancelled rejects its promise, which must not end the test.
      await Promise.all(document.getAnimations().map(({ finished }) => finished.catch(() => undefined)));
    }, scheme);
    const { violations } = await page.evaluate(() =>
      // The colours of bronze, silver and gold are what they are.
      window.axe.run({ exclude: ['mat-snack-bar-container', '.tier-name'] }),
    );
    const serious = violations.filter(({ impact }) => impact === 'serious' || impact === 'critical');
    // Names the rule and the first element that breaks it, which a bare count wouldn't.
    expect(serious.map(({ id, nodes }) => `${id}: ${nodes[0].html}`)).toEqual([]);
  }
  // An address without a page says so with its status, which the browser reports.
  expect(failures.filter((text) => !text.includes('404'))).toEqual([]);
});

it.each([
  ['/compare/pionex', 'vs Bitsgap', 'Pionex'],
  ['/alternative/freqtrade/docker', 'Visual Config', 'Compose files'],
  ['/coins/bitcoin/trading-bot', 'Ethereum', 'the most liquid coin'],
  ['/blog/dca-vs-grid-trading-bots-comparison', /^Backtesting Crypto Strategies/, 'grid bot'],
])('leaves nothing of %s on its sibling', async (path, link, remains) => {
  const page = await system.open(path);
  const read = () =>
    page.evaluate(() => ({
      title: document.title,
      description: document.querySelector('meta[name="description"]')?.getAttribute('content'),
      canonical: document.querySelector('link[rel="canonical"]')?.getAttribute('href'),
      headline: document.querySelector('h1')?.textContent,
    }));
  const before = await read();
  await page.getByRole('link', { name: link }).first().click();
  // Gives the entries that are still the same as on the page before. They may change one after the
  // other, so the list is polled until it is empty.
  const left = async () => {
    const after = await read();
    return Object.entries(before).filter(([key, text]) => after[key as keyof typeof after] === text);
  };
  await expect.poll(left).toEqual([]);
  expect((await read()).canonical).toBe(page.url());
  const texts = await page.locator('h1, h1 ~ p, site-cards, kit-prose, strategy-cards').allInnerTexts();
  expect(texts.join('\n')).not.toContain(remains);
  // Structured data isn't visible, so an entry left over from the page before would go unnoticed
  // without this.
  const data = await page.locator('script[type="application/ld+json"]').allTextContents();
  expect(data.join()).not.toContain(new URL(before.canonical!).pathname);
});

it.each(['/home', '/home-alternative'])(
  'begins the session that a sign-in brings to %s, once',
  async (home) => {
    const page = await system.open('/cloud');
    const answer = await page.request.post('/api/authentication', { data: { strategy: 'local', ...DEMO } });
    const { accessToken } = await answer.json();
    // The token comes behind the hash, a part of the address that browsers don't send to the
    // server, and it has to be told apart from another value beside it.
    await page.goto(`${home}#access_token=${accessToken}&more=1`);
    await page.getByText(`Continue as ${DEMO.email}?`).waitFor(); // this browser has asked for no sign-in
    await page.getByRole('button', { name: 'Continue' }).click();
    await page.waitForURL('**/dashboard');
    expect(await page.evaluate(() => localStorage.getItem('accessToken'))).toBe(accessToken);

    await page.goBack(); // not to the address with the token
    await page.waitForURL('**/cloud');
    await page.goto(home);
    await page.getByRole('link', { name: /^Welcome back, / }).waitFor();
    await page.getByLabel('E-mail').waitFor({ state: 'detached' });
  },
);

it('hands an address to the sign-up exactly as it was typed', async () => {
  const page = await system.open('/home');
  // Put into the address unencoded, the plus sign would arrive as a space and the ampersand would
  // cut the value off after the b.
  await page.getByLabel('E-mail').fill('a+b&c@site.test');
  await page.getByRole('button', { name: 'Sign-up', exact: true }).click();
  await page.waitForURL('**/sign-up?*');
  await expect.poll(() => page.getByLabel('Email address').inputValue()).toBe('a+b&c@site.test');
});

it('has a lower bar once a page is scrolled, which stays where it was scrolled to', async () => {
  const page = await system.open('/home');
  const height = () => page.locator('landing-navbar header').evaluate((bar: HTMLElement) => bar.offsetHeight);
  const tall = await height();
  await page.evaluate(() => scrollTo(0, 1));
  await expect.poll(height).toBe(tall - 16);
  // The bar shrinks by 16 pixels after a scroll of a single one. If that moved the page back to 0,
  // the bar would grow again.
  expect(await page.evaluate(() => scrollY)).toBe(1);
});

it('stays within its window, and its bar on one line, however long the words of users are', async () => {
  // 160 characters without a space, so there is no natural place to break the line.
  const word = 'Moonshot'.repeat(20);
  const { app } = system.backEnd.backend;
  const [{ _id }] = (await app.service('users').find({ query: { email: DEMO.email } })).data;
  await app.service('users').patch(_id, { name: word });
  const texts = { name: word, description: word, version: word.slice(0, 50) };
  await app.service('extensions').create({ ...texts, type: 'custom', public: true });

  const page = await system.open('/agent-extensions', { as: DEMO.email, width: 960 });
  await page.getByRole('heading', { name: word }).waitFor();
  await page.getByRole('link', { name: /^Welcome back, / }).waitFor();
  const heights = await page
    .locator('landing-navbar nav .mdc-button__label')
    .evaluateAll((labels: HTMLElement[]) => labels.map((label) => label.offsetHeight));
  expect(Math.max(...heights)).toBeLessThan(32);
  for (const width of [360, 960]) {
    await page.setViewportSize({ width, height: 900 });
    // Anything above 0 is the width by which the content sticks out of the window and could be
    // scrolled sideways.
    const beyond = () =>
      page.locator('html').evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth);
    await expect.poll(beyond).toBe(0);
  }
});

it.each([
  ['/home-alternative', 'Read all testimonials', 'Testimonials'],
  ['/affiliates', 'See Commission Tiers', 'Commission Tiers'],
])('leads from %s by "%s" to that part, which the bar leaves free', async (path, link, part) => {
  const page = await system.open(path, { width: 390, late: 1000 });
  await page.getByRole('link', { name: link }).click();
  // Measured from the top of the window, and undefined as long as the heading has no box. The
  // lower limit keeps it clear of the bar, the upper one shows that the page has really moved
  // there.
  const top = async () => (await page.getByRole('heading', { name: part, exact: true }).boundingBox())?.y;
  await expect.poll(top).toBeGreaterThan(57);
  await expect.poll(top).toBeLessThan(200);
});

it('shows all testimonials to those who come to read them', async () => {
  const page = await system.open('/home');
  const voices = page.locator('site-voices figure');
  // The start shows two, so a larger number after the click proves that the others were added.
  expect(await voices.count()).toBe(2);
  await page.getByRole('link', { name: 'Read all testimonials' }).click();
  await expect.poll(() => voices.count()).toBeGreaterThan(2);
});

it('draws a page in its user’s own scheme from the start, and in the usual one after they have left', async () => {
  const page = await system.open('/home', { as: DEMO.email });
  const scheme = () => page.evaluate(() => document.body.className.match(/dark|light/)?.[0]);
  await page.getByRole('link', { name: /^Welcome back, / }).waitFor();
  await page.getByRole('button', { name: 'Toggle Theme' }).click();
  await expect.poll(() => page.evaluate(() => localStorage.getItem('scheme'))).toBe('light');

  // Just requests for script files are stopped, so the scheme has to come from what the page
  // itself brings along.
  await page.route('**/*.js', (route) => route.abort()); // what is drawn before the application is there
  await page.reload();
  expect(await scheme()).toBe('light');
  // Signing out is the work of the application, which needs its scripts back for it.
  await page.unroute('**/*.js');
  await page.goto('/sign-out');
  await expect.poll(() => page.evaluate(() => localStorage.getItem('scheme'))).toBeNull();
  await page.goto('/home');
  expect(await scheme()).toBe('dark');
});

it('takes a business request through its steps, with the keyboard alone, and shows why one was refused', async () => {
  const page = await system.open('/contact-us');
  await page.setViewportSize({ width: 390, height: 600 });
  // Finds the button only while it can be pressed. The search is made anew at each use, so the
  // same locator serves every step, and a count of 0 means that the step isn't complete yet.
  const next = page.getByRole('button', { name: 'Continue', disabled: false });
  /** Chooses one of the answers to which the last step has led. */
  const choose = async (label: string) => {
    const answer = page.getByRole('radio', { name: label });
    // Arrow keys go to whatever has the focus. Unless the new step has moved it to its answers,
    // the loop below would press keys without end.
    await expect.poll(() => page.evaluate(() => document.activeElement?.getAttribute('type'))).toBe('radio');
    while (!(await answer.isChecked())) await page.keyboard.press('ArrowDown');
  };
  await page.getByLabel('Full Name').fill('Jo Trader');
  expect(await next.count()).toBe(0);
  await page.getByLabel('Email', { exact: true }).fill('jo@company.test');
  await next.press('Enter');
  await choose('Not sure yet');
  await next.press('Enter');
  await choose('Individual Trader');
  await next.press('Enter');
  await page.getByLabel('What problem are you solving?').fill('Ten exchanges,\none set of rules');
  await next.press('Enter');
  await choose('Within a month');

  const support = system.backEnd.backend.app.service('support');
  // The hook looks at this with each call, so setting it to false lets the next request through
  // without removing the hook.
  let refused = true;
  support.hooks({
    before: {
      create: [
        () => {
          if (refused) throw new errors.BadRequest('We are on holiday');
        },
      ],
    },
  });
  await page.getByRole('button', { name: 'Submit Request', disabled: false }).press('Enter');
  await page.getByRole('alert').filter({ hasText: 'We are on holiday' }).waitFor();
  refused = false;
  // Sent again without filling anything in, so the answers have to survive the refusal.
  await page.getByRole('button', { name: 'Submit Request', disabled: false }).press('Enter');
  const thanks = page.getByRole('heading', { name: 'Thank you!' });
  await thanks.waitFor();
  // The heading has to come to rest below the bar, or the thanks would be hidden in this low
  // window.
  await expect
    .poll(() => thanks.evaluate((heading) => heading.getBoundingClientRect().top))
    .toBeGreaterThan(56);
  // The refused attempt was stopped before anything was stored, so the first record comes from the
  // second one. Its message joins the answers of the steps in order and keeps the line break that
  // was typed.
  const [request] = [...system.backEnd.backend.records('support').all()];
  expect(request).toMatchObject({
    name: 'Jo Trader',
    email: 'jo@company.test',
    subject: 'Enterprise Contact Request',
    message:
      'Budget: Not sure yet\n\nRole: Individual Trader\n\nNeed: Ten exchanges,\none set of rules\n\nTimeline: Within a month',
  });
});
