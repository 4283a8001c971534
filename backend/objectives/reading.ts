/*
 * Checks what a user sends for a task and returns only the fields that may be set; storing them is
 * left to the caller. readTask hands each field that is present to its reader, which returns the
 * value or throws, so one bad field stops the whole change. Undefined leaves a field as it is,
 * while null empties the priority or the due date. Moves between states follow TRANSITIONS, and
 * new dependencies are searched for circles.
 */
import errors from '@feathersjs/errors';
import {
  isSameAssignee,
  type ObjectiveTask,
  type TaskAssignee,
  type TaskState,
} from '../../src/records/objective.ts';
import { isRecord } from '../core/query.ts';
import { choiceOf, isEmpty, refuse } from '../core/reading.ts';
import type { Data } from '../core/rights.ts';

/**
 * A longer title is refused, whereas an assignee's name is cut to this length without a word.
 */
const LONGEST_TITLE = 500;
const LONGEST_TEXT = 20_000;
/**
 * Holds for the assignees and for the dependencies of one task.
 */
const MOST = 100;

/** Where a task may go from each state. */
export const TRANSITIONS: Readonly<Record<TaskState, readonly TaskState[]>> = {
  created: ['assigned', 'failed'],
  assigned: ['in_progress', 'failed'],
  in_progress: ['in_review', 'completed', 'failed'],
  in_review: ['in_progress', 'completed', 'failed'],
  completed: ['in_review'],
  failed: ['created'],
};
/**
 * Taken from the table, so a state added there is accepted as input too.
 */
const STATES = Object.keys(TRANSITIONS) as TaskState[];

/** What a task's change is checked against. */
interface Surroundings {
  /**
   * Undefined while the task is being created, which relaxes several checks below.
   */
  current: ObjectiveTask | undefined;
  /** All tasks of the same objective. */
  siblings: readonly ObjectiveTask[];
  /** Users and agents that may work on it. */
  isKnown(assignee: TaskAssignee): boolean;
}

/** What a user may set of a task. */
export function readTask(data: Data, { current, siblings, isKnown }: Surroundings): Data {
  const { title, description, state, priority, assignees, dependencies, expiresAt } = data;
  const read: Data = {};
  // The one field that a new task must have. A patch may leave it out, but not send it empty.
  if (!current || title !== undefined) read['title'] = readTitle(title);
  if (description !== undefined) read['description'] = readText(description);
  if (state !== undefined) read['state'] = readState(state, current?.state);
  if (priority !== undefined)
    read['priority'] =
      priority === null ? null : choiceOf(priority, 'Priority', 'low', 'medium', 'high', 'urgent');
  if (assignees !== undefined) {
    const kept = current?.assignees ?? [];
    read['assignees'] = listOf(assignees, 'assignees').map((one) => {
      const assignee = readAssignee(one);
      // Whoever is assigned already may stay, even an agent deleted since. Otherwise sending the
      // list back with one more name would fail because of the old one.
      if (!isKnown(assignee) && !kept.some((other) => isSameAssignee(other, assignee)))
        refuse(`${assignee.name || 'This assignee'} does not exist`);
      return assignee;
    });
  }
  if (dependencies !== undefined)
    read['dependencies'] = readDependencies(listOf(dependencies, 'dependencies'), current, siblings);
  if (expiresAt !== undefined) read['expiresAt'] = readTime(expiresAt);
  return read;
}

function readTitle(title: unknown): string {
  // The form of a refused field, whose reason clients show.
  if (typeof title !== 'string' || !title)
    throw new errors.BadRequest('A task needs a title', { errors: [{ message: 'A task needs a title' }] });
  if (title.length > LONGEST_TITLE) refuse(`The title may have ${LONGEST_TITLE} characters at most`);
  return title;
}

function readText(text: unknown): string {
  if (typeof text !== 'string' || text.length > LONGEST_TEXT) refuse('The description is too long');
  return text;
}

/**
 * A new task may begin in any state, and naming the present state again is no move. From "created"
 * to "completed" is refused, with "assigned" and "failed" named as the ways out.
 */
function readState(state: unknown, from: TaskState | undefined): TaskState {
  const to = choiceOf(state, 'State', ...STATES);
  if (from === undefined || from === to || TRANSITIONS[from].includes(to)) return to;
  return refuse(
    `Invalid state transition from '${from}' to '${to}'. Valid transitions: ${TRANSITIONS[from].join(', ')}`,
  );
}

function listOf(value: unknown, label: string): unknown[] {
  return Array.isArray(value) && value.length <= MOST ? value : refuse(`The ${label} can't be read`);
}

/**
 * Builds a fresh record with the type, the id that belongs to it and a name; other keys are
 * dropped.
 */
function readAssignee(value: unknown): TaskAssignee {
  if (!isRecord(value)) refuse("The assignees can't be read");
  const type = choiceOf(value['type'], 'Type', 'user', 'agent');
  const id = type === 'user' ? 'userId' : 'agentId';
  return { type, [id]: String(value[id]), name: String(value['name'] ?? '').slice(0, LONGEST_TITLE) };
}

/** New ones must be tasks beside this one, and none may wait for itself, not even by way of others. */
function readDependencies(
  list: unknown[],
  current: ObjectiveTask | undefined,
  siblings: readonly ObjectiveTask[],
): string[] {
  // Duplicates fall away and the first of each keeps its place: a, b, a becomes a, b.
  const ids = [...new Set(list.map(String))];
  const tasks = new Map(siblings.map((task) => [task._id, task]));
  for (const id of ids) {
    // Dependencies kept from before were checked when they were added, so only new ones can bring
    // in a circle.
    if (current?.dependencies?.includes(id)) continue;
    const task = tasks.get(id) ?? refuse('This task does not exist in the objective');
    // Nothing can wait for a task that is still being created, so the search is left out then.
    if (current && waitsFor(task, current._id, tasks))
      refuse(
        task === current ? 'A task can not wait for itself' : `"${task.title}" waits for this task already`,
      );
  }
  return ids;
}

/**
 * Follows the dependencies from a task onwards until the id turns up or none are left. Say A waits
 * for B, and B is now to wait for A: the search for B starts at A, goes on to B and finds it. The
 * start counts as well, which catches a task that names itself. Remembering what was seen ends the
 * search even in a circle, and ids outside the map lead nowhere.
 */
function waitsFor(task: ObjectiveTask, id: string, tasks: ReadonlyMap<string, ObjectiveTask>): boolean {
  const seen = new Set<string>();
  const open = [task._id];
  for (let next = open.pop(); next !== undefined; next = open.pop()) {
    if (next === id) return true;
    if (seen.has(next)) continue;
    seen.add(next);
    open.push(...(tasks.get(next)?.dependencies ?? []));
  }
  return false;
}

/** An emptied due date is none. */
function readTime(time: unknown): string | undefined {
  if (isEmpty(time)) return undefined;
  // The text is kept as it was sent; parsing only proves that it is a date.
  return typeof time === 'string' && !isNaN(Date.parse(time)) ? time : refuse("The due date can't be read");
}
