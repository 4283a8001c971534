/*
 * Draws a tab's label from a key alone: the table below gives title, hint and the section of data
 * that the tab waits for, and the store tells whether that section is loading. The spinner comes
 * first, then what the parent projects, such as an icon, then the title and the hint behind its
 * own icon.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { CryptoService, type DashboardSection } from '../crypto.service';

/**
 * A tab without a third member waits for nothing and never shows the spinner.
 */
type Tab = readonly [title: string, hint: string, waitsFor?: DashboardSection];

/**
 * `satisfies` checks the entries but keeps their keys, so that `of` takes only these names;
 * declared as a Record, the table would let any string through. The four kinds of news share one
 * section and so load together.
 */
const TABS = {
  wallet: ['Wallet', 'Your portfolio balances across all running traders', 'balances'],
  whitelist: ['Whitelist', 'Approved trading pairs for automated execution', 'whitelist'],
  blacklist: ['Blacklist', 'Blocked pairs that are excluded from trading', 'blacklist'],
  days: ['Last 7 days', 'Daily profit and trade count for the past week', 'daily'],
  open: ['Open Trades', 'Currently active positions across all traders', 'opentrades'],
  closed: ['Closed trades', 'Completed trades with profit/loss and exit reasons', 'closedtrades'],
  locks: ['Locks', 'Temporarily locked pairs that cannot be traded', 'locks'],
  insights: ['Insights', 'Win rate, streaks, pair performance and trade analytics', 'insights'],
  events: ['Events', 'Timeline of trading events and system activity'],
  trending: ['Trending', '', 'news'],
  latest: ['Latest', '', 'news'],
  bullish: ['Bullish', '', 'news'],
  bearish: ['Bearish', '', 'news'],
} satisfies Record<string, Tab>;

/** What a tab is called, what it is for, and whether its content is still on its way. */
@Component({
  selector: 'dashboard-tab-label',
  imports: [MatIcon, MatProgressSpinner, MatTooltip],
  template: `
    @let label = words();
    @if (label.isLoading) {
      <mat-spinner diameter="12" aria-label="Loading" />
    }
    <ng-content />
    {{ label.title }}
    @if (label.hint) {
      <mat-icon
        class="size-4 text-quiet"
        svgIcon="heroicons_outline:information-circle"
        [matTooltip]="label.hint"
      />
    }
  `,
  host: { class: 'flex items-center gap-1' },
})
export class TabLabelComponent {
  private readonly store = inject(CryptoService);

  readonly of = input.required<keyof typeof TABS>();

  protected readonly words = computed(() => {
    // The declared type matters: 'events' has only two members, and without `Tab` the compiler
    // would refuse to take a third from it.
    const [title, hint, section]: Tab = TABS[this.of()];
    // The signal is both fetched and read in here, so the label follows another section when `of`
    // changes.
    return { title, hint, isLoading: !!section && this.store.isLoadingSignal(section)() };
  });
}
