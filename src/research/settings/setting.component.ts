import { Component, input, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatFormField, MatInput, MatSuffix } from '@angular/material/input';
import { MatIcon } from '@angular/material/icon';

/**
 * A number on one line with its name; an emptied field is null. Bound as a model, which leaves alone what is being
 * typed: a value written back turns "0." into "0", and what follows into another number.
 */
@Component({
  selector: 'number-setting',
  imports: [FormsModule, MatFormField, MatIcon, MatInput, MatSuffix],
  template: `
    <label class="flex items-center gap-3">
      <mat-icon class="size-5 shrink-0 text-secondary" [svgIcon]="'heroicons_outline:' + icon()" />
      <span class="min-w-0 grow">{{ label() }}</span>
      <mat-form-field class="w-36 shrink-0 dense">
        <input
          class="text-end"
          matInput
          type="number"
          [attr.max]="max()"
          [attr.min]="min()"
          [placeholder]="placeholder()"
          [step]="step()"
          [ngModel]="value()"
          (ngModelChange)="changed.emit($event)"
        />
        @if (unit()) {
          <span matTextSuffix>&nbsp;{{ unit() }}</span>
        }
      </mat-form-field>
    </label>
  `,
  host: { class: 'block' },
})
export class NumberSettingComponent {
  readonly label = input.required<string>();
  readonly icon = input.required<string>();
  readonly value = input.required<number | null>();
  readonly placeholder = input('');
  readonly unit = input('');
  readonly min = input<number>();
  readonly max = input<number>();
  readonly step = input(1);
  readonly changed = output<number | null>();
}
