import type { Locator, Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { DEMO, invest } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem({ speed: 20 });

interface Row {
  path: string;
  /** Leads to what is pressed; there are more of the same below it. */
  find(page: Page): Promise<Locator> | Locator;
  /** How many there are of what a press takes away or adds. */
  count(): number;
}

const records = (path: string, query = {}) => (system.backEnd.backend.app.services as any)[path].where(query);

const ROWS: Record<string, Row> = {
  'Force Sell': {
    path: '/dashboard',
    async find(page) {
      await page.getByRole('list', { name: 'Open trades' }).getByRole('button').first().click();
      return page.getByRole('dialog').getByRole('button', { name: 'Force Sell' });
    },
    count: () => records('trades', { exit_reason: 'force_exit' }).length,
  },
  Approve: {
    path: '/copilot',
    find: (page) => page.getByRole('button', { name: 'Approve' }).first(),
    count: () => records('copilot/recommendations', { status: 'approved' }).length,
  },
  'Delete an API key': {
    path: '/settings/security',
    async find(page) {
      await page.getByRole('button', { name: /^API Keys/ }).click();
      return page.getByRole('button', { name: /^Delete Key/ }).first();
    },
    count: () => -records('keys').length,
  },
};

/** Lists of which the newest row comes first, and by itself. */
const MOVING: Record<string, Row & { width?: number; add(): Promise<unknown> }> = {
  'recommendations of the copilot': { ...ROWS['Approve']!, add: () => advise() },
  "recommendations on the phone's dashboard": {
    path: '/dashboard',
    width: 390,
    async find(page) {
      await page.getByRole('button', { name: 'Copilot' }).click();
      return page.getByRole('button', { name: 'APPROVE' }).first();
    },
    count: () => ROWS['Approve']!.count(),
    add: () => advise(),
  },
  notifications: {
    path: '/notifications',
    find: (page) => page.getByRole('button', { name: /^Remove/ }).first(),
    count: () => -records('messages').length,
    add: () => system.backEnd.backend.records('messages').create({ ...mine(), ...news() }),
  },
};
const mine = () => ({ userId: records('users', { email: DEMO.email })[0]._id });
const news = () => ({ title: 'News', time: new Date().toISOString(), read: false });
const advise = () =>
  system.backEnd.backend
    .records('copilot/recommendations')
    .create({ ...mine(), message: 'Look at this', status: 'awaiting_approval' });

it.each(Object.entries(MOVING))(
  'a press hits none of the %s that has just come to its place',
  async (_list, { path, width, find, count, add }) => {
    await add();
    const page = await system.open(path, { as: DEMO.email, zone: 'UTC', width });
    const { x, y, width: wide, height } = (await (await find(page)).boundingBox())!;
    const [middle, level] = [x + wide / 2, y + height / 2];
    await page.mouse.move(middle, level);
    const aim = (await page.evaluateHandle(
      ([left, top]) => document.elementFromPoint(left!, top!)!.closest('li'),
      [middle, level],
    ))!;
    await page.clock.pauseAt(await page.evaluate(() => Date.now() + 5000));
    await add();
    const isThere = (row: Element | null, [left, top]: number[]) =>
      row!.contains(document.elementFromPoint(left!, top!));
    while (await aim.evaluate(isThere, [middle, level])) await page.clock.runFor(20);
    const before = count();
    await page.mouse.click(middle, level);
    await page.clock.runFor(1000);
    expect(count()).toBe(before);
    await page.mouse.click(middle, level);
    await page.clock.resume();
    await expect.poll(count).toBe(before + 1);
  },
);

it('the first press in the inbox acts after a phone was turned', async () => {
  const { add, count, find, path } = MOVING['notifications']!;
  const message = { ...mine(), ...news(), description: 'Longer than a line of a phone. '.repeat(4) };
  for (let number = 0; number < 3; number++) await system.backEnd.backend.records('messages').create(message);
  const page = await system.open(path, { as: DEMO.email, width: 390 });
  await (await find(page)).click({ trial: true });
  await add(); // by now the list knows where its rows are
  await page.waitForTimeout(1500);
  await page.setViewportSize({ width: 844, height: 390 });
  const before = count();
  await page
    .getByRole('button', { name: /^Remove/ })
    .nth(2)
    .click();
  await expect.poll(count).toBe(before + 1);
});

const presses = (page: Page, x: number, y: number) => ({
  mouse: () => page.mouse.click(x, y),
  finger: () => page.touchscreen.tap(x, y),
  Enter: () => page.keyboard.press('Enter'),
  'a held Enter': () => page.keyboard.down('Enter'),
});
type Way = keyof ReturnType<typeof presses>;
const WAYS: Way[] = ['mouse', 'finger', 'Enter', 'a held Enter'];

it.each(Object.keys(ROWS).flatMap((name) => WAYS.map((way) => ({ name, way }))))(
  '$name, pressed again and again by $way, is done once',
  async ({ name, way }) => {
    const { path, find, count } = ROWS[name]!;
    const { backend } = system.backEnd;
    const [{ _id: userId }] = records('users', { email: DEMO.email });
    for (const { _id } of records('copilot/recommendations'))
      await backend.records('copilot/recommendations').remove(_id);
    const [{ _id: traderId }] = records('traders', { name: 'Momentum on large coins' });
    for (const number of [1, 2, 3]) {
      await invest(backend, traderId, 'ETH/USDT'); // on some days the bots hold next to nothing
      const advice = { userId, message: `Look at ${number}`, status: 'awaiting_approval' };
      await backend.records('copilot/recommendations').create(advice);
      await backend.records('keys').create({ userId, name: `Key ${number}`, scopes: ['read'], active: true });
    }
    await backend.records('traders').patch(traderId, {}); // which tells of its trades

    const page = await system.open(path, { as: DEMO.email, late: 600, zone: 'UTC', touch: way === 'finger' });
    const control = await find(page);
    await control.click({ trial: true });
    const pressed = (await control.elementHandle())!;
    const { x, y, width, height } = (await pressed.boundingBox())!;
    const press = presses(page, x + width / 2, y + height / 2)[way];
    const before = count();

    // However busy the machine is, no time passes between what happens on the page and the next press.
    await page.clock.pauseAt(await page.evaluate(() => Date.now() + 5000));
    await pressed.focus();
    await press();
    await page.clock.runFor(300);
    await press();
    // A keyboard goes on elsewhere before a dialog has faded away.
    const isThere = (element: Node, hasKeys: boolean) =>
      element.isConnected && (!hasKeys || [element, document.body].includes(document.activeElement!));
    while (await pressed.evaluate(isThere, way.includes('Enter'))) await page.clock.runFor(20);
    await press();
    await page.clock.runFor(400);
    await press();
    await page.clock.resume();

    await expect.poll(count).toBe(before + 1);
    await page.waitForTimeout(1000);
    expect(count()).toBe(before + 1);
    expect(await page.getByRole('dialog').count()).toBe(0);
  },
);
