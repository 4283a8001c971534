import { Component, computed, inject, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { StrategyEditor } from '../editing/strategy-editor';
import type { RuleCondition, RuleGroup } from '../../records/strategy';
import { nameIndicator, nameOperand, nameOperator } from './rule-names';

/** The stored rules of one side in a few words; groups inside are only counted. */
@Component({
  selector: 'rules-card',
  imports: [MatIcon],
  template: `
    <h3 class="heading flex items-center gap-2">
      <mat-icon class="size-5" [class]="look().tone" [svgIcon]="look().icon" />{{ look().title }}
    </h3>
    <div class="card grow px-4 py-3">
      @if (rules().length) {
        <p class="text-xs font-medium text-secondary">{{ group()?.logic || 'AND' }}</p>
        <ul>
          @for (rule of rules(); track $index) {
            <li class="flex flex-wrap items-center gap-x-2 pt-2">
              <span class="dot" [class]="rule.isGroup ? 'text-primary' : look().tone"></span>
              <span class="font-medium">{{ rule.subject }}</span>
              <span class="text-secondary">{{ rule.operator }}</span>
              <span class="font-medium">{{ rule.other }}</span>
            </li>
          }
        </ul>
      } @else {
        <p class="text-secondary italic">No {{ side() }} rules configured</p>
      }
    </div>
  `,
  host: { class: 'flex flex-col' },
})
export class RulesCardComponent {
  private readonly editor = inject(StrategyEditor);

  readonly side = input.required<'buy' | 'sell'>();
  readonly group = input<RuleGroup>();

  protected readonly look = computed(() =>
    this.side() === 'buy'
      ? { title: 'Buy Rules', icon: 'heroicons_outline:arrow-up', tone: 'text-profit' }
      : { title: 'Sell Rules', icon: 'heroicons_outline:arrow-down', tone: 'text-loss' },
  );
  protected readonly rules = computed(() => {
    const known = [...this.editor.indicatorsSelected(), ...this.editor.indicators()];
    return (this.group()?.conditions ?? []).map((node) => {
      if ('logic' in node && node.logic) {
        const count = node.conditions?.length ?? 0;
        return { isGroup: true, subject: `Group (${node.logic}, ${count} rules)`, operator: '', other: '' };
      }
      const { indicator, condition, compare_to } = node as RuleCondition;
      return {
        isGroup: false,
        subject: nameIndicator(indicator, known),
        operator: nameOperator(condition),
        other: nameOperand(compare_to, known),
      };
    });
  });
}
