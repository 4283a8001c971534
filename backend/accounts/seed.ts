import type { Backend } from '../core/backend.ts';
import { hashPassword, isPassword } from '../core/passwords.ts';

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

/** Whether everybody can sign in as the administrator. */
export async function isOpenToAll(backend: Backend): Promise<boolean> {
  const admins = backend.records('users').where({ demo: true, role: 'admin' });
  const known = await Promise.all(admins.map(({ password }) => isPassword(FIRST_PASSWORD, password)));
  return known.includes(true);
}
