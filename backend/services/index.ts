import type { Backend } from '../core/backend.ts';
import { seedAccounts } from '../seed/accounts.ts';
import { accountHistory } from './account-history.ts';
import { accounts } from './accounts.ts';
import { affiliateClicks } from './affiliate-clicks.ts';
import { changelog } from './changelog.ts';
import { copilot } from './copilot.ts';
import { currencies } from './currencies.ts';
import { deployment } from './deployment.ts';
import { emails } from './emails.ts';
import { exchanges } from './exchanges.ts';
import { homepage } from './homepage.ts';
import { insights } from './insights.ts';
import { keys } from './keys.ts';
import { messages } from './messages.ts';
import { onboarding } from './onboarding.ts';
import { runs } from './runs.ts';
import { sessions } from './sessions.ts';
import { strategyActions } from './strategies/actions.ts';
import { strategies } from './strategies.ts';
import { support } from './support.ts';
import { telegram } from './telegram.ts';
import { traders } from './traders.ts';

/** All areas, each after those that it builds on. */
export async function addServices(backend: Backend): Promise<void> {
  const users = accounts(backend, emails(backend));
  await seedAccounts(backend, users);
  sessions(backend, users);
  telegram(backend, users);
  keys(backend);
  accountHistory(backend, users);
  currencies(backend);
  insights(backend);
  const sendMessage = messages(backend, users);
  const catalogue = exchanges(backend, users);
  deployment(backend);
  const recipes = strategies(backend, users);
  const bots = await traders(backend, users, sendMessage);
  const tests = runs(backend, sendMessage, catalogue);
  strategyActions(backend, { strategies: recipes, traders: bots, runs: tests });
  onboarding(backend, { users, exchanges: catalogue, strategies: recipes, traders: bots });
  copilot(backend, bots);
  homepage(backend);
  support(backend);
  changelog(backend);
  affiliateClicks(backend);
}
