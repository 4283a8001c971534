import type { Course } from './content/records';

export interface CourseFilter {
  /** "all", or the slug of a category. */
  category: string;
  query: string;
  hideCompleted: boolean;
}

export function filterCourses(courses: readonly Course[], filter: CourseFilter): Course[] {
  const wanted = filter.query.toLowerCase();
  return courses.filter(
    ({ category, title, description, progress }) =>
      (filter.category === 'all' || category === filter.category) &&
      [title, description, category].some((text) => text.toLowerCase().includes(wanted)) &&
      !(filter.hideCompleted && progress.completed > 0),
  );
}

/** How much of the course lies behind the user, in per cent. */
export function progressOf({ progress, totalSteps }: Course): number {
  return (progress.currentStep / totalSteps) * 100;
}

export function completionText({ progress: { completed } }: Course): string {
  if (!completed) return 'Never completed';
  return `Completed ${['once', 'twice'][completed - 1] ?? `${completed} times`}`;
}

/** What the button says that opens the course. */
export function openingText({ progress: { currentStep, completed } }: Course): string {
  if (currentStep) return 'Continue';
  return completed ? 'Start again' : 'Start';
}
