/*
 * Gives every kind of import the same frame: a heading with the sync button, the panel of the
 * latest job, and below it one of five states. Content handed in goes first if filled says so,
 * then come the records, loading, the failure and finally the empty state. That order matters:
 * records are looked at before loading and failure, so rows that are there aren't replaced by
 * either. The texts are picked by the import's kind, and the button is off while a job is pending
 * or running, which keeps a second one from being started here.
 */
import { Component, computed, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { StateComponent } from '../../../kit/state/state.component';
import type { Column } from '../../../kit/table/column';
import { TableComponent } from '../../../kit/table/table.component';
import type { AccountImport, ImportKind } from './account-import';
import { SyncJobPanelComponent } from './sync-job-panel.component';

/**
 * Typed over all kinds, so a new kind doesn't compile until it has its words here. The icon is the
 * bare name, to which the template adds the set it belongs to; the history is worded to fit into
 * the middle of the hint's sentence.
 */
const WORDS: Record<ImportKind, { name: string; icon: string; empty: string; history: string }> = {
  transactions: {
    name: 'Transactions',
    icon: 'inbox',
    empty: 'No transactions imported yet',
    history: 'your trade history',
  },
  ledger: {
    name: 'Ledger',
    icon: 'document-text',
    empty: 'No ledger entries imported yet',
    history: 'your account ledger',
  },
  deposits: {
    name: 'Deposits',
    icon: 'arrow-down-tray',
    empty: 'No deposit entries imported yet',
    history: 'your deposit history',
  },
};

/** What the three kinds of imports share: a start, the job, and what to do while nothing has been imported. */
@Component({
  selector: 'import-frame',
  imports: [MatButton, MatIcon, StateComponent, SyncJobPanelComponent, TableComponent],
  template: `
    <header class="flex flex-wrap items-center justify-between gap-3">
      <h3 class="text-base font-semibold">Exchange {{ words().name }}</h3>
      <button matButton="filled" [disabled]="import().isSyncActive()" (click)="import().triggerSync()">
        <mat-icon svgIcon="heroicons_outline:arrow-path" />Sync {{ words().name }}
      </button>
    </header>
    @if (import().latestSync(); as job) {
      <sync-job-panel [import]="import()" [job]="job" />
    }
    @let records = import().data();
    @if (filled()) {
      <ng-content />
    } @else if (records.length) {
      <kit-table class="card" [label]="words().name" [columns]="columns()" [rows]="records" />
      @if (records.length < import().total()) {
        <p class="text-center text-secondary">The newest {{ records.length }} of {{ import().total() }}</p>
      }
    } @else if (import().loading()) {
      <div class="card" aria-busy="true" [attr.aria-label]="'Loading ' + words().name">
        @for (row of [1, 2, 3, 4, 5, 6]; track row) {
          <div class="flex h-10 items-center px-4 not-first:border-t">
            <span class="h-4 w-full skeleton"></span>
          </div>
        }
      </div>
    } @else if (import().failure(); as reason) {
      <kit-state
        class="py-16"
        [failed]="true"
        [heading]="words().name + ' could not be loaded'"
        [text]="reason"
        (again)="import().refresh()"
      />
    } @else {
      <kit-state
        class="py-16"
        [icon]="'heroicons_outline:' + words().icon"
        [heading]="words().empty"
        [text]="hint()"
      />
    }
  `,
  host: { class: 'flex flex-col gap-4 p-4 sm:p-6' },
})
export class ImportFrameComponent<T extends object> {
  /**
   * The whole import is passed, not just its rows, since the frame also starts a sync, loads again
   * after a failure and hands the import on to the job's panel. When it holds 50 rows of a total
   * of 120, a line below the table says so.
   */
  readonly import = input.required<AccountImport<T>>();
  /** Of the table that shows the newest records, where nothing else does so inside. */
  readonly columns = input<Column<T>[]>([]);
  /** Whether there is something to show inside. */
  readonly filled = input(false);

  protected readonly words = computed(() => WORDS[this.import().kind]);
  /**
   * For deposits this reads: Click "Sync Deposits" to import your deposit history from the
   * exchange. The name is the one on the button, so the two can't drift apart.
   */
  protected readonly hint = computed(
    () => `Click "Sync ${this.words().name}" to import ${this.words().history} from the exchange.`,
  );
}
