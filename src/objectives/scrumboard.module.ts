/*
 * Ties the list of objectives, the board of one and the task on it to their routes, and sets the
 * date formats for them. Each route has a resolver that fetches its record before the component is
 * shown.
 */
import { NgModule } from '@angular/core';
import { MAT_DATE_FORMATS, type MatDateFormats } from '@angular/material/core';
import { RouterModule, type Routes } from '@angular/router';
import { TYPED_DATES } from '../core/timezone/typed-dates';
import { ObjectiveBoardComponent } from './board/objective-board.component';
import { ObjectivesListComponent } from './list/objectives-list.component';
import { ObjectiveBoardResolver, ObjectiveListResolver, TaskResolver } from './scrumboard.resolvers';

/** Shorter than elsewhere: "Dec 23, 2026". */
const FORMATS: MatDateFormats = {
  parse: { dateInput: ['yyyy-MM-dd', 'yyyyMMdd'] },
  display: {
    dateInput: 'DD',
    monthYearLabel: 'LLL yyyy',
    dateA11yLabel: 'DDD',
    monthYearA11yLabel: 'LLLL yyyy',
  },
};

/**
 * An empty path is a prefix of every URL, so the list has to match in full.
 */
const routes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    component: ObjectivesListComponent,
    resolve: { boards: ObjectiveListResolver },
  },
  {
    path: ':boardId',
    component: ObjectiveBoardComponent,
    resolve: { board: ObjectiveBoardResolver },
    children: [
      {
        path: 'card/:cardId',
        // Loaded when a task is first opened. TaskResolver reads boardId from the parent route, so
        // this one has to stay a direct child of the board.
        loadComponent: () => import('./task/task-details.component').then((m) => m.TaskRouteComponent),
        resolve: { card: TaskResolver },
      },
    ],
  },
];

/**
 * The later provider of a token wins, so FORMATS has to stay behind TYPED_DATES.
 */
@NgModule({
  imports: [RouterModule.forChild(routes)],
  providers: [TYPED_DATES, { provide: MAT_DATE_FORMATS, useValue: FORMATS }],
})
export class ScrumboardModule {}
