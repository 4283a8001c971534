/*
 * Takes the demo user through one course in a single page: search, continuing at the saved step,
 * going on to the end, then the outline on a narrow screen. Each part starts from the step where
 * the one before has stopped, so their order matters.
 */
import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem();

it('leads through a course step by step, with its outline beside it or behind a button', async () => {
  const page = await system.open('/exchanges', { as: DEMO.email });
  const progress = page.getByRole('progressbar', { name: 'Progress' });
  await page.getByRole('link', { name: 'Academy' }).click();
  const search = page.getByPlaceholder('Search by title or description');
  await search.fill('RSI');
  await page.getByText('No courses found!').waitFor();
  await search.fill('indicators');
  await page.getByRole('link', { name: 'Continue: Technical Indicators' }).click();

  await page.getByText('2/8').waitFor();
  // Step 2 of 8 makes 2 / 8 = 25 percent.
  await expect.poll(() => progress.getAttribute('aria-valuenow')).toBe('25');
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('heading', { name: 'The three bands' }).waitFor();
  await page.getByRole('button', { name: /Congratulations/ }).click();
  await page.getByRole('heading', { name: 'Further reading' }).waitFor();
  await page.getByRole('button', { name: 'Next' }).click(); // there is no further one
  await page.getByText('8/8').waitFor();

  await page.setViewportSize({ width: 390, height: 844 });
  const outline = page.getByRole('button', { name: /Introduction/ });
  // Unless the outline is hidden first, the click on "Steps" would prove nothing.
  await outline.waitFor({ state: 'hidden' });
  await page.getByRole('button', { name: 'Steps' }).click();
  await outline.click();
  await page.getByText('1/8').waitFor();

  // An unknown course has to end at the list, with the address corrected too.
  await page.goto('/academy/gone');
  await page.getByRole('heading', { name: 'Learn More' }).waitFor();
  expect(new URL(page.url()).pathname).toBe('/academy');
});
