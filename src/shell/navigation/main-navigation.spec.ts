/*
 * Holds every menu link against the route tables, so an entry can't outlive its page.
 */
import type { Routes } from '@angular/router';
import { AppRoutes } from '../app.routes';
import application from '../application.routes';
import { MainNavigationItems } from './main-navigation';

/**
 * Reduces routes to their first segments, descending only where a path is empty: 'a/b' gives 'a'.
 */
const areasOf = (routes: Routes): string[] =>
  routes.flatMap(({ path, children }) => (path ? [path.split('/')[0]] : areasOf(children ?? [])));
const areas = [...areasOf(AppRoutes), ...areasOf(application)];

it.each(MainNavigationItems)('leads from $title to a page', ({ link }) => {
  expect(areas).toContain(link!.slice(1));
});
