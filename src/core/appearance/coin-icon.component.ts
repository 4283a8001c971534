import { Component, computed, input, linkedSignal } from '@angular/core';
import { environment } from '../environment';

const EMPTY = 'assets/icons/empty-coin.png';
const FOLDER = `${environment.domain}/assets/icons/coinmarketcap-icons/icons`;

/** The picture of a currency, or of a pair's first one. */
@Component({
  selector: 'coin-icon',
  host: { class: 'inline-block size-5 shrink-0' },
  template: `<img
    class="size-full rounded-full"
    loading="lazy"
    [src]="source()"
    [alt]="label() || code()"
    [title]="code()"
    (error)="source.set(empty)"
  />`,
})
export class CoinIconComponent {
  readonly currency = input.required<string | undefined>();
  /** Read out in place of the code. */
  readonly label = input('');

  protected readonly code = computed(() => {
    const [code] = (this.currency() ?? '').split('/');
    return code.includes(' ') ? '' : code.toUpperCase(); // words such as "All pairs" are no currency
  });
  protected readonly source = linkedSignal(() =>
    this.code() ? `${FOLDER}/${encodeURIComponent(this.code())}.png` : EMPTY,
  );
  protected readonly empty = EMPTY;
}
