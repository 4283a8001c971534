/*
 * Lists the steps of the minimal return as pairs of profit and minutes, and lets lines be added
 * and removed. The form belongs to StrategyEditor: the inputs write straight into its groups, and
 * both buttons call the editor, so no copy of the steps is kept here. Rows are tracked by their
 * form group, so removing one leaves the inputs of the others in place, while $index tells the
 * editor which one to drop. Adding a line also moves the focus, which has to wait for the new row
 * to be drawn.
 */
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  viewChildren,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatFormField, MatInput, MatSuffix } from '@angular/material/input';
import { AlertComponent } from '../../kit/alert/alert.component';
import { SettingsSectionComponent } from '../../kit/settings/settings-section.component';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import { TipDirective } from '../../kit/tip/tip.directive';
import { StrategyEditor } from '../editing/strategy-editor';

/** The profits that are enough to sell, the longer a trade lasts the less. */
@Component({
  selector: 'minimal-roi',
  imports: [
    AlertComponent,
    KeepsFocusDirective,
    MatButton,
    MatFormField,
    MatIcon,
    MatIconButton,
    MatInput,
    MatSuffix,
    ReactiveFormsModule,
    SettingsSectionComponent,
    TipDirective,
  ],
  template: `
    <kit-settings-section
      heading="Minimal Return On Investment"
      text="This defines the minimal ROI a trade should reach before selling, independent from the sell signal. It is of the following format, with the second field being the minutes passed since the trade opened, and the first value being the percentage."
    >
      <div class="card p-4">
        <kit-alert>The calculation does include fees.</kit-alert>
        @if (steps().length) {
          <div class="mt-4 flex gap-2 text-xs text-secondary" aria-hidden="true">
            <span class="grow basis-0">When profit is</span>
            <span class="grow basis-0">In effect after</span>
            <span class="w-10"></span>
          </div>
        }
        <ul kitKeepsFocus>
          @for (step of steps().controls; track step) {
            <li class="mt-2 flex gap-2" [formGroup]="step">
              <mat-form-field class="min-w-0 grow basis-0">
                <input
                  #profit
                  matInput
                  type="number"
                  step="any"
                  aria-label="When profit is"
                  formControlName="profit"
                />
                <span matTextSuffix class="text-secondary">%</span>
              </mat-form-field>
              <mat-form-field class="min-w-0 grow basis-0">
                <input matInput type="number" aria-label="In effect after" formControlName="minutes" />
                <span matTextSuffix class="text-secondary">mins</span>
              </mat-form-field>
              <button
                matIconButton
                type="button"
                tip="Remove"
                [tipOf]="'line ' + ($index + 1)"
                (click)="editor.removeMinimalRoi($index)"
              >
                <mat-icon svgIcon="heroicons_outline:trash" />
              </button>
            </li>
          }
        </ul>
        <button matButton type="button" class="mt-2 -ms-2" (click)="insertLine()">
          <mat-icon svgIcon="heroicons_outline:plus" />Insert a new line
        </button>
      </div>
    </kit-settings-section>
  `,
  host: { class: 'block' },
})
export class MinimalRoiComponent {
  protected readonly editor = inject(StrategyEditor);

  /**
   * Gives the form array itself and not its values. It is worked out again when the editor's form
   * is replaced, as its signal then changes; the template reads length and controls from the array
   * whenever the view is checked.
   */
  protected readonly steps = computed(() => this.editor.strategiesForm().controls.minimal_roi);
  /**
   * The profit inputs in the order of the rows, brought up to date when the view is drawn.
   */
  private readonly profits = viewChildren<ElementRef<HTMLInputElement>>('profit');
  private readonly injector = inject(Injector);

  protected insertLine(): void {
    this.editor.addMinimalRoi();
    // Right after the call above the new input does not exist yet, so the focus waits for the next
    // render; at(-1) then finds the input of the last row. The injector has to be passed because a
    // click handler runs outside an injection context, where afterNextRender would throw.
    afterNextRender(() => this.profits().at(-1)?.nativeElement.focus(), { injector: this.injector });
  }
}
