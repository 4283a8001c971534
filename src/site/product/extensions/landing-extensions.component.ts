/*
 * Loads up to fifty public extensions, newest first, and offers them to the template grouped by
 * type. The groups follow the query's data by themselves, since they are computed from its signal.
 */
import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { Page } from '../../../core/backend/backend.service';
import { QueryService } from '../../../core/backend/query.service';
import { recordsOf } from '../../../core/store/queries';
import { LandingNavbarComponent } from '../../page/landing-navbar.component';
import {
  getTypeDisplayName,
  groupByType,
  truncateDescription,
  type PublicExtension,
} from './extension-groups';

/** The newest extensions that anybody has published for the agents. */
@Component({
  selector: 'landing-extensions',
  imports: [LandingNavbarComponent, MatIcon],
  templateUrl: './landing-extensions.component.html',
  host: { class: 'flex min-h-dvh w-full min-w-0 flex-col' },
})
export class LandingExtensionsComponent {
  /**
   * The limit applies before the grouping, so a type whose extensions are all older than these
   * fifty has no group. The answer may be a page or a bare array; `recordsOf` takes either.
   */
  private readonly extensions = injectQuery(
    inject(QueryService).find<Page<PublicExtension> | PublicExtension[]>('extensions', () => ({
      public: true,
      $limit: 50,
      $sort: { createdAt: -1 },
    })),
  );

  protected readonly groupedExtensions = computed(() => groupByType(recordsOf(this.extensions.data())));
  /**
   * Templates reach only members of their class, so the imported functions are passed on as
   * fields.
   */
  protected readonly getTypeDisplayName = getTypeDisplayName;
  protected readonly truncateDescription = truncateDescription;
}
