import { Component, inject } from '@angular/core';
import { ListDrawerComponent } from '../../kit/list-drawer/list-drawer.component';
import { StrategyScreen } from '../editing/strategy-screen';
import { TemplateChoice } from '../template-chooser/template-choice';
import { OpenStrategyComponent } from './open-strategy.component';

/** The page beside the list. It stays when another strategy is opened; what belongs to one strategy goes with it. */
@Component({
  selector: 'strategies-details',
  imports: [OpenStrategyComponent],
  template: `
    @for (id of [screen.activeId()]; track id) {
      <open-strategy />
    }
  `,
  host: { class: 'block h-full' },
  providers: [StrategyScreen, TemplateChoice],
})
export class StrategyDetailsComponent {
  private readonly drawer = inject(ListDrawerComponent);
  protected readonly screen = inject(StrategyScreen);

  constructor() {
    inject(TemplateChoice); // a new strategy needs the templates as soon as it is there
  }

  /** Resolves once the drawer is shut. */
  closeDrawer(): Promise<void> {
    return this.drawer.close();
  }
}
