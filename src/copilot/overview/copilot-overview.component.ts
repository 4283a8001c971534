/*
 * Gathers what the overview tab shows: eight tiles, the current decision with its colours, and a
 * short news list that can be extended. The snapshot, its loading state and the news switch come
 * from `CopilotPage`, while the market's insights and news come from `CryptoService`. Everything
 * is derived through computed signals, so nothing has to be refreshed by hand. As the two sources
 * arrive separately, the tiles of each have their own pending flag.
 */
import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { toneOf } from '../../core/figures';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { CryptoService, NewsListComponent } from '../../dashboard';
import { MarkdownLinePipe } from '../../kit/markdown/markdown-line.pipe';
import { MarkupDirective } from '../../kit/markup/markup.directive';
import { SettlesDirective } from '../../kit/second-press/settles.directive';
import { HintComponent } from '../../kit/tip/hint.component';
import { CopilotChat } from '../copilot-chat';
import { CopilotPage, Tab } from '../copilot-page';
import { formatNumber, simulatedHint, simulatedNotes, type Metric } from '../metrics';
import { MetricTilesComponent } from '../parts/metric-tiles.component';
import { SignalCardsComponent } from '../parts/signal-cards.component';
import { ThoughtPanelComponent } from '../parts/thought-panel.component';
import { confidenceBand, percentOf } from '../thoughts';

/**
 * Both the number of news shown at first and the threshold for offering more, so the two can't
 * drift apart.
 */
const FEW_NEWS = 4;
const MANY_NEWS = 10;

/** What is on the copilot's mind: its summary, its proposals, and what they rest on. */
@Component({
  selector: 'copilot-overview',
  imports: [
    HintComponent,
    MarkdownLinePipe,
    MarkupDirective,
    MatIcon,
    MetricTilesComponent,
    NewsListComponent,
    SettlesDirective,
    SignalCardsComponent,
    ThoughtPanelComponent,
    TzDatePipe,
  ],
  templateUrl: './copilot-overview.component.html',
  host: { class: 'flex flex-col gap-8' },
})
export class CopilotOverviewComponent {
  protected readonly page = inject(CopilotPage);
  protected readonly chat = inject(CopilotChat);
  private readonly market = inject(CryptoService);

  /**
   * Without a snapshot the call falls back to its default of no account and no traders.
   */
  protected readonly profitNote = computed(() => simulatedNotes(this.page.snapshot()).profit);
  /**
   * `tracked` runs inside this computed, so each signal it reads counts as a dependency although
   * it is a plain method.
   */
  protected readonly metrics = computed(() => this.tracked());
  /**
   * Stays undefined while there is no snapshot or it has no decision. Otherwise it is a copy, so
   * the snapshot is left as it was.
   */
  protected readonly decision = computed(() => {
    const decision = this.page.snapshot()?.decision;
    return decision && { ...decision, look: confidenceBand(decision.confidence)?.look };
  });
  /**
   * Only the trending news count here, not the other kinds.
   */
  protected readonly newsCount = computed(() => this.market.news().trending.length);
  /**
   * Four news offer no more, five do.
   */
  protected readonly hasMoreNews = computed(() => this.newsCount() > FEW_NEWS);
  /**
   * An upper limit in both cases: of twelve news, the extended list asks for ten.
   */
  protected readonly shownNews = computed(() => (this.page.showAllNews() ? MANY_NEWS : FEW_NEWS));
  protected readonly percentOf = percentOf;

  protected showInsights(): void {
    this.page.onTabChange(Tab.Insights);
  }

  /**
   * Builds the tiles anew from whatever is known at the moment. Missing sums and counts become 0,
   * a missing regime a dash and missing insights `--`, so each tile has a value even before the
   * first snapshot.
   */
  private tracked(): Metric[] {
    const snapshot = this.page.snapshot();
    const { account, market, traders } = snapshot ?? {};
    // Either empty or a sentence with a leading space, which is why the hints below append it
    // directly after their full stop.
    const simulated = simulatedHint(traders);
    // Says in a word what is simulated if the account gives no sums for it: with two of three
    // traders in dry run, both notes read "Partly simulated", with three of three "All simulated".
    const notes = simulatedNotes(snapshot);
    const insights = this.market.globalInsights();
    const pending = this.page.loading();
    // Insights that are already there win over a query still pending. If the query ends without
    // any, the flag drops and the tiles show `--` instead of a skeleton for good.
    const isMarketPending = !insights && this.page.globalInsightsQuery.isPending();
    // The order here is the order on screen. For the regime, the pattern raises the first letter
    // of each word that follows a space or the start: "risk on" becomes "Risk On", but "risk_on"
    // becomes "Risk_on".
    return [
      {
        label: 'Total Balance',
        value: `$${formatNumber(account?.totalBalanceFiat ?? 0)}`,
        hint: `Your combined portfolio value across all traders.${simulated}`,
        note: notes.balance,
        pending,
      },
      {
        label: 'Total PnL',
        value: `$${formatNumber(account?.totalPnlFiat ?? 0)}`,
        ink: toneOf(account?.totalPnlFiat),
        hint: `Combined realized + unrealized profit and loss.${simulated}`,
        note: notes.profit,
        pending,
      },
      {
        label: 'Drawdown',
        value: `${formatNumber(account?.combinedDrawdownPct ?? 0)}%`,
        hint: 'Peak-to-trough decline — one of the first things I check.',
        pending,
      },
      {
        label: 'Running',
        value: `${account?.runningTraderCount ?? 0} / ${account?.traderCount ?? 0}`,
        hint: 'How many of your bots are currently active.',
        pending,
      },
      {
        label: 'Fear & Greed',
        value: insights ? `${insights.fearGreedIndex}` : '--',
        hint: 'I use this sentiment index (0–100) to gauge whether the market is fearful or greedy.',
        ...(insights && { word: { text: insights.fearGreedValue, ink: 'text-secondary' } }),
        pending: isMarketPending,
      },
      {
        label: 'BTC Dominance',
        value: insights ? `${formatNumber(insights.btcDominance, 1, 1)}%` : '--',
        hint: "Bitcoin's market cap share — shifts here help me understand capital rotation between BTC and altcoins.",
        pending: isMarketPending,
      },
      {
        label: 'Regime',
        value: market?.regime?.replace(/(^|\s)\S/g, (letter) => letter.toUpperCase()) ?? '—',
        hint: "The market regime I've detected — e.g. Trending, Ranging, or Volatile.",
        pending,
      },
      {
        label: 'Signals',
        value: `${this.page.activeSignalCount()} active`,
        hint: "Warning flags I've raised — drawdown spikes, loss streaks, etc.",
        pending,
      },
    ];
  }
}
