import { Component, input, output } from '@angular/core';
import { MatFormField, MatInput, MatSuffix } from '@angular/material/input';
import { MatIcon } from '@angular/material/icon';

/** A number on one line with its name; an emptied field is null. */
@Component({
  selector: 'number-setting',
  imports: [MatFormField, MatIcon, MatInput, MatSuffix],
  template: `
    <label class="flex items-center gap-3">
      <mat-icon class="size-5 shrink-0 text-secondary" [svgIcon]="'heroicons_outline:' + icon()" />
      <span class="min-w-0 grow">{{ label() }}</span>
      <mat-form-field class="w-36 shrink-0 dense">
        <input
          #field
          class="text-end"
          matInput
          type="number"
          [attr.max]="max()"
          [attr.min]="min()"
          [placeholder]="placeholder()"
          [step]="step()"
          [value]="value()"
          (input)="changed.emit(field.value === '' ? null : field.valueAsNumber)"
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
