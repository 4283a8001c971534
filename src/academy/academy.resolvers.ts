/*
 * Loads what the academy's routes need before they are shown, by way of the service, which also
 * publishes each result to its streams. A failing list or category request fails the navigation,
 * whereas a failing course leads back to the list, except when a script could not be loaded.
 */
import { inject } from '@angular/core';
import { RedirectCommand, Router, type ResolveFn } from '@angular/router';
import { catchError, of } from 'rxjs';
import { isMissingScript } from '../core/backend/failure';
import { AcademyService } from './academy.service';
import type { AcademyCategory, Course } from './content/records';

/**
 * The router calls a resolver within an injection context, so inject works here without a class.
 */
export const AcademyCategoriesResolver: ResolveFn<AcademyCategory[]> = () =>
  inject(AcademyService).getCategories();

/**
 * The page can take the courses from the route or from the service's stream, which this request
 * fills as well.
 */
export const AcademyCoursesResolver: ResolveFn<Course[]> = () => inject(AcademyService).getCourses();

/** A course that doesn't exist leads to the list of those that do. */
export const AcademyCourseResolver: ResolveFn<Course> = ({ paramMap }, { url }) => {
  // Has to be injected up here: the handler in catchError runs later, when inject is no longer
  // allowed.
  const router = inject(Router);
  // The route is ":id", so paramMap has the value, and the assertion on it holds as long as this
  // resolver stays on such a route.
  return inject(AcademyService)
    .getCourseById(paramMap.get('id')!)
    .pipe(
      catchError((error: unknown) => {
        // Thrown on, this error reaches the router and whatever handles failed navigations,
        // instead of passing for a missing course.
        if (isMissingScript(error)) throw error; // a new release has its texts elsewhere
        console.error(error);
        // The query and the fragment go first, since a slash in them would spoil the search for
        // the last one. From "/academy/GONE?from=/a" this leaves "/academy/GONE", and the next
        // step cuts it to "/academy".
        const [path] = url.split(/[?#]/);
        // Returned as a value and not thrown: the router takes a RedirectCommand from a resolver
        // as the order to go elsewhere.
        return of(new RedirectCommand(router.parseUrl(path.slice(0, path.lastIndexOf('/')))));
      }),
    );
};
