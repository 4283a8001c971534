import { expect, it } from 'vitest';
import { ADMIN, DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem();

it.each([DEMO, ADMIN])('has a page behind every link that $email finds', async ({ email }) => {
  const page = await system.open('/dashboard', { as: email });
  const links = page.locator('a[href]');
  await page.getByRole('link', { name: 'Copilot' }).waitFor();

  /** One address of each kind, with the page that leads there. */
  const found = new Map([['/dashboard', { address: '/dashboard', from: '' }]]);
  const broken: string[] = [];
  for (const { address, from } of found.values()) {
    // As a link would open it, without a new start of the application.
    await page.evaluate((target) => {
      if (target === location.pathname) return; // the first one is open
      history.pushState(null, '', target);
      dispatchEvent(new PopStateEvent('popstate'));
    }, address);
    await page.waitForFunction(() => history.state?.navigationId); // which the router leaves there when it arrives
    await expect.poll(() => page.locator('.skeleton').count()).toBe(0);
    if (await page.locator('landing-not-found').count()) broken.push(`${from} leads to ${address}`);
    if (await page.locator('landing-navbar').count()) continue; // the public site's own links are walked elsewhere

    for (const href of await links.evaluateAll((all) => all.map((one) => (one as HTMLAnchorElement).href))) {
      const { origin, pathname } = new URL(href);
      if (origin !== system.site || /^\/(api|assets)\//.test(pathname)) continue;
      const kind = pathname.replace(/[\da-f]{24}/g, 'id');
      if (!found.has(kind)) found.set(kind, { address: pathname, from: address });
    }
  }
  expect(broken).toEqual([]);
});
