/*
 * Uses the application by keyboard alone and checks what a screen reader would be told. A listener
 * placed in the page collects the texts of live regions in an array on window, and byEar offers
 * steps that move the focus, press keys and read that array or the description of the focused
 * element. The listener lives as long as the document, so the long test moves on by links and
 * never reloads.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { DEMO, invest } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem({ speed: 50 });

/** Takes down what live regions say: what changes in them, and alerts also when they come with their text. */
function listen(): void {
  // The last known text of each region. Held weakly, so regions taken out of the page can be
  // forgotten.
  const texts = new WeakMap<Element, string>();
  const said: string[] = [];
  const look = () => {
    for (const region of document.querySelectorAll('[aria-live], [role=status], [role=alert]')) {
      const text = region.textContent.trim();
      // A region seen for the first time counts as unchanged, unless it is an alert: a status that
      // arrives with "Saved" is not noted, an alert that does is.
      const before = texts.get(region) ?? (region.matches('[role=alert]') ? '' : text);
      if (text && text !== before) said.push(text);
      // Empty texts are remembered too, so the same words count again after the region was
      // cleared.
      texts.set(region, text);
    }
  };
  // Takes down what stands there at the start, before changes are watched.
  look();
  new MutationObserver(look).observe(document, { subtree: true, childList: true, characterData: true });
  // The page gets the array itself, so what look adds later is seen there.
  Object.assign(window, { said });
}

/** By keyboard alone, and by what is said. */
function byEar(page: Page) {
  // Matches when the element with this role and name is the very one that has the focus, so the
  // count is 1 or 0.
  const focused = (role: Parameters<Page['getByRole']>[0], name: string | RegExp) =>
    page.getByRole(role, { name, exact: true }).and(page.locator(':focus'));
  const isAt = async (...place: Parameters<typeof focused>) =>
    expect.poll(() => focused(...place).count()).toBe(1);
  return {
    isAt,
    async goTo(key: 'Tab' | 'Shift+Tab', ...place: Parameters<typeof focused>) {
      // Without this wait the presses could be used up while the target is still being built.
      await page.getByRole(place[0], { name: place[1], exact: true }).first().waitFor();
      // Looks before each press, so nothing is pressed when the focus is there already. After 100
      // presses it gives up, and isAt reports the failure.
      for (let presses = 0; presses < 100 && !(await focused(...place).count()); presses++)
        await page.keyboard.press(key);
      await isAt(...place);
    },
    press: (key: string) => page.keyboard.press(key),
    /** Waits for it, and then for whoever would say it again. */
    async hearsOnce(what: string | RegExp) {
      // Counts from the moment listening began, so a text that was heard earlier in the test can't
      // be awaited a second time. A string has to match in full: "Saved" is not found in "Saved
      // again". Of a RegExp the source is passed on, without its flags.
      const count = () =>
        page.evaluate(
          (pattern) => (window as any).said.filter((text: string) => new RegExp(pattern).test(text)).length,
          typeof what === 'string' ? `^${what}$` : what.source,
        );
      await expect.poll(count).toBe(1);
      // A repetition would come after the first time, which the poll alone would miss.
      await page.waitForTimeout(500);
      expect(await count()).toBe(1);
    },
    /** What is read out with the focused element, after its name. */
    description: () =>
      page.evaluate(() => {
        // Takes the attribute as one id, and gives null when the focused element has no
        // description.
        const id = document.activeElement?.getAttribute('aria-describedby');
        return id && document.getElementById(id)?.textContent.trim();
      }),
  };
}

it('leads from a changed rule to its test and its sale without sight or mouse', async () => {
  const { backend } = system.backEnd;
  const [{ _id: strategyId }] = backend.records('strategies').where({ name: 'RSI dip buyer' });
  const [{ _id: traderId }] = backend.records('traders').where({ strategyId });
  const page = await system.open('/dashboard', { as: DEMO.email });
  const { isAt, goTo, press, hearsOnce, description } = byEar(page);
  await page.locator('app-root').getByRole('heading', { name: 'Dashboard', exact: true }).waitFor();
  // Placed once the dashboard is there, so that texts which change while it loads are not counted.
  await page.evaluate(listen);

  await goTo('Tab', 'link', 'Strategies');
  await press('Enter');
  await hearsOnce('Strategies');
  await goTo('Tab', 'link', /^RSI dip buyer/);
  await press('Enter');
  await isAt('heading', 'RSI dip buyer');

  await goTo('Tab', 'tab', 'Overview');
  // The arrows move the focus two tabs on from Overview, and Enter opens the tab it has reached.
  await press('ArrowRight');
  await press('ArrowRight');
  await press('Enter');
  await goTo('Tab', 'spinbutton', 'Value');
  await press('ArrowUp');
  await hearsOnce('Unsaved changes');

  await goTo('Shift+Tab', 'button', /^Backtest/);
  await press('Enter');
  // The page fills in the dates by itself, and the test must not be started before it has.
  await expect.poll(() => page.getByLabel('Start date').inputValue()).not.toBe('');
  await goTo('Tab', 'button', 'Start backtesting');
  // The warning has to be tied to the button, since whoever can't see the page hears it on
  // reaching the button.
  expect(await description()).toBe('Your unsaved changes are not tested');
  await press('Enter');
  // Fits "12.30%" as well as "-0.45%", always with two decimals.
  await hearsOnce(/^Backtest finished with a profit of -?\d+\.\d\d%$/);
  await goTo('Tab', 'button', 'Results');
  await press('Enter');
  await page
    .getByRole('table', { name: 'Daily profit' })
    .getByRole('row', { name: /^Last: / })
    .waitFor();
  await press('Escape');
  // Closing gives the focus back to the button that opened the view, and the next steps count from
  // there.
  await isAt('button', /^Backtest/);

  await goTo('Shift+Tab', 'button', 'Save');
  await press('Enter');
  await hearsOnce('Saved');
  // The question takes the focus by itself; no key is pressed to reach it.
  await isAt('alertdialog', 'Restart traders');
  expect(await description()).toMatch(/^Would you like to restart/);
  await goTo('Tab', 'button', 'No, thanks');
  await press('Enter');
  await isAt('button', /^Hyperopt/); // what follows the button that has gone

  // Gives the trader an open trade, which the last steps find on the dashboard and sell.
  await invest(backend, traderId, 'ETH/USDT');
  await backend.records('traders').patch(traderId, {}); // which tells of its trades
  await goTo('Shift+Tab', 'link', 'Dashboard');
  await press('Enter');
  await hearsOnce('Dashboard');
  await goTo('Tab', 'button', /ETH\/USDT/);
  await press('Enter');
  await goTo('Tab', 'button', 'Force Sell');
  await press('Enter');
  await hearsOnce('Force sell triggered for ETH/USDT');
});

it('stays at the frame that the arrows have chosen in the settings', async () => {
  const page = await system.open('/settings/config', { as: DEMO.email });
  const { isAt, goTo, press } = byEar(page);
  await goTo('Tab', 'radio', 'Compact');
  // An arrow on a radio button also selects it, which replaces the whole frame around the page.
  await press('ArrowRight');
  await page.locator('dense-layout').waitFor();
  // The focus has to be on the chosen radio button after the new frame is there, or the next arrow
  // would go nowhere.
  await isAt('radio', 'Dense');
  await press('ArrowLeft');
  await page.locator('compact-layout').waitFor();
  await isAt('radio', 'Compact');
});
