/*
 * Fetches the academy's data over HTTP and remembers the latest result of each kind. A method
 * returns the request itself; when its answer comes, it is also passed to the matching stream, so
 * that parts which made no request can follow along. A new answer replaces the former one, and
 * nothing is served from memory in place of a request.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { BehaviorSubject, map, tap, type Observable } from 'rxjs';
import type { AcademyCategory, Course } from './content/records';

/** The academy's courses, as they were last loaded. */
@Service()
export class AcademyService {
  private readonly http = inject(HttpClient);
  /**
   * null stands for "not loaded yet". New subscribers get the current value at once, so they have
   * to expect null.
   */
  private readonly categories = new BehaviorSubject<AcademyCategory[] | null>(null);
  private readonly courses = new BehaviorSubject<Course[] | null>(null);
  private readonly course = new BehaviorSubject<Course | null>(null);

  /**
   * Others get the streams without next, so that values come from the methods below alone.
   */
  readonly categories$ = this.categories.asObservable();
  readonly courses$ = this.courses.asObservable();
  readonly course$ = this.course.asObservable();

  /**
   * Nothing is sent until someone subscribes, and each subscription sends a request of its own.
   * The stream is filled in passing by tap, which leaves the result as it is.
   */
  getCategories(): Observable<AcademyCategory[]> {
    return this.http
      .get<AcademyCategory[]>('api/apps/academy/categories')
      .pipe(tap((categories) => this.categories.next(categories)));
  }

  getCourses(): Observable<Course[]> {
    return this.http
      .get<Course[]>('api/apps/academy/courses')
      .pipe(tap((courses) => this.courses.next(courses)));
  }

  /**
   * Fails with an error when the answer holds no course, so those who get a value can count on
   * one.
   */
  getCourseById(id: string): Observable<Course> {
    // tap stands before map on purpose: for an unknown id, null is published first and clears the
    // course shown before, and only then is the error thrown. The other way round, course$ would
    // keep the former course.
    return this.http.get<Course | null>('api/apps/academy/courses/course', { params: { id } }).pipe(
      tap((course) => this.course.next(course)),
      map((course) => {
        if (!course) throw new Error(`Could not found course with id of ${id}!`);
        return course;
      }),
    );
  }
}
