/*
 * Prepares what the phone dashboard shows around its tabs: the profit headline, the market ticker
 * and the tab bar with its counts. The chosen tab and the profit mode live in DashboardPage, while
 * market data and currency come from the store; the values here are computed from both. A tab's
 * name links the pieces: it is set by show, listed in tabs, and used as the key for the component
 * in CONTENTS.
 */
import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import { afterNextRender, Component, computed, inject, Injector, type Type } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { breakable } from '../../core/currency/money.pipes';
import { simulatedNote } from '../../core/currency/simulated-sum.component';
import { percent, percentTone } from '../../core/figures';
import { formatVolume } from '../lists/trade-figures';
import { DashboardPanels } from '../panels/dashboard-panels';
import { marketFigures, type MarketFigure } from '../lists/market-figures';
import { PhoneCopilotComponent } from './phone-copilot.component';
import { PhoneFeedComponent } from './phone-feed.component';
import { PhoneStatsComponent } from './phone-stats.component';
import { PhoneTradesComponent } from './phone-trades.component';
import { PhoneWalletComponent } from './phone-wallet.component';

interface TickerItem {
  label: string;
  /** None as long as they aren't known. */
  parts: { text: string | number; ink: string }[];
}

const BOLD = 'font-semibold';

/** By the name of their tab. */
const CONTENTS: Record<ReturnType<DashboardPage['mobileActiveTab']>, Type<unknown>> = {
  trades: PhoneTradesComponent,
  wallet: PhoneWalletComponent,
  copilot: PhoneCopilotComponent,
  insights: PhoneStatsComponent,
  feed: PhoneFeedComponent,
};

/** The dashboard on a phone: the profit, a ticker of the market, and five tabs. */
@Component({
  selector: 'phone-layout',
  imports: [MatIcon, MatProgressSpinner, NgComponentOutlet, NgTemplateOutlet],
  templateUrl: './phone-layout.component.html',
  styleUrl: './phone-layout.component.css',
  host: { class: 'relative flex h-full flex-col low:h-auto low:min-h-full' },
})
export class PhoneLayoutComponent {
  protected readonly page = inject(DashboardPage);
  protected readonly store = inject(CryptoService);
  protected readonly panels = inject(DashboardPanels);
  /**
   * Needed by show, which runs after construction, outside an injection context, where
   * afterNextRender can't find an injector by itself.
   */
  private readonly injector = inject(Injector);

  protected readonly formatVolume = formatVolume;
  protected readonly contents = CONTENTS;
  protected readonly modes = ['closed', 'open'] as const;

  /**
   * Fields are initialised from top to bottom, so the store has to stand above this line.
   */
  protected readonly isLoading = this.store.isLoadingSignal('profits');
  protected readonly allTime = computed(() => {
    const { profitPct } = this.page.performance();
    return { text: percent(profitPct), ink: percentTone(profitPct, 'text-profit') };
  });
  /**
   * Open profit isn't reported on its own but is the total less the closed part: with a total of
   * 120 and 150 closed, it is -30 and takes the loss colour. The simulated share is split in the
   * same way.
   */
  protected readonly headline = computed(() => {
    const { profit, closed, simulated } = this.page.performance();
    // Also given to simulatedNote, so that the note and the headline write amounts alike.
    const write = (amount: number) =>
      breakable(this.store.money().format(amount, this.store.fiatDisplayCurrency()));
    if (this.page.mobilePnlMode() === 'closed') {
      const note = simulatedNote(closed, simulated.closed, write);
      return { label: 'CLOSED P&L', amount: write(closed), ink: '', note };
    }
    const open = profit - closed;
    // Adds the plus alone, as a negative amount brings its own sign. Zero counts as a gain here.
    return {
      label: 'OPEN P&L',
      amount: `${open >= 0 ? '+' : ''}${write(open)}`,
      ink: open >= 0 ? 'text-profit' : 'text-loss',
      note: simulatedNote(open, simulated.profit - simulated.closed, write),
    };
  });

  protected show(tab: ReturnType<typeof this.page.mobileActiveTab>, ticker: HTMLElement): void {
    this.page.mobileActiveTab.set(tab);
    // Where all of it scrolls, the new tab would begin out of sight.
    afterNextRender({ read: () => ticker.scrollIntoView() }, { injector: this.injector });
  }

  /** The whole amount has to stand beside the switch. */
  protected sizeOf({ length }: string): string {
    // Up to 12 characters keep the largest size, 13 to 15 take the middle one, and longer texts
    // the smallest. "+1,234,567.89" has 13 and gets the middle size.
    return length > 15 ? 'text-xl/9' : length > 12 ? 'text-2xl/9' : 'text-3xl';
  }

  protected readonly ticker = computed<TickerItem[]>(() => {
    const market = this.store.globalInsights();
    const { winning, losing, total } = this.page.performance();
    const allTime = this.allTime();
    // While profits load, both labels are present with empty parts, which tells "not known yet"
    // apart from a real 0. The total is added just when there is a market.
    const own: TickerItem[] = this.isLoading()
      ? [
          { label: 'P&L', parts: [] },
          { label: 'WIN', parts: [] },
        ]
      : [
          {
            label: 'P&L',
            parts: [{ text: allTime.text, ink: `${BOLD} ${allTime.ink}` }],
          },
          {
            label: 'WIN',
            parts: [
              { text: winning, ink: `${BOLD} text-profit` },
              { text: '/', ink: 'text-secondary' },
              { text: losing, ink: `${BOLD} text-loss` },
              ...(market ? [{ text: `TOTAL ${total}`, ink: 'text-secondary' }] : []),
            ],
          },
        ];
    // Leaves before marketFigures, which is given a market that is present.
    if (!market) return own;
    const { mood, stress, marketCap, dominance } = marketFigures(market);
    // The usual form of a market item: the value in bold, then the note in the figure's own
    // colour.
    const item = (label: string, { value, note, ink }: MarketFigure): TickerItem => ({
      label,
      parts: [
        { text: value, ink: BOLD },
        { text: note, ink },
      ],
    });
    // Mood is written out because its colour belongs to the value and not to the note. Stress may
    // be missing and is then skipped, and its colour is replaced by the secondary one. The user's
    // own figures come last.
    return [
      {
        label: 'F&G',
        parts: [
          { text: mood.value, ink: `${BOLD} ${mood.ink}` },
          { text: mood.note, ink: 'text-secondary' },
        ],
      },
      ...(stress ? [item('STRESS', { ...stress, ink: 'text-secondary' })] : []),
      item('MCAP', marketCap),
      item('BTC DOM', dominance),
      ...own,
    ];
  });

  /**
   * A badge of 0 stands for tabs that have nothing to count. The const assertion keeps the names
   * as literal types, so they can be checked against the tabs that the page knows; as plain
   * strings they could not.
   */
  protected readonly tabs = computed(
    () =>
      [
        {
          name: 'trades',
          label: 'Trades',
          icon: 'heroicons_outline:arrow-trending-up',
          badge: this.page.opentrades().length,
        },
        { name: 'wallet', label: 'Wallet', icon: 'heroicons_outline:wallet', badge: 0 },
        {
          name: 'copilot',
          label: 'Copilot',
          icon: 'heroicons_outline:sparkles',
          badge: this.page.mobileCopilotRecs().length,
        },
        { name: 'insights', label: 'Stats', icon: 'heroicons_outline:chart-bar', badge: 0 },
        { name: 'feed', label: 'Feed', icon: 'heroicons_outline:signal', badge: 0 },
      ] as const,
  );
}
