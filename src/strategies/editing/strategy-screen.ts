import { Service, signal } from '@angular/core';
import { injectOpenId } from '../../kit/list-drawer/open-id';

/** What stays when another strategy is opened: the tab, and how the indicators are looked through. */
@Service({ autoProvided: false })
export class StrategyScreen {
  readonly activeId = injectOpenId();
  readonly selectedTabIndex = signal(0);
  readonly indicatorSearchTerm = signal('');
  readonly indicatorSortAZ = signal(true);
}
