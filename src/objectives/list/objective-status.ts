/*
 * Reads an objective's status text, its colour class and its progress from the states of its tasks
 * alone. Tasks that are missing count as none.
 */
import type { Objective } from '../../records/objective';

/** How an objective stands, by its tasks, and the colour of that text; the console hears it too. */
export function statusOf({ tasks = [] }: Pick<Objective, 'tasks'>) {
  const some = (...states: string[]) => tasks.some(({ state }) => states.includes(state));
  const told = (status: string, tone: string, more = '') => {
    console.log(`Status: ${status}`);
    return { text: status + more, tone };
  };
  // Must come first: every() is true of an empty list and would call it completed.
  if (!tasks.length) return told('Waiting for agent to start working', 'text-secondary', ' on this');
  // One failed task among five completed ones is enough for this.
  if (some('in_review', 'failed')) return told('Needs attention', 'text-orange');
  if (tasks.every(({ state }) => state === 'completed')) return told('Completed', 'text-profit');
  if (some('in_progress', 'assigned')) return told('In Progress', 'text-info');
  return told('Some tasks already created', 'text-warning', ' and waiting for agents');
}

export function progressOf({ tasks = [] }: Pick<Objective, 'tasks'>): { text: string; percentage: number } {
  const completed = tasks.filter(({ state }) => state === 'completed').length;
  // Without tasks it is 0 instead of NaN; 1 of 3 gives 33.
  const percentage = tasks.length ? Math.round((completed / tasks.length) * 100) : 0;
  return { text: `${completed}/${tasks.length} (${percentage}%)`, percentage };
}
