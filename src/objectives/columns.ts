/*
 * Fixes which columns the board has and their order from left to right; each is made from a state
 * and its title, with no tasks yet.
 */
import type { ObjectiveTask, TaskState } from '../records/objective';

export interface BoardColumn {
  /** The same as its state. */
  id: string;
  title: string;
  state: TaskState;
  tasks: ObjectiveTask[];
}

export const STATIC_COLUMNS: readonly BoardColumn[] = (
  [
    ['created', 'Created'],
    ['assigned', 'Assigned'],
    ['in_progress', 'In Progress'],
    ['in_review', 'In Review'],
    ['completed', 'Completed'],
    ['failed', 'Failed'],
  ] as const
).map(([state, title]) => ({ id: state, title, state, tasks: [] }));
