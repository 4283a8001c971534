/*
 * Runs one long visit in each further browser: sign-in, a backtest and an export. The servers are
 * started once as processes of their own, on free ports and with data in memory only, and the
 * browsers are steered through the small window object of openWindow. Where a browser isn't
 * installed, its test is skipped and its title names the packages.
 */
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, it, vi } from 'vitest';
import { DEMO, PATIENCE } from '../backend/testing.ts';
import { startBackend, startSite } from '../tools/processes.mjs';
import { BROWSERS, openWindow } from './other-browsers.ts';
import { ownPorts } from './testing.ts';

const ENTER = '\uE007';
const CONTROL = '\uE009';

let site: string;
beforeAll(async () => {
  const [backEnd, port] = await ownPorts();
  const env = { PORT: String(port), BACKEND_PORT: String(backEnd), DATA_DIR: ':memory:', SPEED: '50' };
  // These browsers live today, and so does what they talk to.
  const today = { ...env, NODE_OPTIONS: '' };
  const quietly = () => undefined;
  await Promise.all([startBackend(today, quietly), startSite(today, quietly)]);
  site = `http://localhost:${port}`;
});

for (const { name, start, programs, packages } of BROWSERS) {
  // Given several programs, which ends with 0 only if it finds all of them.
  const isThere = spawnSync('which', programs).status === 0;
  const title = `serves people in ${name}, from the sign-in to a test and a file`;
  it.skipIf(!isThere)(isThere ? title : `${title} (needs ${packages})`, async () => {
    const page = await openWindow(start);
    await page.goTo(`${site}/sign-in`);
    await page.type('//input[@type="email"]', DEMO.email);
    await page.type('//input[@type="password"]', `${DEMO.password}${ENTER}`);
    await page.see('//trader-row[contains(., "Weekend scalper")]');

    await page.goTo(`${site}/optimization`);
    // The search field merely fills the clipboard: Control stays down to the end of the text, so
    // "a" selects all and "x" cuts it. The amount is then pasted over the old one, and 12 500 must
    // be understood as 12,500.00.
    await page.type('//input[@type="search"]', `12 500${CONTROL}ax`);
    await page.press('//button[contains(., "Backtesting")]');
    await page.type('//mat-form-field[contains(., "Starting Balance")]//input', `${CONTROL}av`);
    await page.press('//button[contains(., "Start Backtest")]');
    await page.see('//button[contains(., "Backtesting")]');
    await page.press('//*[@aria-label="All Executions"]//a');
    await page.see('//*[contains(text(), "Start: 12,500.00")]');

    await page.goTo(`${site}/reports/ledger/all-trades`);
    await page.press('//button[contains(., "Export")]');
    // Until the download is complete, reading or counting throws, and the attempt is repeated.
    await vi.waitFor(() => {
      const [head, ...trades] = readFileSync(join(page.folder, 'trades.csv'), 'utf8').split('\n');
      expect(head.split(',')).toHaveLength(14);
      expect(trades).not.toHaveLength(0);
    }, PATIENCE);
  });
}
