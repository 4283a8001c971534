import { afterNextRender, Component, computed, input, viewChildren } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatSelect, MatSelectModule } from '@angular/material/select';
import type { Indicator } from '../../records/strategy';
import type { ConditionForm } from '../editing/strategy-form';

export interface Choice {
  label: string;
  value: string;
}

/** One condition: what is looked at, how, and what it is compared with. */
@Component({
  selector: 'app-rule-leaf',
  imports: [MatFormFieldModule, MatInput, MatSelectModule, ReactiveFormsModule],
  templateUrl: './rule-leaf.component.html',
  host: { class: '@container block' },
})
export class RuleLeafComponent {
  readonly group = input.required<ConditionForm>();
  /** Whether the user has just added it, and goes on here. */
  readonly added = input(false);
  readonly indicators = input<Indicator[]>([]);
  readonly candles = input<Choice[]>([]);
  readonly operators = input<Choice[]>([]);
  readonly types = input<Choice[]>([]);

  /** What a rule can look at. */
  protected readonly references = computed(() => [
    { label: 'Candlestick data', choices: this.candles() },
    {
      label: 'Indicators in use',
      choices: this.indicators().map(({ _id, name }) => ({ label: name, value: _id })),
    },
  ]);

  private readonly choices = viewChildren(MatSelect);

  constructor() {
    afterNextRender(() => {
      if (this.added()) this.choices()[0].focus();
    });
  }

  /** A number that stays behind would be read as the id of an indicator. */
  protected forgetValue(): void {
    this.group().controls.compare_to.controls.value.reset('');
  }
}
