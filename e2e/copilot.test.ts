import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { say, useSystem } from './testing.ts';

const system = useSystem({ speed: 20 });

it('shows what the copilot thinks, carries out what is approved, and answers questions', async () => {
  const page = await system.open('/copilot', { as: DEMO.email });
  const services = system.backEnd.backend.app.services as any;
  const [advice] = services['copilot/recommendations'].where({ action: 'pause' });

  const card = page.getByRole('listitem').filter({ hasText: advice.message });
  await card.getByRole('button', { name: 'Approve' }).click();
  await card.waitFor({ state: 'detached' });
  expect(services['traders/pods'].one(advice.traderId).paused).toBe(true);

  await say(page, 'Message to the copilot', 'Summarize my portfolio health');
  await page.getByRole('link', { name: 'Open the latest snapshot' }).click();
  await page.waitForURL('**/copilot/snapshot/*');
  const [latest] = services.snapshot.where({ $sort: { timestamp: -1 } }, advice.userId);
  expect(page.url()).toContain(latest._id);
  await page.getByRole('heading', { name: `Traders (${latest.traders.length})` }).waitFor();
  // The talk is still there, on the page that the link has opened.
  await page.getByText('Your traders hold').waitFor();

  await page.getByRole('button', { name: 'Decisions' }).click();
  await page.getByRole('heading', { name: 'Decision History' }).waitFor();
  await page.getByRole('link', { name: 'Open the latest snapshot' }).click();
  await page.getByRole('heading', { name: 'Account Summary' }).waitFor();

  const supervised = page.getByRole('switch', { name: 'Supervised mode' });
  await supervised.click();
  await page.getByText('Enable Supervised mode to start chatting with Copilot.').waitFor();
  expect(services.users.one(advice.userId).supervised).toBe(false);
});

it('shows the first figures by itself after the copilot was switched on', async () => {
  const { snapshot, users } = system.backEnd.backend.app.services as any;
  const [{ _id: user }] = users.where({ email: DEMO.email });
  for (const { _id } of snapshot.where({}, user)) await snapshot.remove(_id);
  await users.patch(user, { supervised: false });

  const page = await system.open('/copilot', { as: DEMO.email });
  await page.getByText('0 / 0').waitFor();
  await page.getByRole('switch', { name: 'Supervised mode' }).click();
  await page.getByText('0 / 0').waitFor({ state: 'detached' });
  await page.getByText(/traders (are )?(running|active)/).waitFor();
});
