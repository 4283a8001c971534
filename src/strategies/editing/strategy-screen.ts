import { Service, signal } from '@angular/core';
import { injectOpenId } from '../../kit/list-drawer/open-id';
import { drawTip } from '../overview/overview-tips';

/** What stays when another strategy is opened: the tab, its tip, and how the indicators are looked through. */
@Service({ autoProvided: false })
export class StrategyScreen {
  readonly activeId = injectOpenId();
  readonly selectedTabIndex = signal(0);
  readonly indicatorSearchTerm = signal('');
  readonly indicatorSortAZ = signal(true);
  readonly overviewTip = signal(drawTip());
}
