import type { Routes } from '@angular/router';
import { hasPage, PAGES_TO_COME } from '../../core/pages-to-come';
import { appRoutes } from '../app.routes';
import application from '../application.routes';
import { MainNavigationItems } from './main-navigation';

const areasOf = (routes: Routes): string[] =>
  routes.flatMap(({ path, children }) => (path ? [path.split('/')[0]] : areasOf(children ?? [])));
const areas = [...areasOf(appRoutes), ...areasOf(application)];

it.each(MainNavigationItems)('leads from $title to a page, or hides the entry', ({ link }) => {
  expect(areas.includes(link!.slice(1))).toBe(hasPage(link!));
});

it('hides nothing whose page stands', () => {
  expect(PAGES_TO_COME.filter((area) => areas.includes(area))).toEqual([]);
});
