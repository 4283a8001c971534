import { Component, computed, input, linkedSignal } from '@angular/core';
import { environment } from '../../../core/environment';

/** A coin's icon from the outside service that knows them all; what it doesn't know is hidden. */
@Component({
  selector: 'pair-coin',
  host: { class: 'inline-block size-8 shrink-0' },
  template: `
    @if (there()) {
      <img class="size-full rounded-full" alt="" [src]="coinIconUrl()" (error)="onIconError()" />
    }
  `,
})
export class PairCoinComponent {
  readonly code = input.required<string>();

  protected readonly coinIconUrl = computed(
    () => `${environment.coinIcons}/assets/icons/${this.code().toLowerCase()}@2x.png`,
  );
  protected readonly there = linkedSignal({ source: this.code, computation: () => true });

  protected onIconError(): void {
    this.there.set(false);
  }
}
