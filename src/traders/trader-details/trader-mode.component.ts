import { Component, input } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { isSimulated, type Trader } from '../../records/trader';

/** Says beside a trader's name whether its figures are those of real money. */
@Component({
  selector: 'trader-mode',
  imports: [MatTooltip],
  template: `
    @if (isSimulated(trader())) {
      <span class="badge bg-info-soft text-info" matTooltip="Simulated trading, without real money"
        >Dry Run</span
      >
    } @else {
      <span class="badge" matTooltip="Trades with real money">Live</span>
    }
  `,
  host: { class: 'flex shrink-0' },
})
export class TraderModeComponent {
  readonly trader = input.required<Trader>();

  protected readonly isSimulated = isSimulated;
}
