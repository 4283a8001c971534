import { Service, signal } from '@angular/core';
import { injectOpenId } from '../../kit/list-drawer/open-id';
import { remember, remembered } from '../../kit/storage/remembered';
import { drawTip } from './overview-tips';

const OPEN_PANELS = 'overviewAccordions';
const INITIAL = { tradingStats: true, weeklyReport: false, hourlyPerformance: false, openTrades: false };

export type OverviewPanel = keyof typeof INITIAL;

/** What stays when another trader is opened: where the user was looking. */
@Service({ autoProvided: false })
export class TraderScreen {
  readonly activeId = injectOpenId();

  readonly selectedTab = signal(0);
  readonly overviewTradeView = signal<'closed' | 'open'>('closed');
  readonly walletValueView = signal<'fiat' | 'crypto'>('fiat');
  readonly tradesSubView = signal<'open' | 'closed' | 'performance'>('open');
  /** Which panels of the overview are open, as the user has left them. */
  readonly overviewAccordions = signal<typeof INITIAL>({ ...INITIAL, ...remembered(OPEN_PANELS) });
  readonly overviewTip = signal(drawTip());

  keepAccordion(panel: OverviewPanel, open: boolean): void {
    this.overviewAccordions.update((panels) => ({ ...panels, [panel]: open }));
    remember(OPEN_PANELS, this.overviewAccordions());
  }

  shuffleTip(): void {
    this.overviewTip.set(drawTip());
  }
}
