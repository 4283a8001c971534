/*
 * Builds the text of each site file and checks that the links in them lead to known pages.
 */
import { PAGES } from '../pages';
import { siteFiles } from './site-files';

it('names only pages that exist, under the address of the site', () => {
  const files = siteFiles('https://site.test', () => ({}));
  const texts = Object.values(files).map((make) => make());
  // The lookahead skips file names such as /sitemap.xml, because a dot follows.
  const links = Array.from(
    texts.join('\n').matchAll(/https:\/\/site\.test(\/[\w/-]+)(?![\w.-])/g),
    ([, path]) => path,
  );
  expect(links).toContain('/features/hyperopt');
  expect(links.filter((path) => !Object.hasOwn(PAGES, path.split('/')[1]))).toEqual([]);
  expect(files['robots.txt']()).toContain('Disallow: /dashboard\n');
});
