/*
 * Plays the server for the academy inside the app. Creating the class registers three GET
 * handlers, each of which imports the content that it needs and returns a pair of status and body.
 * The pages reach them through ordinary HTTP requests to the same paths.
 */
import type { InAppEndpoints } from '../kit/endpoints/endpoints';

/** Answers the academy's requests; its texts are loaded when the first one comes. */
export class AcademyMockApi {
  /**
   * Creating an instance is all that is needed: the handlers are handed to endpoints, and nothing
   * is kept here.
   */
  constructor(endpoints: InAppEndpoints) {
    // toSorted returns a new array, so the shared one in the module keeps its order: Trading,
    // Blockchain, Freedom, Basics is served as Basics, Blockchain, Freedom, Trading.
    endpoints.on('GET', 'api/apps/academy/categories', async () => {
      const { categories } = await import('./content/courses');
      return [200, categories.toSorted((a, b) => a.title.localeCompare(b.title))];
    });
    // Courses are served without steps, so the long texts needn't be loaded for a list.
    endpoints.on('GET', 'api/apps/academy/courses', async () => {
      const { courses } = await import('./content/courses');
      return [200, courses];
    });
    // The steps are imported only here, along with the courses and not after them.
    endpoints.on('GET', 'api/apps/academy/courses/course', async ({ params }) => {
      const [{ courses }, { demoCourseSteps }] = await Promise.all([
        import('./content/courses'),
        import('./content/steps'),
      ]);
      // An id that is missing or unknown finds nothing. The answer is then still a 200, but
      // without a course, and the caller has to tell the difference.
      const course = courses.find(({ id }) => id === params.get('id'));
      // The spread makes a new object, so the steps don't end up on the course that the list
      // serves. Whichever course is asked for, it gets the same steps.
      return [200, course && { ...course, steps: demoCourseSteps }];
    });
  }
}
