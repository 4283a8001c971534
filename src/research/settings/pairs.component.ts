/*
 * Shows one list of pairs and lets the user remove pairs or search for more. The component keeps
 * only the typed text: the pairs come in as an input, and changes go to the shared settings
 * together with the name of the list. Typing narrows the suggestions, choosing one fills the
 * field, and submitting the form adds what the field holds.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatTooltip } from '@angular/material/tooltip';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import type { PairRef } from '../../records/exchange';
import { ResearchSettings, type PairList } from '../research-settings';

/** Pairs of one of the account's lists, with a search for more of them. */
@Component({
  selector: 'research-pairs',
  imports: [
    CoinIconComponent,
    KeepsFocusDirective,
    MatAutocompleteModule,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatTooltip,
  ],
  template: `
    @if (pairs().length) {
      <ul kitKeepsFocus class="max-h-80 overflow-x-hidden overflow-y-auto" [attr.aria-label]="label()">
        @for (pair of pairs(); track pair.left + '/' + pair.right) {
          <li class="flex items-center gap-3 border-t py-0.5">
            <coin-icon [currency]="pair.left" />
            <span class="grow font-medium">{{ pair.left }}/{{ pair.right }}</span>
            <button
              class="dense text-loss"
              matIconButton
              matTooltip="Remove"
              [attr.aria-label]="'Remove ' + pair.left + '/' + pair.right"
              (click)="settings.removePair(list(), pair)"
            >
              <mat-icon svgIcon="heroicons_outline:trash" />
            </button>
          </li>
        }
      </ul>
    }
    <form class="mt-3 flex items-center gap-2" (submit)="$event.preventDefault(); add()">
      <mat-form-field class="dense grow">
        <input
          #field
          autocomplete="off"
          matInput
          spellcheck="false"
          [attr.aria-label]="label() + ': search pairs'"
          [matAutocomplete]="found"
          [placeholder]="'Search pairs (e.g. ' + example() + ')'"
          [value]="typed()"
          (input)="typed.set(field.value)"
        />
      </mat-form-field>
      <mat-autocomplete #found="matAutocomplete" (optionSelected)="typed.set($event.option.value)">
        @if (suggestions().length) {
          <mat-optgroup [label]="'Pairs from ' + settings.exchange()?.name">
            @for (pair of suggestions(); track pair) {
              <mat-option [value]="pair">
                <span class="flex items-center gap-3"><coin-icon [currency]="pair" />{{ pair }}</span>
              </mat-option>
            }
          </mat-optgroup>
        }
      </mat-autocomplete>
      <button
        matIconButton
        matTooltip="Add"
        type="submit"
        [attr.aria-label]="label() + ': add'"
        [disabled]="!typed().trim()"
      >
        <mat-icon svgIcon="heroicons_outline:plus-circle" />
      </button>
    </form>
  `,
  host: { class: 'block' },
})
export class ResearchPairsComponent {
  protected readonly settings = inject(ResearchSettings);

  /**
   * Tells the settings which list to change. It does not select what is shown, so it has to match
   * the pairs passed in beside it.
   */
  readonly list = input.required<PairList>();
  readonly label = input.required<string>();
  readonly example = input.required<string>();
  readonly pairs = input.required<readonly PairRef[]>();

  /**
   * Written by typing and by choosing a suggestion. A choice only fills the field, and the pair is
   * not added before the form is submitted.
   */
  protected readonly typed = signal('');
  /**
   * Pairs that begin with the typed text and are paid in the stake currency. With "bt" typed and
   * USDT as stake, "BTC/USDT" is suggested and "BTC/EUR" is not. Without a stake currency the
   * second condition falls away.
   */
  protected readonly suggestions = computed(() => {
    const wanted = this.typed().toLowerCase();
    // The ending is compared with regard to case, so a stake entered as "usdt" has to be raised to
    // match "BTC/USDT".
    const stake = this.settings.overrides().stake_currency.toUpperCase();
    // An empty text is the beginning of every pair, so without this an empty field would suggest
    // the whole list.
    if (!wanted) return [];
    return this.settings
      .pairs()
      .filter((pair) => pair.toLowerCase().startsWith(wanted) && (!stake || pair.endsWith(`/${stake}`)));
  });

  /**
   * Hands the text over as typed. If it is not added, it stays in the field for the user to
   * correct.
   */
  protected async add(): Promise<void> {
    const typed = this.typed();
    const added = await this.settings.addPair(this.list(), typed);
    // The user may go on typing while the pair is being added. The field is cleared only if it
    // still holds the text that was sent, so newer input is not lost.
    if (added && this.typed() === typed) this.typed.set('');
  }
}
