/*
 * Holds the list of public pages against the route table, in both directions, and the links in the
 * site files against that list.
 */
import { publicPages } from '../../../shell/app.routes';
import { firstSegments } from '../page/site-pages';
import { PUBLIC_PAGES, siteFiles } from './site-files';

it('knows every public page', () => {
  // Order doesn't matter here. The copy keeps sort from rearranging the shared list.
  expect([...PUBLIC_PAGES].sort()).toEqual(firstSegments(publicPages).sort());
});

it('names only pages that exist, under the address of the site', () => {
  const files = siteFiles('https://site.test');
  const texts = Object.values(files).map((make) => make());
  const links = texts.join('\n').matchAll(/https:\/\/site\.test\/([\w-]+)(?![\w.-])/g);
  expect(PUBLIC_PAGES).toEqual(expect.arrayContaining(Array.from(links, ([, page]) => page)));
  expect(files['robots.txt']()).toContain('Disallow: /dashboard\n');
});
