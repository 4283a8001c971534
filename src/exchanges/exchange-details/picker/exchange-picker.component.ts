/*
 * Offers the known exchanges as tiles and passes the chosen one to the shared ExchangeEditor. The
 * tiles come from the editor, while the query is consulted only to tell a failed load from one
 * that is still going on. Tiles win over both: once there are any, neither the error nor the
 * skeleton is shown.
 */
import { Component, inject, signal } from '@angular/core';
import { ExchangesService } from '../../../core/exchanges/exchanges.service';
import { AlertComponent } from '../../../kit/alert/alert.component';
import { OneStopDirective } from '../../../kit/focus/one-stop.directive';
import { DetailsHeaderComponent } from '../../../kit/list-drawer/details-header.component';
import { StateComponent } from '../../../kit/state/state.component';
import type { Marketplace } from '../../../records/exchange';
import { ExchangeTileComponent } from '../../exchange-tile/exchange-tile.component';
import { ExchangeEditor } from '../exchange-editor';

/** The first step of a new account: at which exchange it is. */
@Component({
  selector: 'exchange-picker',
  imports: [AlertComponent, DetailsHeaderComponent, ExchangeTileComponent, OneStopDirective, StateComponent],
  template: `
    <kit-details-header parent="Exchanges" trail="Create new" heading="Pick an exchange" />
    <div class="@container min-h-0 grow overflow-y-auto border-t p-4 sm:p-6">
      <p class="text-secondary">
        Please select one exchange from the list of available exchanges to continue
      </p>
      @if (editor.marketplaces().length) {
        <kit-alert class="mt-4">There are {{ editor.marketplaces().length }} exchanges in total</kit-alert>
        <ul
          kitOneStop
          aria-label="Exchanges"
          class="mt-6 grid grid-cols-2 gap-3 sm:grid-cols-3 lg:grid-cols-4 xl:grid-cols-5"
        >
          @for (marketplace of editor.marketplaces(); track marketplace._id) {
            <li>
              <exchange-tile
                [marketplace]="marketplace"
                [selected]="marketplace._id === selectedId()"
                (choose)="pick(marketplace)"
              />
            </li>
          }
        </ul>
      } @else if (marketplacesQuery.isLoadingError()) {
        <kit-state class="py-16" heading="The exchanges could not be loaded" [query]="marketplacesQuery" />
      } @else {
        <div class="mt-4 h-96 skeleton" aria-busy="true" aria-label="Loading the exchanges"></div>
      }
    </div>
  `,
  host: { class: 'pane' },
})
export class ExchangePickerComponent {
  protected readonly editor = inject(ExchangeEditor);

  /**
   * The same query is handed to the error state, so that it can work with the load that failed.
   */
  protected readonly marketplacesQuery = inject(ExchangesService).marketplacesQuery;
  /**
   * Marks the chosen tile by its id, and isn't cleared once the editor has answered.
   */
  protected readonly selectedId = signal('');
  /**
   * A plain field will do, as the template doesn't read it.
   */
  private picking = false;

  /** An account stays at the exchange that it is given first: until that is answered, further clicks are slips. */
  protected async pick({ _id, alias }: Marketplace): Promise<void> {
    // The flag is set before the first await, so a second click finds it raised and changes
    // neither the marked tile nor the request under way.
    if (this.picking) return;
    this.picking = true;
    // Set ahead of the request, so that the tile is marked at once. The mark goes by id, whereas
    // the editor is given the alias.
    this.selectedId.set(_id);
    await this.editor.selectWhichExchange(alias);
    this.picking = false;
  }
}
