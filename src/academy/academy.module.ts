/*
 * Defines the academy's pages: a list at its root and one course below it. Both sit in a parent
 * route that loads the categories first, and each loads its own data by a resolver before it is
 * shown. The details page is fetched as a separate script when a course is first opened.
 */
import { Component, NgModule } from '@angular/core';
import { RouterModule, RouterOutlet, type Routes } from '@angular/router';
import {
  AcademyCategoriesResolver,
  AcademyCourseResolver,
  AcademyCoursesResolver,
} from './academy.resolvers';
import { AcademyListComponent } from './course-list/academy-list.component';

/**
 * Holds nothing but the outlet for the two pages. With the class "contents" its own element takes
 * no part in the layout, so the page inside behaves like a direct child of what surrounds it.
 */
@Component({
  selector: 'academy',
  imports: [RouterOutlet],
  template: '<router-outlet />',
  host: { class: 'contents' },
})
export class AcademyRootComponent {}

/**
 * The categories are resolved at the parent because both children may show them, and a parent's
 * resolvers finish before those of its children begin. pathMatch 'full' keeps the list to the bare
 * address; anything that follows is taken as the id of a course.
 */
const routes: Routes = [
  {
    path: '',
    component: AcademyRootComponent,
    resolve: { categories: AcademyCategoriesResolver },
    children: [
      {
        path: '',
        pathMatch: 'full',
        component: AcademyListComponent,
        resolve: { courses: AcademyCoursesResolver },
      },
      {
        path: ':id',
        // The resolver reads this route's id parameter, so the name in the path and the one in the
        // resolver have to agree.
        loadComponent: () =>
          import('./course-details/academy-details.component').then((m) => m.AcademyDetailsComponent),
        resolve: { course: AcademyCourseResolver },
      },
    ],
  },
];

/**
 * forChild adds the routes to the router that the app already has, without setting up another.
 */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AcademyModule {}
