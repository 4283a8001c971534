/*
 * Checks which layout wins when the user's config, the address and the routes name different ones,
 * and what is left when a name is unknown.
 */
import type { ActivatedRouteSnapshot } from '@angular/router';
import { chooseLayout } from './layout-name';

/** A path of two routes, each with a layout of its own or none. */
function path(asked: string, ...fixed: string[]): ActivatedRouteSnapshot[] {
  // The cast lets two fields stand for a whole snapshot: chooseLayout reads no others.
  return fixed.map((layout) => ({
    queryParams: { layout: asked },
    routeConfig: { data: { layout } },
  })) as never;
}

// An empty string stands for no layout, as it matches no known name.
it.each([
  { configured: 'thin', routes: path('', '', ''), layout: 'thin', rule: 'what the user has saved' },
  { configured: 'thin', routes: path('classic', '', ''), layout: 'classic', rule: 'the address before that' },
  { configured: 'thin', routes: path('classic', 'empty', ''), layout: 'empty', rule: 'a route before both' },
  { configured: 'thin', routes: path('', 'empty', 'modern'), layout: 'modern', rule: 'the deepest route' },
  {
    configured: 'thin',
    routes: path('constructor', '', ''),
    layout: 'thin',
    rule: 'no name that nothing has',
  },
  { configured: 'gone', routes: path('', '', ''), layout: 'compact', rule: 'the usual one in place of it' },
])('takes $rule', ({ configured, routes, layout }) => {
  expect(chooseLayout(configured, routes)).toBe(layout);
});
