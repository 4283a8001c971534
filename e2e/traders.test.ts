import { expect, it } from 'vitest';
import { useSystem } from './testing.ts';

const system = useSystem();

it('makes a trader, sets it up, starts it without real money, and stops it', async () => {
  const page = await system.open('/traders', { as: 'demo@zentaro.local' });
  const { traders } = system.backEnd.backend.app.services as any;
  const button = (name: string) => page.getByRole('button', { name, exact: true });

  // Nothing of a trader with real money may find its way into the new one.
  await page.getByRole('link', { name: 'Binance dip buyer' }).click();
  await button('Edit').click();
  await button('Add').click();
  await page.getByRole('radio', { name: 'Binance' }).check({ force: true });
  await button('Continue').click();

  const name = page.getByRole('textbox', { name: 'Custom name' });
  expect(await name.inputValue()).toBe('Binance');
  await name.fill('First steps');
  expect(await page.getByRole('switch', { name: 'Dry-Run Mode' }).isChecked()).toBe(true);
  await page.getByRole('radio', { name: 'RSI dip buyer' }).check({ force: true });
  await button('Save').click();

  await page.getByRole('heading', { name: 'First steps' }).waitFor();
  await button('Start').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Start' }).click();
  await button('Stop').waitFor();
  const row = page.getByRole('link', { name: 'First steps' });
  expect(await row.textContent()).toMatch(/Dry Run.*running/);
  const [made] = await traders.where({ name: 'First steps' });
  expect(made).toMatchObject({ running: true, dry_run: true, stake_amount: '0.025', max_open_trades: 10 });

  await button('Stop').click();
  await button('Start').waitFor();
  expect(await row.textContent()).toMatch(/Dry Run.*stopped/);
});
