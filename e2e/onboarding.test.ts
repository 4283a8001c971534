import { expect, it } from 'vitest';
import { useSystem } from './testing.ts';

const system = useSystem();
let count = 0;

/** A newcomer on the first steps; the dialogs of the browser are answered with yes. */
async function openFirstSteps(path = '/onboarding') {
  const email = `newcomer${count++}@test.anonymous.zentaro.local`;
  const users = system.backEnd.backend.app.service('users');
  const answer = await fetch(`${system.site}/api/users`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ name: 'Nina New', email, password: 'demo-Passw0rd', agreements: true }),
  });
  expect(answer.ok).toBe(true);
  const [{ _id: userId }] = (await users.find({ query: { email } })).data;
  const page = await system.open(path, { as: email });
  page.on('dialog', (dialog) => void dialog.accept());
  const records = system.backEnd.backend.app.service('users/onboarding');
  return { page, userId, records, record: async () => (await records.find({ query: { userId } })).data[0] };
}

it('leads newcomers to the first steps, and lets them skip these for good', async () => {
  const { page, record } = await openFirstSteps('/strategies');
  await page.waitForURL('**/onboarding?returnUrl=%2Fstrategies');
  await page.getByRole('button', { name: 'Skip' }).click();
  await page.waitForURL('**/dashboard');
  expect((await record()).step.completed).toHaveLength(5);
  await page.goto('/strategies');
  await page.getByRole('heading', { name: 'Strategies', exact: true }).waitFor();
});

it('begins the first steps anew without what was done before', async () => {
  const { page, userId, records, record } = await openFirstSteps();
  const step = { current: 'strategy', completed: ['exchanges', 'preferences'] };
  await records.create({ userId, step, status: {}, data: {} });
  await page.getByRole('button', { name: 'Start Over' }).click();
  await page.waitForURL('**/onboarding/exchanges');
  expect(await record()).toBeUndefined();
});
