/*
 * Puts the trader through isSimulated and draws one of two marks. Both can take the keyboard
 * focus, so their tooltips can be reached without a mouse.
 */
import { Component, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { isSimulated, type Trader } from '../../records/trader';
import { DryRunComponent } from '../../kit/dry-run/dry-run.component';

/** Says beside a trader's name whether its figures are those of real money. */
@Component({
  selector: 'trader-mode',
  imports: [DryRunComponent, MatTooltip],
  template: `
    @if (isSimulated(trader())) {
      <kit-dry-run tabindex="0" matTooltip="Simulated trading, without real money" />
    } @else {
      <span class="badge" tabindex="0" matTooltip="Trades with real money">Live</span>
    }
  `,
  host: { class: 'flex shrink-0' },
})
export class TraderModeComponent {
  readonly trader = input.required<Trader>();

  /**
   * A template sees only members of its class, so the imported function is held here.
   */
  protected readonly isSimulated = isSimulated;
}
