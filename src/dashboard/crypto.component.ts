/*
 * Chooses what the dashboard page shows: an error state, the phone layout or the desktop layout,
 * with confetti on top when there is something to celebrate. Phone layout and confetti sit in
 * deferred blocks, apart from this component's own script. The providers belong to this component,
 * so both layouts work on the same instances, which end with the page.
 */
import { Component, inject } from '@angular/core';
import { StateComponent } from '../kit/state/state.component';
import { ToComeComponent } from '../kit/state/to-come.component';
import { DashboardPage } from './dashboard-page';
import { DesktopLayoutComponent } from './desktop/desktop-layout.component';
import { DashboardPanels } from './panels/dashboard-panels';
import { RecordNames } from './panels/record-names';
import { PhoneLayoutComponent } from './phone/phone-layout.component';
import { Celebration } from './welcome/celebration';
import { ConfettiComponent } from './welcome/confetti.component';

/** The first page of the day: all traders together. */
@Component({
  selector: 'crypto',
  imports: [ConfettiComponent, DesktopLayoutComponent, PhoneLayoutComponent, StateComponent, ToComeComponent],
  providers: [Celebration, DashboardPage, DashboardPanels, RecordNames],
  template: `
    @if (celebration.showConfetti()) {
      @defer (on immediate) {
        <app-confetti />
      }
    }
    @if (page.tradersQuery.isLoadingError() && !page.traders().length) {
      <kit-state
        class="h-full justify-center"
        heading="Your traders could not be loaded"
        [query]="page.tradersQuery"
      />
    } @else if (page.isMobile()) {
      @defer (on immediate) {
        <phone-layout />
      } @placeholder {
        <kit-to-come />
      }
    } @else {
      <desktop-layout />
    }
  `,
  host: { class: 'block h-full' },
})
export class CryptoComponent {
  /**
   * The error state needs both a failed first load and an empty list: a later reload that fails
   * leaves the layout on screen.
   */
  protected readonly page = inject(DashboardPage);
  protected readonly celebration = inject(Celebration);
}
