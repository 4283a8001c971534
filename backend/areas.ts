import { accounts } from './accounts/accounts.ts';
import { advisor } from './advisor/advisor.ts';
import { affiliates } from './affiliates/affiliates.ts';
import { agents } from './agents/agents.ts';
import { copilot } from './copilot/copilot.ts';
import type { Backend } from './core/backend.ts';
import { exchanges } from './exchanges/exchanges.ts';
import { extensions } from './extensions/extensions.ts';
import { insights } from './insights/insights.ts';
import { manage } from './manage/manage.ts';
import { messages } from './messages/messages.ts';
import { completeOlderRecords } from './older-records.ts';
import { objectives } from './objectives/objectives.ts';
import { onboarding } from './onboarding/onboarding.ts';
import { platform } from './platform/platform.ts';
import { research } from './research/research.ts';
import { runs } from './runs/runs.ts';
import { site } from './site/site.ts';
import { strategies } from './strategies/strategies.ts';
import { traders } from './traders/traders.ts';

/**
 * All areas, in the order in which they start. Each may import what the main files of those above it export;
 * records are had from everywhere: `backend.records('traders')`.
 *
 * A new area is a folder and a line here. Its main file has the folder's name and exports a function of that
 * name, which offers the area's paths; what each path keeps is declared there too, see core/records.ts.
 */
const AREAS: ((backend: Backend) => void | Promise<void>)[] = [
  accounts,
  platform,
  insights,
  messages,
  exchanges,
  strategies,
  traders,
  runs,
  onboarding,
  extensions,
  agents,
  copilot,
  advisor,
  research,
  objectives,
  affiliates,
  manage,
  site,
];

export async function openAreas(backend: Backend): Promise<void> {
  completeOlderRecords(backend.store);
  for (const open of AREAS) await open(backend);
}
