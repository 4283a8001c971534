/*
 * Lists the indicators on offer, sorted and filtered by what `StrategyScreen` remembers, and
 * passes changed parameters to `StrategyEditor`. The list is derived in two steps, sorting and
 * then searching, so typing a search term doesn't sort again. This component writes no record: a
 * new value goes to the editor as a replaced indicator.
 */
import { Component, computed, inject } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { MatTooltip } from '@angular/material/tooltip';
import { AlertComponent } from '../../kit/alert/alert.component';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import { TipDirective } from '../../kit/tip/tip.directive';
import { StrategyEditor } from '../editing/strategy-editor';
import { StrategyScreen } from '../editing/strategy-screen';
import type { Indicator, IndicatorInput } from '../../records/strategy';

/** Picks the indicators that the strategy's rules may look at, and sets their parameters. */
@Component({
  selector: 'indicators-tab',
  imports: [
    AlertComponent,
    KeepsFocusDirective,
    MatButtonModule,
    MatFormFieldModule,
    MatIcon,
    MatInput,
    MatTooltip,
    TipDirective,
  ],
  templateUrl: './indicators-tab.component.html',
  host: { class: '@container flex flex-col gap-6 p-4 sm:p-6' },
})
export class IndicatorsTabComponent {
  protected readonly screen = inject(StrategyScreen);
  protected readonly editor = inject(StrategyEditor);

  /**
   * `toSorted` returns a new array; sorting in place would reorder the one held in the editor's
   * signal.
   */
  private readonly sortedIndicators = computed(() => {
    const direction = this.screen.indicatorSortAZ() ? 1 : -1;
    return this.editor
      .indicators()
      .toSorted((one, other) => direction * (one.name ?? '').localeCompare(other.name ?? ''));
  });
  /**
   * An empty term matches every name, but an indicator without a name is left out whatever the
   * term.
   */
  protected readonly found = computed(() => {
    const term = this.screen.indicatorSearchTerm().toLowerCase();
    return this.sortedIndicators().filter(({ name }) => name?.toLowerCase().includes(term));
  });

  /** The strategy holds a copy of the indicator: other strategies keep the usual value. */
  protected setParameter(indicator: Indicator, changed: IndicatorInput, field: HTMLInputElement): void {
    const text = field.value.trim();
    // For an integer range "14.6" becomes 15, and "abc" becomes NaN, which puts the former value
    // back into the field. Other types keep their text as a string.
    const value = changed.type === 'integer_range' ? Math.round(Number(text)) : text;
    const isValue = text !== '' && !Number.isNaN(value);
    field.value = String(isValue ? value : (changed.defaultValue ?? '')); // it shows what counts
    if (!isValue) return;
    // The parameter is found by identity, so `changed` must be an element of this indicator's own
    // `optInputs`; a copy would match none and nothing would change.
    const optInputs = indicator.optInputs!.map((one) =>
      one === changed ? { ...one, defaultValue: value } : one,
    );
    this.editor.replaceIndicator({ ...indicator, optInputs });
  }
}
