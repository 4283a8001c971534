/*
 * Draws one marketplace as a toggle-like button with its name and, where there is one, its logo.
 * The tile keeps no state: the parent passes in whether it is selected and hears of a click
 * through an output.
 */
import { Component, input, output } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import type { Marketplace } from '../../records/exchange';

/** A supported exchange, to be chosen from many. */
@Component({
  selector: 'exchange-tile',
  imports: [MatIcon],
  template: `
    <button
      class="relative card flex size-full flex-col items-center gap-3 px-2 py-4 text-center font-medium hover:bg-raised"
      [class]="selected() ? 'border-primary ring-1 ring-primary' : ''"
      [attr.aria-pressed]="selected()"
      (click)="choose.emit()"
    >
      @if (marketplace().urls?.logo; as logo) {
        <img class="size-10 rounded-md" alt="Exchange" loading="lazy" [src]="logo" />
      }
      <span class="my-auto w-full truncate">{{ marketplace().name }}</span>
      @if (selected()) {
        <mat-icon class="absolute end-2 top-2 size-5 text-primary" svgIcon="heroicons_solid:check-circle" />
      }
    </button>
  `,
})
export class ExchangeTileComponent {
  readonly marketplace = input.required<Marketplace>();
  /**
   * Also sets aria-pressed, so the choice is not told by colour alone.
   */
  readonly selected = input(false);

  /**
   * Carries no value; the parent knows which marketplace it bound.
   */
  readonly choose = output();
}
