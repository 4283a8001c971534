import { computed, inject, linkedSignal, Service, signal } from '@angular/core';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { QueryService } from '../../core/backend/query.service';
import type { StrategyTemplate } from '../../records/strategy';
import { sortTemplates, type TemplateProfile, type TemplateSort } from './sort-templates';

/** Which templates are offered, and the one that is picked: the choice stays when another strategy is opened. */
@Service({ autoProvided: false })
export class TemplateChoice {
  readonly templatesQuery = injectQuery(
    inject(QueryService).records('strategies/templates', () => ({ $sort: { _id: 1 } })),
  );
  readonly templates = computed(() => this.templatesQuery.data() ?? []);
  readonly templateProfile = signal<TemplateProfile | 'all'>('all');
  readonly templateSort = signal<TemplateSort>('recent');
  readonly sortedTemplates = computed(() =>
    sortTemplates(this.templates(), this.templateProfile(), this.templateSort()),
  );
  /** A single one needs no choice. */
  readonly selectedTemplateId = linkedSignal<StrategyTemplate[], string | null>({
    source: this.templates,
    computation: (templates, previous) =>
      previous?.value ?? (templates.length === 1 ? templates[0]._id : null),
  });
}
