/*
 * Shows the rule editor for one side of the strategy, with a short explanation above it. The form
 * and the chosen indicators come from the shared `StrategyEditor`, and `side` decides both the
 * wording and which group of the form is edited. The warning about missing indicators blocks
 * nothing: the editor below it stays usable.
 */
import { Component, computed, inject, input } from '@angular/core';
import { AlertComponent } from '../../kit/alert/alert.component';
import { StrategyEditor } from '../editing/strategy-editor';
import { RuleGroupComponent } from './rule-group.component';

/** The conditions under which the strategy buys, or those under which it sells. */
@Component({
  selector: 'rule-tab',
  imports: [AlertComponent, RuleGroupComponent],
  template: `
    @if (!editor.indicatorsSelected().length) {
      <kit-alert type="warning" icon="heroicons_outline:information-circle">
        No indicators selected. Go to the <b class="font-semibold">Indicators</b> tab and pick at least one
        before creating rules.
      </kit-alert>
    }
    <kit-alert type="info">
      Define conditions that trigger a <b class="font-semibold">{{ side() }}</b>
      {{ side() === 'sell' ? ' (exit)' : '' }} signal.
    </kit-alert>
    <section>
      <h3 class="heading">{{ side() === 'buy' ? 'Buy Rules' : 'Sell Rules' }}</h3>
      <div class="card p-4">
        <app-rule-group [group]="group()" [indicators]="editor.indicatorsSelected()" />
      </div>
    </section>
  `,
  host: { class: 'flex max-w-5xl flex-col gap-6 p-4 sm:p-6' },
})
export class RuleTabComponent {
  /**
   * Not provided here, so it is the instance of a surrounding component, shared with whatever else
   * is injected with it there.
   */
  protected readonly editor = inject(StrategyEditor);

  readonly side = input.required<'buy' | 'sell'>();

  /**
   * Passes on the group object itself and no copy of its values, so edits made below land in the
   * editor's form.
   */
  protected readonly group = computed(
    () => this.editor.strategiesForm().controls[this.side() === 'buy' ? 'buywhen' : 'sellwhen'],
  );
}
