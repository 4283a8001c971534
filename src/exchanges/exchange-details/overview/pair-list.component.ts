/*
 * Shows the whitelist or the blacklist of an account and changes it through the shared
 * ExchangeEditor. Typed text runs from the form control into a signal and from there into the
 * suggestions, while submitting sends the text as it stands, whether or not it was suggested.
 * Adding and removing both pass through write, which lets only one change per key run at a time.
 * The list itself is read from the account input, so a change appears once the account is updated.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatTooltip } from '@angular/material/tooltip';
import { CoinIconComponent } from '../../../core/appearance/coin-icon.component';
import { NoticesService } from '../../../core/notices/notices.service';
import { ConfirmationService } from '../../../kit/confirmation/confirmation.service';
import { KeepsFocusDirective } from '../../../kit/focus/keeps-focus.directive';
import { TipDirective } from '../../../kit/tip/tip.directive';
import { pairText, type ExchangeAccount, type PairRef } from '../../../records/exchange';
import { ExchangeEditor, type PairListKind } from '../exchange-editor';
import { pairsBeginningWith, readPair } from './pair-search';

/** One of an account's two lists of pairs, with a search for more of them. */
@Component({
  selector: 'pair-list',
  imports: [
    CoinIconComponent,
    KeepsFocusDirective,
    MatAutocompleteModule,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatTooltip,
    ReactiveFormsModule,
    TipDirective,
  ],
  template: `
    <ul kitKeepsFocus class="max-h-80 overflow-y-auto" [attr.aria-label]="'Pairs of the ' + kind()">
      @for (pair of pairs(); track pairText(pair)) {
        <li class="flex items-center gap-3 border-t py-0.5 ps-4 pe-2">
          <coin-icon [currency]="kind() === 'whitelist' ? pair.left : pair.right" />
          <span class="grow font-medium">{{ pairText(pair) }}</span>
          <button
            matIconButton
            class="dense"
            matTooltip="Remove"
            disabledInteractive
            [attr.aria-label]="'Remove ' + pairText(pair)"
            [disabled]="underway().has(pairText(pair))"
            (click)="removePair(pair)"
          >
            <mat-icon svgIcon="heroicons_outline:trash" />
          </button>
        </li>
      }
    </ul>
    <form class="flex items-center gap-2 border-t p-4" (submit)="$event.preventDefault(); addPair()">
      <mat-form-field class="dense grow">
        <input
          matInput
          autocomplete="off"
          spellcheck="false"
          [placeholder]="'Search ' + kind()"
          [attr.aria-label]="'Search ' + kind()"
          [formControl]="searchBar"
          [matAutocomplete]="suggestions"
        />
      </mat-form-field>
      <mat-autocomplete #suggestions="matAutocomplete">
        @if (searchResult().length) {
          <mat-optgroup [label]="'Pairs from ' + account().name">
            @for (symbol of searchResult(); track symbol) {
              <mat-option [value]="symbol">
                <span class="flex items-center gap-3"><coin-icon [currency]="symbol" />{{ symbol }}</span>
              </mat-option>
            }
          </mat-optgroup>
        }
      </mat-autocomplete>
      <button matIconButton type="submit" [tip]="'Add to the ' + kind()">
        <mat-icon svgIcon="heroicons_outline:check" />
      </button>
    </form>
  `,
  host: { class: 'block' },
})
export class PairListComponent {
  private readonly editor = inject(ExchangeEditor);
  private readonly questions = inject(ConfirmationService);
  private readonly notices = inject(NoticesService);

  readonly account = input.required<ExchangeAccount>();
  /**
   * Does three jobs: it is the property of the account to read, the list that the editor is told
   * to change, and a word in the labels.
   */
  readonly kind = input.required<PairListKind>();

  protected readonly pairs = computed(() => this.account()[this.kind()] ?? []);
  /** The pairs that are being added or removed. */
  protected readonly underway = signal<ReadonlySet<string>>(new Set());
  protected readonly searchBar = new FormControl('', { nonNullable: true });
  /**
   * valueChanges doesn't emit the value that a control starts with, so the initial value has to
   * repeat the control's own. The control must be declared above this line, as fields are set up
   * in order.
   */
  private readonly typed = toSignal(this.searchBar.valueChanges, { initialValue: '' });
  protected readonly searchResult = computed(() => pairsBeginningWith(this.typed(), this.editor.pairs()));

  /**
   * A template sees only members of its class, so the imported function is made one.
   */
  protected readonly pairText = pairText;

  protected addPair(): Promise<void> {
    // Kept from before the request, since the field can be edited while the answer is awaited. If
    // "ETH/USDT" is sent and "SOL" is typed meanwhile, the comparison below fails and "SOL" stays.
    // After a failure the text stays as well, ready to be corrected.
    const typed = this.searchBar.value;
    return this.write(typed, async () => {
      try {
        // Text without a slash is sent too: "btc" becomes left "btc" with an empty right side.
        await this.editor.addPair(this.kind(), readPair(typed));
        if (this.searchBar.value === typed) this.searchBar.reset(); // else the next one is being typed
      } catch (error) {
        // A 400 is the server's refusal of this pair and is explained in a dialog; any other
        // failure becomes a notice that carries the error.
        if (error instanceof HttpErrorResponse && error.status === 400) this.explainRefusal();
        else this.notices.failed('The pair could not be added', error);
      }
    });
  }

  protected removePair(pair: PairRef): Promise<void> {
    // Uses the same text that the template looks up in underway, which is what disables this
    // pair's button.
    return this.write(pairText(pair), async () => {
      try {
        await this.editor.removePair(this.kind(), pair);
      } catch (error) {
        this.notices.failed('The pair could not be removed', error);
      }
    });
  }

  /** Once for each pair, however often the button is pressed. */
  private async write(pair: string, change: () => Promise<void>): Promise<void> {
    // The check and the entry below run before the first await, so a second press in the meantime
    // already finds the pair here.
    if (this.underway().has(pair)) return;
    // A signal compares by identity: adding to the existing set would notify nobody, and the
    // buttons would stay enabled.
    this.underway.update((pairs) => new Set([...pairs, pair]));
    // The change has to deal with its own failures, as both callers do. If it threw, the pair
    // would stay underway and be blocked from then on.
    await change();
    // Starts from the set as it is now, not as it was before the wait. With A and B underway, the
    // end of A leaves B in place.
    this.underway.update((pairs) => new Set([...pairs].filter((other) => other !== pair)));
  }

  private explainRefusal(): void {
    // Not awaited, so the pair is released while the dialog is still open. The answer doesn't
    // matter, and there is just the one button.
    void this.questions.ask({
      title: 'Bad request',
      message: 'The pair is formed incorrectly or it already exists.',
      icon: { name: 'heroicons_outline:shield-exclamation', tone: 'info' },
      confirm: { label: 'Ok' },
      cancel: { show: false, label: '' },
    });
  }
}
