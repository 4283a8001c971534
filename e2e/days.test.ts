import { readFile } from 'node:fs/promises';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { useSystem } from './testing.ts';

vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2046-12-31T20:30Z') });
afterAll(() => void vi.useRealTimers());

const system = useSystem();
const as = 'demo@zentaro.local';
// What the bots have traded stays as it is while pages are compared with it.
beforeAll(() => system.backEnd.backend.clock.stop());

it.each([
  { account: 'Pacific/Honolulu', device: 'Pacific/Auckland', today: '31/12/2046' },
  { account: 'Europe/London', device: 'America/Los_Angeles', today: '31/12/2046' },
  { account: 'Pacific/Auckland', device: 'Europe/London', today: '01/01/2047' },
])(
  'has one calendar for an account in $account, on a device in $device',
  async ({ account, device, today }) => {
    const { users, trades } = system.backEnd.backend.app.services as any;
    const [{ _id: userId }] = users.where({ email: as });
    await users.patch(userId, { timezone: account });
    const calendar = new Intl.DateTimeFormat('en-GB', { timeZone: account });
    const all: any[] = trades.where({}, userId);
    const ended = (day: string) =>
      all.filter(({ is_open, close_timestamp }) => !is_open && calendar.format(close_timestamp) === day);
    const begun = (day: string) => all.filter((trade) => calendar.format(trade.open_timestamp).endsWith(day));

    const page = await system.open('/dashboard', { as, zone: device });
    const days = page.getByRole('row').filter({ hasText: /\d\d\/\d\d\/20\d\d/ });
    await expect.poll(() => days.count()).toBe(7);
    const rows = (await days.allInnerTexts()).map((row) => row.split(/\s+/));
    expect(rows.map(([day, , count]) => [day, count])).toEqual(
      rows.map(([day]) => [day, `${ended(day!).length}`]),
    );
    expect(rows[0]![0]).toBe(today);
    const events = page.getByRole('list', { name: 'Events' }).getByRole('listitem');
    expect(await events.nth(0).innerText()).toBe('Today');
    const [day, month] = today.split('/');
    const date = `${month === '12' ? 'Dec' : 'Jan'} ${day}`;
    expect(await events.nth(1).locator('time').innerText()).toContain(date);

    const traded = begun(today);
    await page.goto('/reports/ledger/all-trades');
    await page.getByRole('radio', { name: 'Today' }).check();
    await page.getByText(`of ${traded.length}`).waitFor();
    const dates = page.locator('[role=gridcell][col-id=open_date]');
    const shown = async () => [...new Set((await dates.allInnerTexts()).map((text) => text.slice(0, 8)))];
    await expect.poll(shown).toEqual([today.replace('/20', '/')]);
    const [file] = await Promise.all([
      page.waitForEvent('download'),
      page.getByRole('button', { name: 'Export' }).click(),
    ]);
    const [, ...lines] = (await readFile(await file.path(), 'utf8')).split('\n');
    expect(lines.map((line) => JSON.parse(line.split(',')[0]!)).sort()).toEqual(
      traded.map(({ open_date }) => open_date).sort(),
    );

    await page.goto('/tax');
    await page.getByRole('combobox', { name: 'Year' }).click();
    await page.getByRole('option', { name: '2046' }).click();
    await page.getByText(`of ${begun('/2046').filter(({ dry_run }) => !dry_run).length}`).waitFor();
  },
);

it('goes on to the next day in a window that stays open', async () => {
  const { users, trades } = system.backEnd.backend.app.services as any;
  const [{ _id: userId }] = users.where({ email: as });
  await users.patch(userId, { timezone: 'UTC' });
  const begun = (day: string) =>
    trades.where({}, userId).filter(({ open_date }: any) => open_date.startsWith(day)).length;
  expect(begun('2046-12-30')).not.toBe(begun('2046-12-31'));

  const ledger = await system.open('/reports/ledger/all-trades', { as, zone: 'UTC' });
  await ledger.getByRole('radio', { name: 'Yesterday' }).check();
  await ledger.getByText(`of ${begun('2046-12-30')}`).waitFor();
  const dashboard = await system.open('/dashboard', { as, zone: 'UTC' });
  const event = dashboard.getByRole('list', { name: 'Events' }).getByRole('listitem').first();
  await expect.poll(() => event.innerText()).toBe('Today');
  for (const page of [ledger, dashboard]) await page.clock.fastForward('04:00:00'); // as after a sleep
  await ledger.getByText(`of ${begun('2046-12-31')}`).waitFor();
  await expect.poll(() => event.innerText()).toBe('Yesterday');
});
