/*
 * Edits one group of rules directly in the form it is given, so there is no output to listen to:
 * whoever holds that form sees the changes at once. Adding and removing both go through
 * `conditions()` and then mark the group as changed. Children are either conditions or groups,
 * told apart by `asGroup`. Names for them come from the same helpers that the overview card uses.
 */
import { afterNextRender, Component, inject, input, viewChild } from '@angular/core';
import { FormArray, FormBuilder, ReactiveFormsModule, type FormGroup } from '@angular/forms';
import { MatButtonModule } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatSelect, MatSelectModule } from '@angular/material/select';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import { LoggerService } from '../../kit/logger/logger.service';
import { TipDirective } from '../../kit/tip/tip.directive';
import { jsonToRuleForm, type ConditionForm, type RuleGroupForm } from '../editing/strategy-form';
import { getCompareToLabel, getIndicatorName, getOperatorName } from '../overview/rule-names';
import { candleAliasMap } from '../strategy-options';
import type { Indicator, RuleCondition, RuleNode } from '../../records/strategy';
import { RuleLeafComponent, type Choice } from './rule-leaf.component';

const OPERATORS: Choice[] = [
  { label: 'Greater than (>)', value: '>' },
  { label: 'Greater or equal (>=)', value: '>=' },
  { label: 'Less than (<)', value: '<' },
  { label: 'Less or equal (<=)', value: '<=' },
  { label: 'Equal (==)', value: '==' },
  { label: 'Not equal (!=)', value: '!=' },
  { label: 'Crossed above', value: 'crossed_above' },
  { label: 'Crossed below', value: 'crossed_below' },
];

/** Conditions joined by AND or OR, with groups of their own among them, as deep as somebody likes. */
@Component({
  selector: 'app-rule-group',
  imports: [
    KeepsFocusDirective,
    MatButtonModule,
    MatFormFieldModule,
    MatIcon,
    MatSelectModule,
    ReactiveFormsModule,
    RuleLeafComponent,
    TipDirective,
  ],
  templateUrl: './rule-group.component.html',
  host: { class: 'block' },
})
export class RuleGroupComponent {
  private readonly logger = inject(LoggerService);
  /**
   * Controls built by the non-nullable builder go back to their initial value on a reset instead
   * of to null.
   */
  private readonly forms = inject(FormBuilder).nonNullable;

  readonly group = input.required<RuleGroupForm>();
  /** Whether the user has just added it, and goes on here. */
  readonly added = input(false);
  readonly indicators = input<Indicator[]>([]);

  /**
   * The keys of the map serve as values and its names as labels, which matches `getIndicatorName`:
   * it looks a stored reference up among those keys first.
   */
  protected readonly candles: Choice[] = Object.entries(candleAliasMap).map(([value, label]) => ({
    label,
    value,
  }));
  protected readonly operators = OPERATORS;
  protected readonly types: Choice[] = [
    { label: 'Number', value: 'number' },
    { label: 'Indicator', value: 'indicator' },
  ];

  /** What was added last. */
  protected latest?: FormGroup;
  /**
   * Finds the first select in this component's own template. Reading it before the view exists
   * throws, hence the wait in the constructor.
   */
  private readonly logic = viewChild.required(MatSelect);

  constructor() {
    // While the constructor runs, the inputs are not set and the select is not rendered. This
    // callback runs once, after the next render, when both can be read.
    afterNextRender(() => {
      if (this.added()) this.logic().focus();
    });
  }

  /** Of a group without any, a list that belongs to no form. */
  conditions(): FormArray<FormGroup> {
    // `get` gives null for a control that isn't there. The fallback is a new array on each call,
    // so whatever is pushed to it is gone afterwards and the group stays as it was.
    return (this.group().get('conditions') as FormArray<FormGroup> | null) ?? new FormArray<FormGroup>([]);
  }

  /**
   * Looks at the controls and not at the value, so a group whose `logic` is empty still counts as
   * a group.
   */
  protected asGroup(child: FormGroup): RuleGroupForm | undefined {
    return 'logic' in child.controls ? (child as RuleGroupForm) : undefined;
  }

  /** Tells the buttons that remove apart, for whoever doesn't see beside what they stand. */
  protected nameOf(child: FormGroup): string {
    if (this.asGroup(child)) return 'the whole group';
    const { indicator, condition, compare_to } = (child as ConditionForm).getRawValue() as RuleCondition;
    const known = this.indicators();
    // Without an indicator there is nothing to name yet, and the result is empty even if an
    // operator has been picked.
    if (!indicator) return '';
    return `${getIndicatorName(indicator, known)} ${getOperatorName(condition)} ${getCompareToLabel(compare_to, known)}`;
  }

  /**
   * An empty node has no `logic`, so it becomes a condition with blank fields, and the form is
   * invalid until they are filled in.
   */
  addLeaf(): void {
    this.logger.trace('addLeaf called');
    this.add({} as RuleNode);
  }

  /**
   * Unlike a new condition, an empty group leaves the form valid.
   */
  addGroup(): void {
    this.logger.trace('addGroup called');
    this.add({ logic: 'AND', conditions: [] });
  }

  removeChild(place: number): void {
    this.logger.trace('removeChild called', place);
    this.conditions().removeAt(place);
    // `removeAt` updates value and validity but not the dirty flag. Without this line the form
    // would still count as untouched; the mark also travels up to the parent forms.
    this.group().markAsDirty();
  }

  /**
   * The same object goes into `latest` and into the list, so the new child can be recognised by
   * identity. It is set before the push, so it already fits when the list changes.
   */
  private add(node: RuleNode): void {
    this.latest = jsonToRuleForm(this.forms, node);
    this.conditions().push(this.latest);
    this.group().markAsDirty();
  }
}
