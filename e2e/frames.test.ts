/*
 * Drives the frame around the pages, meaning its menu, notifications and search, in a browser
 * against a running system signed in as the demo user. Most tests start with a helper that names a
 * layout in the address and waits for the finished page, then press real keys or mouse buttons and
 * poll until the screen agrees. Two further helpers return lists of faults, from axe and from
 * measured positions, so that an empty list means success. Tests about saved layouts and messages
 * also write records straight through the back end's services, and read some back to see what the
 * browser has changed.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { LAYOUTS } from '../src/records/user.ts';
import { putIntoPhone } from './phone-bridge.ts';
import { useSystem } from './testing.ts';

const system = useSystem();
/**
 * Kept as text, because it is evaluated inside the page and not in Node. An ES module has no
 * require of its own, so one is made here to find the path of the package.
 */
const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8');

/**
 * The layout goes into the address, so opening a frame this way leaves the user's record alone. A
 * test may press keys as soon as this resolves.
 */
async function openFrame(layout: string, width = 1440): Promise<Page> {
  const page = await system.open(`/strategies?layout=${layout}`, { as: DEMO.email, width });
  // Its outline stands there earlier, and knows no keys.
  await page.locator('app-root').getByRole('heading', { name: 'Strategies', exact: true }).waitFor();
  return page;
}

/**
 * Matches both kinds of menu, so a count of 1 also proves that a frame does not draw the two at
 * once.
 */
const menu = (page: Page) => page.locator('vertical-navigation, horizontal-navigation');
/**
 * A string matches any part of the name, whatever its case, so 'Notifications' would also find
 * 'Notifications, 1 unread'. Callers who must tell these apart pass a pattern with both ends
 * fixed.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first();

/** What a screen reader's user would stumble over in the frame; the page in it answers for itself. */
async function findings(page: Page): Promise<string[]> {
  // Evaluating the source defines window.axe. It is done at every call, since a reload or a new
  // address throws the page's globals away.
  await page.evaluate(axe);
  return page.evaluate(async () => {
    const { axe } = window as unknown as { axe: any };
    const { violations } = await axe.run({ exclude: ['main > *', 'mat-snack-bar-container'] });
    // One line for each broken rule, with the first element that breaks it: a rule broken by five
    // buttons gives one entry. A failed comparison with the empty list then prints what to look
    // for.
    return violations.map(({ id, nodes }: any) => `${id}: ${nodes[0].html}`);
  });
}

/**
 * Gives the markup of buttons, links and main headings that reach beyond the left or right edge,
 * and a line for the page itself when it can be scrolled sideways. What lies below the window is
 * no fault here.
 */
async function cutOff(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    const { scrollWidth, clientWidth } = document.documentElement;
    // Elements hidden by display or by visibility are left out. Without that, the links of a
    // closed menu waiting beside the window would count as cut off.
    const seen = [...document.querySelectorAll<HTMLElement>('button, a, h1')].filter((element) =>
      element.checkVisibility({ visibilityProperty: true }),
    );
    const outside = seen.filter((element) => {
      const { left, right } = element.getBoundingClientRect();
      // In a window 390 wide, a link from 380 to 400 is reported, and one from 380 to 390 is not.
      return left < 0 || right > clientWidth;
    });
    const wide = scrollWidth > clientWidth ? ['the page itself'] : [];
    return [...wide, ...outside.map((element) => element.outerHTML)];
  });
}

it.each(LAYOUTS.filter((layout) => layout !== 'empty'))(
  'draws the %s frame at every width, with one menu that can be reached',
  async (layout) => {
    // Loaded once at the smallest width and then resized, so the frame has to adapt while it is
    // running instead of starting afresh at each width.
    const page = await openFrame(layout, 390);
    for (const width of [390, 800, 1100, 1440]) {
      await page.setViewportSize({ width, height: 900 });
      await page.waitForTimeout(300); // panels may slide after a change of width
      await expect.poll(() => page.locator('main').count()).toBe(1);
      await expect.poll(() => menu(page).count()).toBe(1);
      await expect.poll(() => cutOff(page)).toEqual([]);

      const entry = menu(page).getByRole('link', { name: 'Tax' });
      // Of the four widths, 390 and 800 take this branch, where the menu stays hidden until its
      // button is pressed. 1100 and 1440 take the other.
      if (width < 960) {
        await expect.poll(() => entry.isVisible()).toBe(false);
        // Pressed from the keyboard, which puts the focus on the button first. After Escape the
        // focus has to be back there, or somebody without a mouse would lose their place.
        await button(page, 'Menu').press('Enter');
        await entry.waitFor();
        if (width === 390) await expect.poll(() => findings(page)).toEqual([]);
        await page.keyboard.press('Escape');
        await entry.waitFor({ state: 'hidden' });
        await expect.poll(() => page.evaluate(() => document.activeElement?.ariaLabel)).toBe('Menu');

        // Wherever on the button it is pressed, the next press there closes the menu again.
        const place = (await button(page, 'Menu').boundingBox())!;
        // Asked at each frame, so that the next press comes as soon as it can.
        const isClosed = () =>
          page.waitForFunction(
            () => !document.querySelector('vertical-navigation:is(.open, :has(.overlay))'),
          );
        // The double click needs a closed menu to start from: its first press opens the menu and
        // its second one closes it again.
        await isClosed();
        // One pixel inside the left and the right edge: for a button 40 wide, these are 1 and 39.
        // The point stays the same for all presses of a side, whatever the opened menu has put
        // there.
        for (const side of [1, place.width - 1]) {
          await page.mouse.dblclick(place.x + side, place.y + 20);
          // The second round shows that a menu closed by this press can be opened again at the
          // same place.
          for (let round = 0; round < 2; round++) {
            await isClosed();
            await page.mouse.click(place.x + side, place.y + 20);
            await entry.waitFor();
            await page.waitForTimeout(300); // the menu slides in
            await page.mouse.click(place.x + side, place.y + 20);
          }
          await isClosed();
        }
      } else {
        // A wide frame may lack the room for all entries. Then the entry has to be found behind
        // the button for the rest.
        const more = button(page, 'More');
        await expect.poll(async () => (await entry.isVisible()) || (await more.isVisible())).toBe(true);
        // Goes on with the next width, as there is nothing to unfold here.
        if (await entry.isVisible()) continue;
        await more.press('Enter');
        await page.getByRole('menuitem', { name: 'Tax' }).waitFor();
        await page.keyboard.press('Escape');
        // An open list would otherwise still lie over the frame when the next width is tried.
        await page.getByRole('menuitem', { name: 'Tax' }).waitFor({ state: 'detached' });
      }
    }
    await expect.poll(() => findings(page)).toEqual([]);
  },
);

it('keeps the frame that an address asked for, and takes no name that it does not know', async () => {
  const page = await openFrame('classic');
  await page.getByRole('link', { name: 'Strategies' }).click();
  // The query is gone after the click, so from here on the frame can no longer be read from the
  // address. It has to be remembered by the running application.
  await page.waitForURL((url) => !url.search);
  expect(await page.locator('classic-layout').count()).toBe(1);

  // A full load, which forgets the frame of before. The unknown name must lead to the compact
  // frame, while 'empty' below is a known one that comes without a menu.
  await page.goto('/strategies?layout=nothing');
  await page.locator('compact-layout main').waitFor();
  await page.goto('/strategies?layout=empty');
  await page.locator('empty-layout').getByRole('heading', { name: 'Strategies', exact: true }).waitFor();
  await expect.poll(() => menu(page).count()).toBe(0);
});

it('shows the frame that a user has saved, and no other before it', async () => {
  const users = system.backEnd.backend.app.service('users');
  const [{ _id }] = (await users.find({ query: { email: DEMO.email } })).data;
  await users.patch(_id, { appearance: { layout: 'modern' } });
  const page = await system.open('/strategies', { as: DEMO.email });
  const heading = page.locator('modern-layout').getByRole('heading', { name: 'Strategies', exact: true });
  await heading.waitFor();
  // An init script runs in each new document ahead of the page's own scripts. Added now, it takes
  // effect with the reload below and sees that start from its beginning.
  await page.addInitScript(() => {
    const frames: string[] = [];
    Object.assign(window, { shownFrames: frames });
    const look = () => {
      // Looks at each animation frame for visible children of the layout element and notes each
      // name once, in the order of appearance. A frame that flashes up briefly would thus stay on
      // the list.
      for (const { localName } of document.querySelectorAll('layout > :not(button)'))
        if (document.querySelector(localName)!.checkVisibility() && !frames.includes(localName))
          frames.push(localName);
      requestAnimationFrame(look);
    };
    look();
  });
  await page.reload();
  await heading.waitFor();
  expect(await page.evaluate(() => (window as any).shownFrames)).toEqual(['modern-layout']);
  // Takes the saved layout away again, so that a later sign-in of the same user does not start
  // with it.
  await users.patch(_id, { appearance: {} });
});

it('closes the menu of a small screen once a page is chosen, and shows nothing of the frame on paper', async () => {
  const page = await openFrame('compact', 390);
  await page.goto('/strategies');
  await button(page, 'Menu').click();
  const entry = menu(page).getByRole('link', { name: 'Strategies' });
  await entry.click();
  await entry.waitFor({ state: 'hidden' });
  await page.locator('vertical-navigation .overlay').waitFor({ state: 'detached' });

  await page.emulateMedia({ media: 'print' });
  // Counts visible buttons, links and footers outside the main element. What the page itself
  // prints is its own affair.
  expect(await page.locator(':not(main *):is(button, a, footer):visible').count()).toBe(0);
  // Without this, a sheet with nothing on it at all would pass as well.
  expect(await page.getByRole('heading', { name: 'Strategies', exact: true }).isVisible()).toBe(true);
});

it.each(['compact', 'classy', 'enterprise'])(
  'marks no message as read for who presses the bell twice in the %s frame',
  async (layout) => {
    const { app } = system.backEnd.backend;
    const [{ _id: userId }] = (await app.service('users').find({ query: { email: DEMO.email } })).data;
    // Created before the frame is opened and without a read flag, so the message is there unread
    // when the bell is pressed.
    const { _id } = await app
      .service('messages')
      .create({ userId, title: `For ${layout}`, time: new Date() });
    const page = await openFrame(layout, 360);
    // The place is measured once and pressed by coordinates. A click on the button itself would
    // wait until nothing covers it, and so miss what a hasty second press really hits: whatever
    // has opened there.
    const { x, y } = (await button(page, /^Notifications/).boundingBox())!;
    await page.mouse.dblclick(x + 20, y + 20);
    await page.getByRole('dialog', { name: 'Messages' }).getByText(`For ${layout}`).waitFor();
    await page.mouse.click(x + 20, y + 20);
    await page.getByRole('dialog', { name: 'Messages' }).getByRole('button', { name: 'Close' }).click();
    await page.getByRole('dialog', { name: 'Messages' }).waitFor({ state: 'detached' });
    // A missing flag and false both count as unread.
    expect((await app.service('messages').get(_id)).read).not.toBe(true);
  },
);

it('tells of a new message once, counts it, and lets the user deal with it', async () => {
  const page = await openFrame('compact');
  const { app } = system.backEnd.backend;
  const [{ _id: userId }] = (await app.service('users').find({ query: { email: DEMO.email } })).data;
  // What bots do meanwhile would be counted, too.
  await app.service('users').patch(userId, { notifications: { inApp: { enabled: false } } });
  // Without an id, the patch applies to all messages in the user's scope. The count therefore
  // starts from nothing, and the one message created below gives exactly '1 unread'.
  await app.service('messages').patch(null, { read: true }, { scope: userId });
  await page.reload();
  await page
    .locator('app-root')
    .getByRole('button', { name: /^Notifications$/ })
    .waitFor();

  await app.service('messages').create({
    userId,
    title: 'Range <b>reached</b>',
    description: '<img src=x alt="" onerror="document.title=\'run\'">BTC/USDT',
    time: new Date().toISOString(),
    read: false,
    link: '/strategies?from=message',
    useRouter: true,
  });
  // Title and description arrive as plain text joined by a full stop, with their tags gone.
  await page.locator('mat-snack-bar-container').getByText('Range reached. BTC/USDT').waitFor();
  await button(page, 'Notifications, 1 unread').click();

  const row = page.getByRole('listitem').filter({ hasText: 'Range reached' });
  await row.waitFor(); // fails when there is a second one
  await expect.poll(() => findings(page)).toEqual([]);
  // Marked as read and back again, so that there is still an unread message for the button that
  // marks all.
  await row.getByRole('button', { name: 'Mark as read' }).click();
  await row.getByRole('button', { name: 'Mark as unread' }).click();
  await button(page, 'Mark all as read').click();
  await row.getByRole('button', { name: 'Mark as unread' }).waitFor();
  await expect.poll(() => button(page, 'Mark all as read').isDisabled()).toBe(true);

  await row.getByRole('link').click();
  await page.waitForURL('**/strategies?from=message');
  await button(page, /^Notifications$/).click();
  await row.getByRole('button', { name: 'Remove' }).click();
  await row.waitFor({ state: 'detached' });
  // The image in the description would have set this title if its markup had been put into the
  // page as it came.
  expect(await page.title()).not.toBe('run');

  // What floats above a page goes with it.
  await page.goBack();
  await page.getByRole('dialog', { name: 'Messages' }).waitFor({ state: 'detached' });
  await button(page, 'Account').click();
  await page.getByRole('menuitem', { name: 'Sign out' }).waitFor();
  await page.goForward();
  await page.getByRole('menu').waitFor({ state: 'detached' });
});

it('finds by name from the keyboard, and opens what is chosen', async () => {
  const page = await openFrame('compact');
  const field = page.getByRole('combobox', { name: 'Search' });
  const openSearch = async () => {
    await page.keyboard.press('Control+k');
    // Keys typed before the field has the focus would go to the page and be lost.
    await expect.poll(() => field.evaluate((element) => element === document.activeElement)).toBe(true);
  };
  await openSearch();
  await page.keyboard.type('zzzz');
  await page.getByText('No results found!').waitFor();
  await page.keyboard.press('Escape');
  await field.waitFor({ state: 'detached' });

  await openSearch();
  await page.keyboard.type('RSI d');
  await page.getByRole('option', { name: 'RSI dip buyer' }).waitFor();
  // The attribute names the option that Enter will choose. Pressing Enter before it is set could
  // choose nothing.
  await expect.poll(() => field.getAttribute('aria-activedescendant')).toBeTruthy();
  await page.keyboard.press('Enter');
  await page.waitForURL(/\/strategies\/\w+/);
  await field.waitFor({ state: 'detached' });
});

it('closes the search wherever the user goes on, and gives the cursor back at its keys', async () => {
  const page = await openFrame('compact');
  const field = page.getByRole('combobox', { name: 'Search' });
  const isActive = () => field.evaluate((element) => element === document.activeElement);
  await page.keyboard.press('Control+k');
  await expect.poll(isActive).toBe(true);
  await button(page, 'Close search').focus();
  // The focus is on another control of the open search at this point. The keys must bring it back
  // to the field and not close the search.
  await page.keyboard.press('Control+k');
  await expect.poll(isActive).toBe(true);

  await page.getByRole('heading', { name: 'Strategies', exact: true }).click();
  await field.waitFor({ state: 'detached' });
  await page.keyboard.press('Control+k');
  await expect.poll(isActive).toBe(true);
  await page.keyboard.press('Escape');
  await field.waitFor({ state: 'detached' });
  await expect.poll(() => page.evaluate(() => document.activeElement?.ariaLabel)).toBe('Search');
});

it('keeps clear of a phone’s status bar and shows how its new pages arrive', async () => {
  const page = await system.open('/strategies', { as: DEMO.email, width: 390 });
  // The phone is put in place first and the page loaded again, so that the application finds it
  // when it starts.
  await putIntoPhone(page, { platform: 'ios' });
  await page.reload();
  await page.locator('app-root').getByRole('button', { name: 'Menu' }).waitFor();
  await expect.poll(async () => (await page.getByRole('banner').boundingBox())!.y).toBe(47 - 24);

  await button(page, 'Menu').click();
  const version = page.getByRole('button', { name: /^v0/ });
  await version.waitFor();
  await page.evaluate(() =>
    window.phone.report('CapacitorUpdater.updaterEvent', { type: 'download', data: { percent: 55 } }),
  );
  // The locator is looked up afresh, so the button's name must still begin with its version while
  // the progress of 55 is shown in it.
  await version.getByText('↓ 55%').waitFor();
});
