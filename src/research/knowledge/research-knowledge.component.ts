/*
 * Shows the stored knowledge next to a fixed explanation of it. The query service supplies the
 * options, `injectQuery` runs them, and the template passes entries and flags on to the list.
 * `isFetching` is true for a repeated read as well as the first, so the list is told of loading
 * each time, and of a failure only when no attempt is under way. The list's `again` event starts
 * another read.
 */
import { Component, computed, inject, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { KnowledgeListComponent } from '../../copilot';
import { QueryService } from '../../core/backend/query.service';
import { TipDirective } from '../../kit/tip/tip.directive';

/**
 * Fixed prose: the percentages are not read from any setting, so they must be edited by hand if
 * the rules they describe change. Each title is also a track key and has to be unique.
 */
const EXPLANATIONS = [
  {
    title: 'What it is',
    text: 'Agents write insights here after every run — patterns, regime findings, parameter effects',
  },
  {
    title: 'How agents use it',
    text: 'Read first every session — skip proven failures, build on high-confidence findings',
  },
  {
    title: 'Confidence & approval',
    text: 'Starts at 30 %, rises with corroboration — auto-approved at 50 % and injected into every system prompt',
  },
  { title: 'Your role', text: 'Observe & audit — edits are possible but affect every future session' },
];

/** What agents have learned, with an explanation of what it is good for. Each opening reads it anew. */
@Component({
  selector: 'research-knowledge-panel',
  imports: [KnowledgeListComponent, MatIcon, MatIconButton, TipDirective],
  template: `
    <header class="flex shrink-0 items-start gap-4 border-b px-4 py-4 sm:px-6">
      <div class="min-w-0 grow">
        <h1 class="text-2xl font-semibold">Collective Knowledge</h1>
        <p class="text-secondary">
          This knowledge base is written and read exclusively by agents — not by you.
        </p>
      </div>
      <button matIconButton tip="Close" (click)="closed.emit()">
        <mat-icon svgIcon="heroicons_outline:x-mark" />
      </button>
    </header>
    <div class="min-h-0 grow overflow-y-auto">
      <div class="flex gap-8 px-4 pb-8 max-xl:flex-col sm:px-6">
        <knowledge-list
          class="@container min-w-0 grow"
          [entries]="entries()"
          [failed]="query.isError() && !query.isFetching()"
          [loading]="query.isFetching()"
          [showsIds]="true"
          (again)="query.refetch()"
        />
        <aside class="shrink-0 pt-4 xl:w-72">
          <h2 class="heading">About this store</h2>
          <p class="text-secondary">
            Learn how agents write, read and improve from this shared knowledge base.
          </p>
          <div class="my-4 card p-4">
            <h3 class="font-semibold">Agent Memory Layer</h3>
            <p class="text-secondary">
              A persistent SQLite store that spans every research session. Nothing learned is ever lost.
            </p>
          </div>
          <dl class="flex flex-col gap-3">
            @for (part of explanations; track part.title) {
              <div>
                <dt class="font-medium">{{ part.title }}</dt>
                <dd class="text-secondary">{{ part.text }}</dd>
              </div>
            }
          </dl>
        </aside>
      </div>
    </div>
  `,
  host: { class: 'flex h-full flex-col' },
})
export class ResearchKnowledgePanelComponent {
  /**
   * The panel does not hide itself; whoever opened it has to act on this.
   */
  readonly closed = output();

  /**
   * With `staleTime: 0` an answer is out of date at once, so a cached one does not keep a new
   * panel from fetching.
   */
  private readonly knowledges = inject(QueryService).records('knowledges', () => ({}), { staleTime: 0 });
  /**
   * The spread comes first so that the setting below it wins. Without that setting, stale data
   * would be fetched again on each return to the window, and the list would be told it is loading.
   */
  protected readonly query = injectQuery(() => ({
    ...this.knowledges(),
    refetchOnWindowFocus: false, // whoever comes back to the window goes on reading
  }));
  /**
   * Empty until the first answer. When a later read fails, the query keeps its earlier data, so
   * entries and the failure flag can occur together.
   */
  protected readonly entries = computed(() => this.query.data() ?? []);
  protected readonly explanations = EXPLANATIONS;
}
