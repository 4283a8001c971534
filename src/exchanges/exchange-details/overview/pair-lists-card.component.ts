/*
 * Puts both pair lists of an account on one card, the whitelist in view and the blacklist behind a
 * button. The same account goes to both, and each list makes its own changes. A missing whitelist
 * is announced like an empty one, whereas the note on the blacklist appears only for a list that
 * is there and empty.
 */
import { Component, input, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { AlertComponent } from '../../../kit/alert/alert.component';
import type { ExchangeAccount } from '../../../records/exchange';
import { PairListComponent } from './pair-list.component';

/** Which pairs the account's bots trade, and which they leave alone. */
@Component({
  selector: 'pair-lists-card',
  imports: [AlertComponent, MatButton, MatIcon, PairListComponent],
  template: `
    <header class="px-4 pt-4 pb-3">
      <h3 class="text-base font-semibold">Whitelist and blacklist</h3>
      <p class="text-secondary">Pairs the bot should trade and pairs to be ignored.</p>
    </header>
    @if (!account().whitelist?.length) {
      <kit-alert class="px-4 pb-4" [icon]="null">No whitelisted pairs</kit-alert>
    }
    <pair-list kind="whitelist" [account]="account()" />

    <div class="border-t px-2 py-1">
      <button
        matButton
        class="text-primary"
        iconPositionEnd
        [attr.aria-expanded]="blacklistOpen()"
        (click)="blacklistOpen.set(!blacklistOpen())"
      >
        Blacklist
        <mat-icon
          iconPositionEnd
          [svgIcon]="blacklistOpen() ? 'heroicons_outline:chevron-up' : 'heroicons_outline:chevron-down'"
        />
      </button>
    </div>
    @if (blacklistOpen()) {
      <p class="px-4 pb-3">Blacklist disallows certain pairs from trading.</p>
      @if (account().blacklist?.length === 0) {
        <p class="px-4 pb-3 text-secondary">No blacklisted pairs defined</p>
      }
      <pair-list kind="blacklist" [account]="account()" />
    }
  `,
  host: { class: 'card block overflow-hidden' },
})
export class PairListsCardComponent {
  readonly account = input.required<ExchangeAccount>();

  /**
   * Closing removes the blacklist's component instead of hiding it, so text left in its search
   * field is gone when it is opened again. It starts closed, and the choice isn't kept beyond this
   * card.
   */
  protected readonly blacklistOpen = signal(false);
}
