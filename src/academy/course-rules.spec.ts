/*
 * Checks the course rules against the first course of the content, varied only in its progress.
 * The expected counts and percentages therefore rest on that course's texts, category and number
 * of steps, and change with them.
 */
import { courses } from './content/courses';
import type { Course } from './content/records';
import { completionText, filterCourses, openingText, progressOf } from './course-rules';

const [indicators] = courses;
const at = (currentStep: number, completed: number): Course => ({
  ...indicators,
  progress: { currentStep, completed },
});

it.each([
  [{}, 2],
  [{ query: 'TECHNICAL' }, 2],
  [{ query: 'android' }, 2],
  [{ query: 'RSI' }, 0], // stands only in the steps
  [{ category: 'android' }, 2],
  [{ category: 'web' }, 0],
  [{ hideCompleted: true }, 1],
  [{ category: 'android', query: 'firebase' }, 0],
])('finds by %j: %i courses', (filter, count) => {
  // The same course twice, as it stands and completed once; hideCompleted drops the second and
  // leaves 1.
  const list = [indicators, at(0, 1)];
  expect(filterCourses(list, { category: 'all', query: '', hideCompleted: false, ...filter })).toHaveLength(
    count,
  );
});

it.each([
  [at(0, 0), 0, 'Never completed', 'Start'],
  [at(1, 0), 12.5, 'Never completed', 'Continue'],
  [at(0, 1), 0, 'Completed once', 'Start again'],
  [at(4, 2), 50, 'Completed twice', 'Continue'],
  [at(0, 3), 0, 'Completed 3 times', 'Start again'],
])('tells how far the user has come: %#', (course, progress, completion, opening) => {
  // The course has 8 steps, so step 1 gives 1 / 8 * 100 = 12.5 and step 4 gives 50.
  expect([progressOf(course), completionText(course), openingText(course)]).toEqual([
    progress,
    completion,
    opening,
  ]);
});
