/*
 * Lists knowledge entries that can be narrowed by text, category, status and sentiment. Entries
 * flow from the `entries` input through `shown`, which filters them, to `rows`, which adds what
 * the template displays; a change to any filter runs that chain again. The component loads nothing
 * itself: its parent passes the entries with the loading and failed flags, and `again` is the way
 * to ask it for another try.
 */
import { NgTemplateOutlet, TitleCasePipe } from '@angular/common';
import { Component, computed, input, model, output } from '@angular/core';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSelectModule } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { StateComponent } from '../../kit/state/state.component';
import type { KnowledgeEntry } from '../../records/copilot';
import { categoryLabel, filterKnowledges, percentOf } from '../thoughts';

const STATUS_LOOKS: Readonly<Record<string, string>> = {
  approved: 'bg-profit-soft text-profit',
  proposed: 'bg-warning-soft text-warning',
  rejected: 'bg-loss-soft text-loss',
};
/**
 * Starts with `all`, the value that the `category` model begins with, so that the choice is never
 * blank at first.
 */
const KNOWLEDGE_CATEGORIES = [
  'all',
  'indicator_pattern',
  'pair_behaviour',
  'market_regime',
  'risk_management',
  'parameter_tuning',
  'timeframe_insight',
  'general',
];

/** What agents have learned and share with each other, to search in; it can only be read. */
@Component({
  selector: 'knowledge-list',
  imports: [
    MatFormFieldModule,
    MatIcon,
    MatInput,
    MatProgressSpinner,
    MatSelectModule,
    MatTooltip,
    NgTemplateOutlet,
    StateComponent,
    TitleCasePipe,
    TzDatePipe,
  ],
  templateUrl: './knowledge-list.component.html',
  host: { class: 'block' },
})
export class KnowledgeListComponent {
  /**
   * Required, so a parent has to bind it even while it is still loading; an empty list will do.
   */
  readonly entries = input.required<readonly KnowledgeEntry[]>();
  readonly loading = input(false);
  readonly failed = input(false);
  /** Each entry is numbered by its id, or by its place in the list. */
  readonly showsIds = input(false);
  readonly again = output();

  /**
   * These are models so that a parent may bind them and keep their values after this component is
   * destroyed. Left unbound, they work as local state and start afresh with each instance.
   */
  readonly text = model('');
  readonly category = model('all');
  readonly status = model('all');
  readonly sentiment = model('all');
  /**
   * Holds a single id, so one entry at most is open; null means none.
   */
  readonly openId = model<KnowledgeEntry['id'] | null>(null);

  protected readonly knowledgeCategories = KNOWLEDGE_CATEGORIES;
  protected readonly knowledgeStatuses = ['all', 'proposed', 'approved', 'rejected'];
  protected readonly knowledgeSentiments = ['all', 'positive', 'negative', 'neutral'];
  /**
   * Held as a field because a template can reach only members of its class.
   */
  protected readonly categoryLabel = categoryLabel;

  private readonly shown = computed(() =>
    filterKnowledges(this.entries(), {
      text: this.text(),
      category: this.category(),
      status: this.status(),
      sentiment: this.sentiment(),
    }),
  );
  /**
   * An empty title falls back to the insight as a missing one does, hence `||`. `isJudged` is
   * false both for a neutral sentiment and for none, and missing contradictions count as 0.
   */
  protected readonly rows = computed(() =>
    this.shown().map((entry) => ({
      ...entry,
      name: entry.title || entry.insight,
      percent: percentOf(entry.confidence),
      band: bandOf(entry),
      statusLook: STATUS_LOOKS[entry.status] ?? '',
      isJudged: !!entry.sentiment && entry.sentiment !== 'neutral',
      contradictionCount: entry.contradictions?.length ?? 0,
    })),
  );
  /**
   * Tells a list that was empty from the start from one that the filters have emptied.
   */
  protected readonly emptyText = computed(() =>
    this.entries().length
      ? 'No entries match your filters.'
      : 'No knowledge entries yet. Run some agent sessions to start building collective insights.',
  );
}

/** Entries are approved by themselves at half the full confidence. */
function bandOf({ confidence }: KnowledgeEntry): string {
  // The higher bound has to be tested first, and both bounds belong to the better band: 0.5 gets
  // the profit colours, 0.3 and 0.49 the warning ones, 0.29 the info ones.
  if (confidence >= 0.5) return 'bg-profit-soft text-profit';
  return confidence >= 0.3 ? 'bg-warning-soft text-warning' : 'bg-info-soft text-info';
}
