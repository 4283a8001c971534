/*
 * Draws a read-only card with the buy or the sell rules of a strategy. The nested tree of
 * conditions and groups is flattened into rows, and each row carries its depth, which the template
 * turns into an indent. Ids and operators become readable words through the helpers in
 * `rule-names`. Everything hangs on signal inputs, so the rows are worked out again when the
 * group, the indicators or `whole` change.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import type { Indicator, RuleCondition, RuleGroup } from '../../records/strategy';
import { getIndicatorName, getCompareToLabel, getOperatorName } from './rule-names';

/**
 * A condition fills `subject`, `operator` and `other`; a group has a subject alone, and the
 * template then leaves the other two places blank.
 */
interface Rule {
  /** How many groups it stands in. */
  depth: number;
  isGroup?: boolean;
  subject: string;
  operator?: string;
  other?: string;
}

/** The rules of one side in a few words; groups inside are only counted unless the whole is wanted. */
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
            <li
              class="flex flex-wrap items-center gap-x-2 pt-2"
              [style.padding-inline-start.rem]="rule.depth"
            >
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
  readonly side = input.required<'buy' | 'sell'>();
  /**
   * May be left out: the card then shows its line about no configured rules.
   */
  readonly group = input<RuleGroup>();
  /** Those that the rules may speak of. */
  readonly indicators = input.required<readonly Indicator[]>();
  /**
   * The transform lets the bare attribute `whole` in a template count as true.
   */
  readonly whole = input(false, { transform: booleanAttribute });

  protected readonly look = computed(() =>
    this.side() === 'buy'
      ? { title: 'Buy Rules', icon: 'heroicons_outline:arrow-up', tone: 'text-profit' }
      : { title: 'Sell Rules', icon: 'heroicons_outline:arrow-down', tone: 'text-loss' },
  );
  protected readonly rules = computed(() => this.describe(this.group()));

  /**
   * Walks the tree depth first. Take the conditions A and an AND group of B and C: with `whole`
   * the rows have the depths 0, 0, 1, 1, without it there are two rows at depth 0. The default
   * `{}` turns a missing group into an empty list.
   */
  private describe(group: Partial<RuleGroup> = {}, depth = 0): Rule[] {
    const known = this.indicators();
    return (group.conditions ?? []).flatMap((node) => {
      // A node with an empty `logic` is treated as a condition, not as a group.
      if ('logic' in node && node.logic) {
        // Counts direct children; a group among them counts as one, whatever it holds.
        const subject = `Group (${node.logic}, ${node.conditions?.length ?? 0} rules)`;
        const inside = this.whole() ? this.describe(node, depth + 1) : [];
        // The group's own row has to come before those inside it, since order and indent are all
        // that show what belongs to it. `flatMap` removes one level, which is enough because the
        // inner call has already returned a flat list.
        return [{ depth, isGroup: true, subject }, ...inside];
      }
      const { indicator, condition, compare_to } = node as RuleCondition;
      return {
        depth,
        subject: getIndicatorName(indicator, known),
        operator: getOperatorName(condition),
        other: getCompareToLabel(compare_to, known),
      };
    });
  }
}
