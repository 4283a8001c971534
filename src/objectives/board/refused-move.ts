import { messageOf } from '../../core/backend/failure';
import { capitalised } from '../../core/words';
import { STATIC_COLUMNS } from '../columns';

/** The column's title; what has none is written with a capital. */
export function formatStateName(state: string): string {
  return STATIC_COLUMNS.find((column) => column.state === state)?.title ?? capitalised(state);
}

/** Why a task could not be moved, in the words of the board. */
export function reasonOfRefusal(error: unknown): string {
  const form = /Invalid state transition from '(.*?)' to '(.*?)'\. Valid transitions: (.*)/;
  const [, from, to, valid] = form.exec(messageOf(error)) ?? [];
  if (valid === undefined) return 'Failed to move task';
  const options = valid.split(', ').map(formatStateName).join(', ');
  return `Cannot move task from "${formatStateName(from)}" to "${formatStateName(to)}". Valid options: ${options}`;
}
