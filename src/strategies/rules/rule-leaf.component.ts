import { Component, computed, input } from '@angular/core';
import { ReactiveFormsModule, type FormGroup } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import type { Indicator } from '../../records/strategy';

export interface Choice {
  label: string;
  value: string;
}

/** One condition: what is looked at, how, and what it is compared with. */
@Component({
  selector: 'app-rule-leaf',
  imports: [MatFormFieldModule, MatInput, MatSelectModule, ReactiveFormsModule],
  templateUrl: './rule-leaf.component.html',
})
export class RuleLeafComponent {
  readonly group = input.required<FormGroup>();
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

  /** A number that stays behind would be read as the id of an indicator. */
  protected forgetValue(): void {
    this.group().get('compare_to.value')?.reset('');
  }
}
