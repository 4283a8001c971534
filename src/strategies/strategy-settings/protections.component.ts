/*
 * Shows each protection of the strategy with a switch and inputs for its parameters. Two sources
 * meet here: titles, descriptions and the choice of fields come from the loaded strategy, while
 * the inputs are bound to the editor's form. They are matched by position, so the form array must
 * keep the order and length of the loaded protections. Typing changes the form alone, which keeps
 * the set of inputs steady.
 */
import { Component, computed, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatFormField, MatInput, MatLabel, MatSuffix } from '@angular/material/input';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { SettingsSectionComponent } from '../../kit/settings/settings-section.component';
import { StrategyEditor } from '../editing/strategy-editor';
import { describeProtection } from './protection-fields';

/** What makes the strategy's traders pause. */
@Component({
  selector: 'strategy-protections',
  imports: [
    MatFormField,
    MatInput,
    MatLabel,
    MatSlideToggle,
    MatSuffix,
    ReactiveFormsModule,
    SettingsSectionComponent,
  ],
  template: `
    <kit-settings-section
      heading="Protections"
      text="Protections will protect your strategy from unexpected events and market conditions by temporarily stop trading for either one pair, or for all pairs. All protection end times are rounded up to the next candle to avoid sudden, unexpected intra-candle buys."
    >
      <ul class="flex flex-col gap-4">
        @for (protection of protections(); track $index) {
          <li class="card p-4" [formGroup]="forms().controls[$index]">
            <div class="flex items-start gap-4">
              <div class="grow">
                <p class="font-medium">{{ protection.title }}</p>
                <p class="mt-0.5 text-secondary">{{ protection.description }}</p>
              </div>
              <mat-slide-toggle formControlName="enabled" [aria-label]="protection.title" />
            </div>
            @if (protection.fields.length) {
              <div class="mt-4 grid grid-cols-2 gap-4 @4xl:grid-cols-4">
                @for (field of protection.fields; track field.name) {
                  <mat-form-field>
                    <mat-label>{{ field.label }}</mat-label>
                    <input matInput inputmode="decimal" [formControlName]="field.name" />
                    <span matTextSuffix class="text-secondary">{{ field.unit }}</span>
                  </mat-form-field>
                }
              </div>
            }
          </li>
        } @empty {
          <li class="card p-4 text-secondary">This strategy has no protections.</li>
        }
      </ul>
    </kit-settings-section>
  `,
  host: { class: 'block' },
})
export class ProtectionsComponent {
  private readonly editor = inject(StrategyEditor);

  /**
   * The form groups that the rows bind to by index. Each needs a control called enabled and one
   * for every field that describeProtection returns, or the binding fails.
   */
  protected readonly forms = computed(() => this.editor.strategiesForm().controls.protections);
  /**
   * Follows loaded() and not the form, so an input that is emptied while typing stays on the page.
   * A parameter that is missing, empty or zero in the loaded strategy gets no input, and a type
   * that is not known is shown as 'No title'.
   */
  protected readonly protections = computed(() => this.editor.loaded().protections.map(describeProtection));
}
