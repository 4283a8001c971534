import { Component, inject } from '@angular/core';
import { ListDrawerComponent } from '../../kit/list-drawer/list-drawer.component';
import { OpenTraderComponent } from './open-trader.component';
import { TraderScreen } from './trader-screen';

/** The page beside the list. It stays when another trader is opened; what belongs to one trader goes with it. */
@Component({
  selector: 'trader-details',
  imports: [OpenTraderComponent],
  template: `
    @for (id of [screen.activeId()]; track id) {
      <open-trader />
    }
  `,
  host: { class: 'block h-full' },
  providers: [TraderScreen],
})
export class TraderDetailsComponent {
  private readonly drawer = inject(ListDrawerComponent);
  protected readonly screen = inject(TraderScreen);

  /** Resolves once the drawer is shut. */
  closeDrawer(): Promise<void> {
    return this.drawer.close();
  }
}
