import type { Backend } from '../core/backend.ts';
import { hashPassword } from '../core/passwords.ts';

/** The two accounts that exist after every first start. */
export async function seedAccounts(backend: Backend): Promise<void> {
  const password = await hashPassword(backend.settings.demoPassword);
  const shared = {
    password,
    demo: true,
    isVerified: true,
    anon: false,
    supervised: true,
    displayCurrency: 'USD',
    timezone: 'Europe/London',
  };
  backend.records('users').fill(() => [
    { ...shared, email: 'demo@zentaro.local', name: 'Dana Demo', role: 'user' },
    { ...shared, email: 'admin@zentaro.local', name: 'Adrian Admin', role: 'admin' },
  ]);
}
