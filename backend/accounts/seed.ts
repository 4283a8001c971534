import type { Backend } from '../core/backend.ts';
import { hashPassword, isPassword } from '../core/passwords.ts';
import { DataError } from '../core/store.ts';

export const FIRST_PASSWORD = 'demo-Passw0rd';
const CHOSEN = 'demo-password';

/** The two accounts that exist after every first start. */
export async function seedAccounts(backend: Backend): Promise<void> {
  const { demoPassword } = backend.settings;
  const users = backend.records('users');
  const password = await hashPassword(demoPassword ?? FIRST_PASSWORD);
  const shared = {
    password,
    demo: true,
    isVerified: true,
    anon: false,
    supervised: true,
    displayCurrency: 'USD',
    timezone: 'Europe/London',
  };
  users.fill(() => [
    { ...shared, email: 'demo@zentaro.local', name: 'Dana Demo', role: 'user' },
    { ...shared, email: 'admin@zentaro.local', name: 'Adrian Admin', role: 'admin' },
  ]);
  if (!demoPassword) return;

  // Where whoever runs the service has chosen another one, it takes the place of all that were set before.
  const [last] = backend.store.load<{ hash: string }>(CHOSEN);
  if (await isPassword(demoPassword, last?.hash)) return;
  for (const account of users.where({ demo: true })) {
    if (!(await isPassword(demoPassword, account.password)))
      await users.patch(account._id, { password, passwordChanges: [Date.now()] });
  }
  backend.store.save(CHOSEN, 'last', { hash: password });
}

/** Before work is taken up that others have left: a start that is refused interrupts none of it. */
export async function refuseKnownPassword(backend: Backend): Promise<void> {
  const { site } = backend.settings;
  if (/^localhost$|^127\.0\.0\.1$|\.test$/.test(new URL(site).hostname)) return; // no stranger gets there
  const admins = backend.records('users').where({ demo: true, role: 'admin' });
  const known = await Promise.all(admins.map(({ password }) => isPassword(FIRST_PASSWORD, password)));
  if (known.includes(true))
    throw new DataError(
      `Everybody knows the administrator's password, and can reach ${site}. Set another one: DEMO_PASSWORD=…`,
    );
}
