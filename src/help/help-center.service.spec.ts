/*
 * Runs the help centre's service against the in-app endpoints and the content that the application
 * shows, so requests, answers and texts are tested together. Before each test the application is
 * provided and the endpoints are registered, and `leave` runs after it. The last test needs no
 * service: it reads the content modules directly and holds them to the rules that the pages rely
 * on.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { InAppEndpoints } from '../kit/endpoints/endpoints';
import { leave, provideApp, signIn } from '../testing/app';
import { faqCategories, faqs } from './content/faqs';
import { guideCategories, guides } from './content/guides';
import { HelpCenterMockApi } from './help-center.endpoints';
import { HelpCenterService } from './help-center.service';

beforeEach(() => {
  provideApp();
  // Building the instance is enough: its constructor registers the handlers, so no reference is
  // kept.
  new HelpCenterMockApi(TestBed.inject(InAppEndpoints));
});
afterEach(leave);

const help = () => TestBed.inject(HelpCenterService);

it('lists all questions by category, and one category alone', async () => {
  const all = await firstValueFrom(help().getAllFaqs());
  expect(all.map(({ slug, faqs: own }) => [slug, own.length])).toEqual([
    ['welcome', 5],
    ['most-asked', 2],
    ['strategies', 6],
    ['exchanges', 4],
  ]);
  const [strategies] = await firstValueFrom(help().getFaqsByCategory('strategies'));
  expect(strategies.faqs).toHaveLength(6);
  // Emptying the received array must not reach the content behind it: the next request still has
  // to bring six questions.
  strategies.faqs.length = 0;
  expect((await firstValueFrom(help().getFaqsByCategory('strategies')))[0].faqs).toHaveLength(6);
});

it('refuses an unknown category and keeps the last answer', async () => {
  await firstValueFrom(help().getFaqsByCategory('welcome'));
  // Slugs are compared exactly, so the capital letter alone makes this category unknown.
  await expect(firstValueFrom(help().getFaqsByCategory('Strategies'))).rejects.toMatchObject({ status: 404 });
  // A failed request puts nothing into the stream, so a late subscriber still gets the answer for
  // `welcome`.
  expect((await firstValueFrom(help().faqs$))[0].slug).toBe('welcome');
});

it('shows four guides of each category, and tells how many there are', async () => {
  const overview = await firstValueFrom(help().getAllGuides());
  expect(overview.map(({ guides: own, totalGuides }) => [own.length, totalGuides])).toEqual([
    [4, 4],
    [4, 6],
    [4, 4],
  ]);
  const guide = await firstValueFrom(help().getGuide('strategies', 'what-is-zentaro'));
  expect([guide.title, guide.guides[0].title]).toEqual(['Strategies', 'What is Zentaro?']);
});

it('hands a support request to the back end', async () => {
  await signIn();
  const request = { name: 'Tess', email: 'tess@example.com', subject: 'Hello', message: 'Two\nlines' };
  await help().submitSupportRequest(request);
  await expect(help().submitSupportRequest({ ...request, email: '' })).rejects.toMatchObject({ code: 400 });
});

it('holds texts that the pages can show: known categories, single slugs, and only the markup they style', () => {
  const places = new Set([...faqCategories, ...guideCategories].map(({ id }) => id));
  for (const { categoryId } of [...faqs, ...guides]) expect(places).toContain(categoryId);
  // A set drops repeats, so equal sizes prove that each slug is used once. The endpoint takes the
  // first guide with a matching slug; a repeat would hide the later one.
  expect(new Set(guides.map(({ slug }) => slug)).size).toBe(guides.length);
  for (const { answer } of faqs) {
    // Once the permitted tags are taken out, an angle bracket that is left belongs to a tag that
    // the pages do not style.
    expect(answer.replace(/<br><br>|<\/?strong>/g, '')).not.toMatch(/[<>]/);
    expect(answer.length).toBeLessThanOrEqual(600);
  }
  for (const { slug, content } of guides) {
    // The slug is passed as the message of the assertion, so a failure names the guide.
    expect(content.replace(/<\/?(h2|h3|p|ul|ol|li|strong|em|blockquote)>/g, ''), slug).not.toMatch(/[<>]/);
    expect(content.length, slug).toBeGreaterThan(1000);
    expect(content.length, slug).toBeLessThan(2100);
  }
});
