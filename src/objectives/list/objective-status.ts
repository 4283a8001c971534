import type { Objective } from '../../records/objective';

interface Status {
  text: string;
  /** A text colour. */
  tone: string;
}

/** How an objective stands, by its tasks. */
export function statusOf({ tasks = [] }: Pick<Objective, 'tasks'>): Status {
  const some = (...states: string[]) => tasks.some(({ state }) => states.includes(state));
  if (!tasks.length) return { text: 'Waiting for agent to start working on this', tone: 'text-secondary' };
  if (some('in_review', 'failed')) return { text: 'Needs attention', tone: 'text-orange' };
  if (tasks.every(({ state }) => state === 'completed')) return { text: 'Completed', tone: 'text-profit' };
  if (some('in_progress', 'assigned')) return { text: 'In Progress', tone: 'text-info' };
  return { text: 'Some tasks already created and waiting for agents', tone: 'text-warning' };
}

export function progressOf({ tasks = [] }: Pick<Objective, 'tasks'>): { text: string; percentage: number } {
  const completed = tasks.filter(({ state }) => state === 'completed').length;
  const percentage = tasks.length ? Math.round((completed / tasks.length) * 100) : 0;
  return { text: `${completed}/${tasks.length} (${percentage}%)`, percentage };
}
