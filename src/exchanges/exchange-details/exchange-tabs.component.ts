/*
 * Lays out an account's pages as tabs and keeps the chosen index in the screen state, which
 * outlives a change of account. The labels and marks are computed from the state of the imports
 * and downloads, so a spinner or pause icon follows them by itself. Content is created when its
 * tab is shown, and all but the overview is also loaded lazily. Positions tie the parts together:
 * the list of tabs, the cases in the template and the list of imports have to keep the same order.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { ToComeComponent } from '../../kit/state/to-come.component';
import { TABS } from '../../kit/tabs/tabs';
import type { ExchangeAccount } from '../../records/exchange';
import { ExchangeScreen } from './exchange-screen';
import { CandleDownloads } from './historical-data/candle-downloads';
import { HistoricalDataComponent } from './historical-data/historical-data.component';
import { DepositsComponent } from './imports/deposits.component';
import { ExchangeImports } from './imports/exchange-imports';
import { LedgerComponent } from './imports/ledger.component';
import { TransactionsComponent } from './imports/transactions.component';
import { ExchangeOverviewComponent } from './overview/exchange-overview.component';

interface Tab {
  label: string;
  active?: boolean;
  /**
   * Seen only while the tab isn't active, as the spinner takes precedence in the template.
   */
  paused?: boolean;
}

/** An account's pages; a mark beside a name tells that something is going on there. */
@Component({
  selector: 'exchange-tabs',
  imports: [
    DepositsComponent,
    ExchangeOverviewComponent,
    HistoricalDataComponent,
    LedgerComponent,
    MatIcon,
    MatProgressSpinner,
    TABS,
    ToComeComponent,
    TransactionsComponent,
  ],
  template: `
    <mat-tab-group
      class="h-full"
      [selectedIndex]="screen.selectedTab()"
      (selectedIndexChange)="tabWasUpdated($event)"
    >
      @for (tab of tabs(); track tab.label) {
        <mat-tab>
          <ng-template matTabLabel>
            {{ tab.label }}
            @if (tab.active) {
              <mat-spinner class="ms-2" diameter="14" aria-label="Running" />
            } @else if (tab.paused) {
              <mat-icon
                class="ms-2 size-4 text-warning"
                svgIcon="heroicons_solid:pause-circle"
                aria-hidden="false"
                aria-label="Paused"
              />
            }
          </ng-template>
          <ng-template matTabContent>
            @if ($first) {
              <exchange-overview [account]="account()" />
            } @else {
              @defer (on immediate) {
                @switch ($index) {
                  @case (1) {
                    <exchange-transactions />
                  }
                  @case (2) {
                    <exchange-ledger />
                  }
                  @case (3) {
                    <exchange-deposits />
                  }
                  @case (4) {
                    <historical-data [account]="account()" />
                  }
                }
              } @placeholder {
                <kit-to-come />
              }
            }
          </ng-template>
        </mat-tab>
      }
    </mat-tab-group>
  `,
  host: { class: 'block' },
})
export class ExchangeTabsComponent {
  protected readonly screen = inject(ExchangeScreen);
  private readonly imports = inject(ExchangeImports);
  private readonly downloads = inject(CandleDownloads);

  readonly account = input.required<ExchangeAccount>();

  /**
   * In the order of the three labels below, which find their import by index. It reads the
   * injected imports, so it has to stand after that field.
   */
  private readonly kinds = [this.imports.transactions, this.imports.ledger, this.imports.deposits];
  /**
   * Each change of a mark builds new objects, but the template tracks tabs by label, so they stay
   * in place as long as the labels are unique.
   */
  protected readonly tabs = computed<Tab[]>(() => [
    { label: 'Overview' },
    ...['Transactions', 'Ledger', 'Deposits'].map((label, index) => ({
      label,
      active: this.kinds[index].isSyncActive(),
      paused: this.kinds[index].isSyncPaused(),
    })),
    { label: 'Historical Data', active: this.downloads.isDownloading() },
  ]);

  protected tabWasUpdated(index: number): void {
    this.screen.selectedTab.set(index);
    // The overview comes first, so tab 2, the ledger, is import 1. Overview and Historical Data
    // give the indexes -1 and 3, which hold nothing, and the optional call then does nothing.
    this.kinds[index - 1]?.refresh();
  }
}
