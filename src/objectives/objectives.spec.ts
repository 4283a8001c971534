/*
 * Checks the texts and dates that the objective pages show, by calling the helpers directly with
 * handmade values, so neither Angular nor a backend is set up. The tables give one case per row,
 * with the expected words last.
 */
import { reasonOfRefusal } from './board/refused-move';
import { progressOf, statusOf } from './list/objective-status';
import { dueDay } from './task/due-day';
import { extractErrorMessage } from './task/failure-text';

/**
 * Gives objects with nothing but task states. The cast to never lets them pass for any parameter
 * type, so the compiler won't tell when a helper starts to read another field.
 */
const tasks = (...states: string[]) => ({ tasks: states.map((state) => ({ state })) }) as never;

// A failed task counts in the total but not as done, so two of three give 67%. One of eight is
// 12.5%, which has to round up to 13, and no tasks at all must give 0%.
it.each([
  [tasks(), 'Waiting for agent to start working on this', '0/0 (0%)'],
  [tasks('completed', 'completed', 'failed'), 'Needs attention', '2/3 (67%)'],
  [tasks('completed'), 'Completed', '1/1 (100%)'],
  [tasks('assigned', 'created'), 'In Progress', '0/2 (0%)'],
  [
    tasks('completed', ...Array(7).fill('created')),
    'Some tasks already created and waiting for agents',
    '1/8 (13%)',
  ],
])('tells how an objective stands', (objective, status, progress) => {
  expect([statusOf(objective).text, progressOf(objective).text]).toEqual([status, progress]);
});

it.each([
  [
    "Invalid state transition from 'created' to 'completed'. Valid transitions: assigned, on_hold",
    'Cannot move task from "Created" to "Completed". Valid options: Assigned, On_hold',
  ],
  ['Invalid state transition', 'Failed to move task'],
])('puts a refusal into the words of the board', (message, words) => {
  expect(reasonOfRefusal({ message })).toBe(words);
});

// The first row fixes an order: the inner message wins over the outer one.
it.each([
  [{ message: 'Outer', error: { message: 'Inner' } }, 'Inner'],
  [{ error: { errors: [{ message: 'No title' }, 'too long'] } }, 'Validation errors: No title, too long'],
  [{ status: 502, statusText: 'Bad Gateway' }, '502: Bad Gateway'],
  [{}, 'Failed to save task'],
])('finds what a failure says of itself', (failure, words) => {
  expect(extractErrorMessage(failure, 'Failed to save task')).toBe(words);
});

it('takes a picked due date for the same day everywhere, and any other time for a day of the user', () => {
  const zones = ['America/Los_Angeles', 'Europe/London', 'Pacific/Auckland'];
  const days = (time: string) => zones.map((zone) => dueDay(time, zone));
  expect(days('2026-12-31T00:00:00.000Z')).toEqual(['2026-12-31', '2026-12-31', '2026-12-31']);
  // Noon in UTC is already 01:00 of the next day in Auckland, which is 13 hours ahead in December.
  expect(days('2026-12-31T12:00:00.000Z')).toEqual(['2026-12-31', '2026-12-31', '2027-01-01']);
});
