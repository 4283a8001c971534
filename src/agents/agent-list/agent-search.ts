import type { Agent } from '../../records/agent';

/** The agents with the text in their name, description or role, in any case. */
export function searchAgents(agents: readonly Agent[], text: string): readonly Agent[] {
  const wanted = text.toLowerCase();
  if (!wanted) return agents;
  return agents.filter(({ name, description, role }) =>
    [name, description, role].some((field) => field?.toLowerCase().includes(wanted)),
  );
}

/** The agent's id at the end of an address, or nothing when the address names none. */
export function agentIdIn(address: string): string {
  const [last] = address.slice(address.lastIndexOf('/') + 1).split('#') as [string];
  return last.includes('?') || ['agents', 'create', 'edit'].includes(last) ? '' : last;
}

/** How far the bar has come a second later. It knows nothing of the work, so it slows down and never ends. */
export function nextProgress(progress: number): number {
  return Math.min(95, progress + (progress < 50 ? 2 : progress < 80 ? 1 : 0.5));
}

const STEPS: readonly [below: number, text: string][] = [
  [20, 'Initializing agent framework...'],
  [40, 'Loading available actions...'],
  [60, 'Creating Financial Manager...'],
  [75, 'Creating Strategy Researcher...'],
  [85, 'Creating Analysts...'],
  [Infinity, 'Setting up collaborations...'],
];

export function stepAt(progress: number): string {
  return STEPS.find(([below]) => progress < below)![1];
}
