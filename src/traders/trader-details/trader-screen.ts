import { Service, signal } from '@angular/core';
import { injectOpenId } from '../../kit/list-drawer/open-id';
import { readOverviewAccordions, storeOverviewAccordions, type OverviewPanel } from './overview-panels';
import { drawTip } from './overview-tips';

/** What stays when another trader is opened: where the user was looking. */
@Service({ autoProvided: false })
export class TraderScreen {
  readonly activeId = injectOpenId();

  readonly selectedTab = signal(0);
  readonly overviewTradeView = signal<'closed' | 'open'>('closed');
  readonly walletValueView = signal<'fiat' | 'crypto'>('fiat');
  readonly tradesSubView = signal<'open' | 'closed' | 'performance'>('open');
  readonly overviewAccordions = signal(readOverviewAccordions());
  readonly overviewTip = signal(drawTip());

  keepAccordion(panel: OverviewPanel, open: boolean): void {
    this.overviewAccordions.update((panels) => ({ ...panels, [panel]: open }));
    storeOverviewAccordions(this.overviewAccordions());
  }

  shuffleTip(): void {
    this.overviewTip.set(drawTip());
  }
}
