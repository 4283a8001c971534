/*
 * Feeds pages with answers whose fields are null, missing or numbers written as text, and checks
 * that they still show what can be shown. Hooks around the services replace the true result just
 * before it leaves, so the stored records stay as they are. The hooks are never taken off: later
 * cases run on top of earlier ones. The last test refuses the answer altogether.
 */
import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import type { Context } from '../backend/core/backend.ts';
import { useSystem } from './testing.ts';

const system = useSystem();

const TIME = '2026-12-20T10:00:00.000Z';

type Records = Record<string, unknown>[];

/** For each page what a list holds that is as bad as can be, and what has to stand there all the same. */
const CASES: { page: string; path: string; list: (records: Records) => Records; shows: string }[] = [
  {
    page: '/dashboard',
    path: 'users',
    // The rest of the user stays true, so that the page still opens as signed in.
    list: ([user]) => [{ ...user, timezone: null, displayCurrency: null }],
    shows: 'Closed Profit',
  },
  {
    page: '/dashboard',
    path: 'traders',
    // The sums have to treat text as numbers and null as nothing: 18 + 20 = 38 and 0 + 1 = 1.
    // Joined as text, the winners would read 1820.
    list: () => [
      { _id: 'a', name: null, wallet: null, performance: { winning_trades: '18', losing_trades: null } },
      { _id: 'b', name: 'Second bot', performance: { winning_trades: '20', losing_trades: '1' } },
    ],
    shows: 'Winning 38 Losing 1',
  },
  {
    page: '/reports/ledger/all-trades',
    path: 'trades',
    // The first trade has nothing but its id and must not keep the second from being shown.
    list: () => [
      { _id: 'a', pair: null, open_date: null, amount: null, exchange: null, strategy: null },
      { _id: 'b', pair: 'ETH/USDT', open_date: TIME, amount: '12.5', open_rate: '3000' },
    ],
    shows: '12.5000 ETH',
  },
  {
    page: '/reports/backtests/last-executions',
    path: 'strategies/backtest',
    // The text 0.125 is a share, shown as 12.50%.
    list: () => [
      { _id: 'a', status: null, results: null, strategyId: null, createdAt: null },
      { _id: 'b', status: 'SUCCEEDED', results: { profit_total: '0.125' }, createdAt: TIME },
    ],
    shows: '12.50%',
  },
  {
    page: '/notifications',
    path: 'messages',
    list: () => [
      { _id: 'a', title: null, description: null, time: null },
      { _id: 'b', title: 'Second message', time: TIME },
    ],
    shows: 'Second message',
  },
  {
    page: '/copilot',
    path: 'snapshot',
    // Built on the true newest snapshot, with a trader that has no fields at all.
    list: ([newest]) => [
      { ...newest, account: { traderCount: null, totalPnlFiat: '-12.5' }, signals: null, traders: [{}] },
    ],
    shows: 'PnL is sitting at $-12.50',
  },
];

it.each(CASES)('shows $shows on $page, whatever $path lacks', async ({ page, path, list, shows }) => {
  const worsen = async (context: Context, next: () => Promise<void>) => {
    await next();
    // Calls without a provider get the true answer.
    if (!context.params.provider) return;
    const { result } = context;
    // Handles three shapes: a page of records under data, a plain array, and a single record,
    // which becomes an array of one.
    const data = list(result.data ?? [result].flat());
    context.result = context.method === 'get' ? data[0] : { total: data.length, limit: 10, skip: 0, data };
  };
  // Set before the page opens, so that its first requests get the bad answers already.
  system.backEnd.backend.app.service(path).hooks({ around: { find: [worsen], get: [worsen] } });
  const window = await system.open(page, { as: DEMO.email });
  // Runs of white space become one space, so that a label and its number match even when they
  // stand in separate elements.
  const text = () => window.evaluate(() => document.body.innerText.replace(/\s+/g, ' '));
  await expect.poll(text).toContain(shows);
  // Checked once the expected text is there, as an empty page would pass. The word boundaries
  // spare words such as "annulled".
  expect(await text()).not.toMatch(/\b(undefined|null|NaN|Invalid)\b/);
});

it("doesn't call an inbox empty that can't be read", async () => {
  const refuse = async ({ params }: Context, next: () => Promise<void>) => {
    if (params.provider) throw new Error('Out of order');
    await next();
  };
  system.backEnd.backend.app.service('messages').hooks({ around: { find: [refuse] } });
  const page = await system.open('/crypto', { as: DEMO.email });
  // isVisible doesn't wait, so the page has to be drawn before its answer means anything.
  await page.getByRole('link', { name: 'Help Center' }).waitFor();
  expect(await page.getByText('No unread messages').isVisible()).toBe(false);
});
