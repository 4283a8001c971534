/*
 * Groups Angular, Material and own building blocks into modules that pass them on through their
 * exports. The bundles build on each other: the base one goes into the shared one, and that into
 * the extended one. The scheme toggle has a separate, smaller pair without forms or date fields.
 */
import { CommonModule } from '@angular/common';
import { NgModule } from '@angular/core';
import { FormsModule, ReactiveFormsModule } from '@angular/forms';
import { MatButtonModule } from '@angular/material/button';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIconModule } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatMenuModule } from '@angular/material/menu';
import { MatSelectModule } from '@angular/material/select';
import { MatSnackBarModule } from '@angular/material/snack-bar';
import { MatTooltipModule } from '@angular/material/tooltip';
import { RouterModule } from '@angular/router';
import { ChartComponent } from '../../kit/chart/chart.component';
import { DATE_FORMATS } from '../../kit/date/date-formats';
import { MasonryComponent } from '../../kit/masonry/masonry.component';
import { PullToRefreshComponent } from '../../kit/pull-to-refresh/pull-to-refresh.component';
import { IconsModule } from '../appearance/icons.module';
import { SchemeToggleComponent } from '../appearance/scheme-toggle.component';
import { FromUnixTzPipe, TzDatePipe } from '../timezone/date.pipes';
import { TYPED_DATES } from '../timezone/typed-dates';

/**
 * Bundles for modules that declare components of their own. Our own screens import just what their
 * template uses, so that their chunks carry nothing else.
 */
@NgModule({ exports: [CommonModule, FormsModule, ReactiveFormsModule, RouterModule, MatSnackBarModule] })
export class BaseSharedModule {}

/**
 * One list serves as imports and exports, because a module can export a standalone component or
 * pipe only if it imports it too.
 */
const SHARED = [
  BaseSharedModule,
  FromUnixTzPipe,
  IconsModule,
  MatButtonModule,
  MatDatepickerModule,
  MatFormFieldModule,
  MatIconModule,
  MatInputModule,
  MatSelectModule,
  MatTooltipModule,
  PullToRefreshComponent,
  TzDatePipe,
];

@NgModule({ imports: SHARED, exports: SHARED, providers: [DATE_FORMATS, TYPED_DATES] })
export class SharedModule {}

/**
 * The chart and masonry components have to be imported to be exported; SharedModule and
 * MatMenuModule are modules, which can be passed on without that.
 */
@NgModule({
  imports: [ChartComponent, MasonryComponent],
  exports: [SharedModule, MatMenuModule, ChartComponent, MasonryComponent],
  providers: [DATE_FORMATS, TYPED_DATES],
})
export class ExtendedSharedModule {}

/**
 * Wraps the standalone toggle, so that other modules can pass it on by exporting this one.
 */
@NgModule({ imports: [SchemeToggleComponent], exports: [SchemeToggleComponent] })
export class SchemeToggleModule {}

/**
 * Passes on the toggle with common directives and routing alone.
 */
@NgModule({ exports: [CommonModule, RouterModule, SchemeToggleModule] })
export class SchemeToggleSharedModule {}
