import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatTooltip } from '@angular/material/tooltip';
import { CoinIconComponent } from '../../../core/appearance/coin-icon.component';
import { ConfirmationService } from '../../../kit/confirmation/confirmation.service';
import type { PairRef } from '../../../records/exchange';
import { FailureNotices } from '../../failures';
import { ExchangeEditor } from '../exchange-editor';
import { pairsBeginningWith, readPair } from './pair-search';

/** One of an account's two lists of pairs, with a search for more of them. */
@Component({
  selector: 'pair-list',
  imports: [
    CoinIconComponent,
    MatAutocompleteModule,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatTooltip,
    ReactiveFormsModule,
  ],
  template: `
    <ul class="max-h-80 overflow-y-auto" [attr.aria-label]="'Pairs of the ' + kind()">
      @for (pair of pairs(); track pair.left + '/' + pair.right) {
        <li class="flex items-center gap-3 border-t py-0.5 ps-4 pe-2">
          <coin-icon [currency]="kind() === 'whitelist' ? pair.left : pair.right" />
          <span class="grow font-medium">{{ pair.left }}/{{ pair.right }}</span>
          <button
            matIconButton
            class="dense"
            matTooltip="Remove"
            [attr.aria-label]="'Remove ' + pair.left + '/' + pair.right"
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
          <mat-optgroup [label]="'Pairs from ' + editor.exchange()!.name">
            @for (symbol of searchResult(); track symbol) {
              <mat-option [value]="symbol">
                <span class="flex items-center gap-3"><coin-icon [currency]="symbol" />{{ symbol }}</span>
              </mat-option>
            }
          </mat-optgroup>
        }
      </mat-autocomplete>
      <button
        matIconButton
        type="submit"
        [attr.aria-label]="'Add to the ' + kind()"
        [matTooltip]="'Add to the ' + kind()"
      >
        <mat-icon svgIcon="heroicons_outline:check" />
      </button>
    </form>
  `,
  host: { class: 'block' },
})
export class PairListComponent {
  protected readonly editor = inject(ExchangeEditor);
  private readonly questions = inject(ConfirmationService);
  private readonly failures = inject(FailureNotices);

  readonly kind = input.required<'whitelist' | 'blacklist'>();

  protected readonly pairs = computed(() => this.editor.exchange()![this.kind()] ?? []);
  protected readonly searchBar = new FormControl('', { nonNullable: true });
  private readonly typed = toSignal(this.searchBar.valueChanges, { initialValue: '' });
  protected readonly searchResult = computed(() => pairsBeginningWith(this.typed(), this.editor.pairs()));

  protected async addPair(): Promise<void> {
    const pairs = [...this.pairs(), readPair(this.searchBar.value)];
    const texts = pairs.map(({ left, right }) => `${left}/${right}`);
    try {
      await this.editor.patch({ [this.kind()]: this.kind() === 'whitelist' ? texts : pairs });
      this.searchBar.reset();
    } catch (error) {
      if (error instanceof HttpErrorResponse && error.status === 400) this.explainRefusal();
      else this.failures.tell('The pair could not be added', error);
    }
  }

  protected async removePair({ left, right }: PairRef): Promise<void> {
    const pairs = this.pairs().filter((pair) => pair.left !== left || pair.right !== right);
    try {
      await this.editor.patch({ [this.kind()]: pairs });
    } catch (error) {
      this.failures.tell('The pair could not be removed', error);
    }
  }

  private explainRefusal(): void {
    void this.questions.ask({
      title: 'Bad request',
      message: 'The pair is formed incorrectly or it already exists.',
      icon: { name: 'heroicons_outline:shield-exclamation', tone: 'info' },
      confirm: { label: 'Ok' },
      cancel: { show: false, label: '' },
    });
  }
}
