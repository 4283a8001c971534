import { Component, inject } from '@angular/core';
import { ListDrawerComponent } from '../../kit/list-drawer/list-drawer.component';
import { ExchangeScreen } from './exchange-screen';
import { DownloadChoice } from './historical-data/download-choice';
import { LedgerFilters } from './imports/ledger-filters';
import { OpenExchangeComponent } from './open-exchange.component';

/** The page beside the list. It stays when another account is opened; what belongs to one account goes with it. */
@Component({
  selector: 'exchange-details',
  imports: [OpenExchangeComponent],
  template: `
    @for (id of [screen.activeId()]; track id) {
      <open-exchange />
    }
  `,
  host: { class: 'block h-full' },
  providers: [ExchangeScreen, LedgerFilters, DownloadChoice],
})
export class ExchangeDetailsComponent {
  private readonly drawer = inject(ListDrawerComponent);
  protected readonly screen = inject(ExchangeScreen);

  /** Resolves once the drawer is shut. */
  closeDrawer(): Promise<void> {
    return this.drawer.close();
  }
}
