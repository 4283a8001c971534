/*
 * Checks which wishes redirectTarget follows and which fall back to the start page.
 */
import { redirectTarget } from './redirect';

// The URL parser drops the tab in "/\t/evil.test", which leaves another host; "/.//evil.test"
// stays here with its slashes folded.
it.each([
  ['/traders?a=1#top', '/traders?a=1#top'],
  [`${location.origin}/tax`, '/tax'],
  [null, '/signed-in-redirect'],
  ['https://evil.test/x', '/signed-in-redirect'],
  ['//evil.test', '/signed-in-redirect'],
  ['/\\evil.test', '/signed-in-redirect'],
  ['/\t/evil.test', '/signed-in-redirect'],
  ['/.//evil.test', '/evil.test'],
  [`${location.origin}//evil.test`, '/evil.test'],
  ['javascript:alert(1)', '/signed-in-redirect'],
  ['http://[', '/signed-in-redirect'],
])('leads from %j to %s', (wish, target) => {
  expect(redirectTarget(wish)).toBe(target);
});
