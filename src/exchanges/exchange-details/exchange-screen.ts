import { Service, signal } from '@angular/core';
import { injectOpenId } from '../../kit/list-drawer/open-id';

/** Which account is open, and on which of its tabs: the tab stays when another account is opened. */
@Service({ autoProvided: false })
export class ExchangeScreen {
  readonly activeId = injectOpenId();
  readonly selectedTab = signal(0);
}
