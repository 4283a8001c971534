/*
 * Tests the service together with the in-app endpoints, so that a request takes its whole way
 * through HttpClient to the content and back. The last test looks at the content alone and holds
 * the markup of the steps to the form that cleaning leaves intact.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { InAppEndpoints } from '../kit/endpoints/endpoints';
import { leave, provideApp } from '../testing/app';
import { AcademyMockApi } from './academy.endpoints';
import { AcademyService } from './academy.service';
import { demoCourseSteps } from './content/steps';

// provideApp has to come first, as the endpoints are taken from the injector that it sets up. The
// instance itself isn't kept, since creating it registers the handlers.
beforeEach(() => {
  provideApp();
  new AcademyMockApi(TestBed.inject(InAppEndpoints));
});
afterEach(leave);

it('serves categories by title, courses without their steps, and a course with all of them', async () => {
  const academy = TestBed.inject(AcademyService);
  const categories = await firstValueFrom(academy.getCategories());
  // This is the order by title; in the content, Trading comes first and Basics last.
  expect(categories.map(({ title }) => title)).toEqual(['Basics', 'Blockchain', 'Freedom', 'Trading']);

  const [listed] = await firstValueFrom(academy.getCourses());
  expect(listed.steps).toBeUndefined();
  const course = await firstValueFrom(academy.getCourseById(listed.id));
  // For a course of 8 steps the right side is 0 to 7, so this checks the number of steps, their
  // numbering and their order at once. It fails when a step is added without raising totalSteps.
  expect(course.steps?.map(({ order }) => order)).toEqual([...Array(course.totalSteps).keys()]);

  // Changes the answer in place and asks again. The second answer must still have the stored
  // title, so an answer may not share its steps with the content.
  course.steps![0].title = 'Changed by its reader';
  const again = await firstValueFrom(academy.getCourseById(listed.id));
  expect(again.steps?.[0].title).toBe('Introduction');
});

it('names the course that does not exist', async () => {
  const academy = TestBed.inject(AcademyService);
  // The request itself succeeds; it is the service that turns an empty answer into this error.
  await expect(firstValueFrom(academy.getCourseById('GONE'))).rejects.toThrow(
    'Could not found course with id of GONE!',
  );
  // The stream has null and not undefined after a failed search, so those who listen need to test
  // for one value only.
  expect(await firstValueFrom(academy.course$)).toBeNull();
});

it('holds steps whose markup survives cleaning: no links, pictures, scripts or styles', () => {
  for (const { content, title } of demoCourseSteps) {
    // Parses without running scripts or loading pictures into the page, so the markup can be
    // examined as it is.
    const page = new DOMParser().parseFromString(content, 'text/html').body;
    expect(page.querySelectorAll('a, img, script, style'), title).toHaveLength(0);
    const attributes = [...page.querySelectorAll('*')].flatMap((element) => element.getAttributeNames());
    // "class" is added to what was found, so that markup without any attribute passes too. Another
    // attribute, such as style or href, makes the set larger and fails.
    expect(new Set([...attributes, 'class']), title).toEqual(new Set(['class']));
    // Each step opens with a heading of the second level, followed by a paragraph whose class is
    // exactly "lead".
    expect([page.children[0].tagName, page.children[1].className], title).toEqual(['H2', 'lead']);
  }
});
