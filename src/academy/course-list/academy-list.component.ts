/*
 * Turns the stream of courses and three filter settings into one list of matching courses. Each
 * setting sits in a BehaviorSubject that a method below feeds. Whenever a setting or the courses
 * change, combineLatest passes on the latest of all four and the whole list is filtered again, so
 * the settings apply together.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { BehaviorSubject, combineLatest, map } from 'rxjs';
import { SearchFieldComponent } from '../../kit/search-field/search-field.component';
import { StateComponent } from '../../kit/state/state.component';
import { AcademyService } from '../academy.service';
import { filterCourses } from '../course-rules';
import { CourseCardComponent } from './course-card.component';

/** All courses, and ways to narrow them down. */
@Component({
  selector: 'academy-list',
  imports: [CourseCardComponent, MatSelectModule, MatSlideToggle, SearchFieldComponent, StateComponent],
  templateUrl: './academy-list.component.html',
  host: { class: 'block' },
})
export class AcademyListComponent {
  private readonly academy = inject(AcademyService);

  /**
   * Each setting needs a starting value, since combineLatest emits nothing until all its sources
   * have emitted.
   */
  protected readonly filters = {
    categorySlug$: new BehaviorSubject('all'),
    query$: new BehaviorSubject(''),
    hideCompleted$: new BehaviorSubject(false),
  };
  protected readonly categories = toSignal(this.academy.categories$);
  /**
   * With requireSync, toSignal throws unless a value is there on subscribing, so courses$ has to
   * emit at once as well; null or undefined from it counts as an empty list.
   */
  protected readonly filteredCourses = toSignal(
    combineLatest([
      this.academy.courses$,
      this.filters.categorySlug$,
      this.filters.query$,
      this.filters.hideCompleted$,
    ]).pipe(
      map(([courses, category, query, hideCompleted]) =>
        filterCourses(courses ?? [], { category, query, hideCompleted }),
      ),
    ),
    { requireSync: true },
  );

  protected filterByCategory(slug: string): void {
    this.filters.categorySlug$.next(slug);
  }

  protected filterByQuery(query: string): void {
    this.filters.query$.next(query);
  }

  protected toggleCompleted(hide: boolean): void {
    this.filters.hideCompleted$.next(hide);
  }
}
