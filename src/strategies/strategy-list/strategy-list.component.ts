import { Component, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { Page } from '../../core/backend/backend.service';
import { QueryService } from '../../core/backend/query.service';

interface Strategy {
  _id: string;
  name: string;
}

@Component({
  selector: 'strategy-list',
  imports: [MatButton, MatIcon],
  templateUrl: './strategy-list.component.html',
})
export class StrategyListComponent {
  private readonly queries = inject(QueryService);
  protected readonly query = injectQuery(
    this.queries.find<Page<Strategy>>('strategies', () => ({ configured: true, $limit: 20, $skip: 0 })),
  );
  protected readonly strategies = computed(() => this.query.data()?.data ?? []);

  protected tryAgain(): void {
    void this.queries.refetch('strategies');
  }
}
