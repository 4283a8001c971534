/*
 * Checks the change between two figures, the settings summary and the rule editor. The first two
 * are plain functions fed with tables or partial records. The editor tests build a real form, hand
 * it to the component and then look at the form, since that is where the component leaves its
 * results.
 */
import { FormBuilder, type FormGroup } from '@angular/forms';
import { TestBed } from '@angular/core/testing';
import { provideApp } from '../testing/app';
import { changeOf } from './backtest-report/change';
import { summarize } from './overview/settings-summary';
import { RuleGroupComponent } from './rules/rule-group.component';
import { RuleLeafComponent } from './rules/rule-leaf.component';
import { jsonToRuleForm } from './editing/strategy-form';
import type { RuleGroup, Strategy } from '../records/strategy';

// The change is relative to the size of the earlier figure: from 0.05 to 0.06 is 0.01 / 0.05, so
// 20 percent. From -0.1 to 0.05 is 0.15 / 0.1, and the sign stays positive because things got
// better. With zero or nothing to compare with, there is no result.
it.each([
  [0.06, 0.05, '20.00'],
  [80, 100, '-20.00'],
  [0.05, -0.1, '150.00'],
  [0.05, 0, undefined],
  [0.05, undefined, undefined],
  [undefined, 0.05, undefined],
])('tells how %s differs from %s', (now, before, change) => {
  expect(changeOf(now, before)).toBe(change);
});

it('names the settings as they are meant, a missing one too', () => {
  // Keeps the values alone, so the expected lists below depend on the order of the rows.
  const values = (strategy: Partial<Strategy>) => summarize(strategy as Strategy).map(({ value }) => value);
  expect(values({})).toEqual(['—%', '—', 'No', 'No', '—', 'No', 'No', '30']);
  const set = {
    stoploss: -0.075,
    interval: '4h',
    exit_profit_only: true,
    exit_profit_offset: 0.5,
    max_open_trades: -1,
    startup_candle_count: 0,
  };
  // -1 open trades reads as a word, and 0 startup candles must not fall back to 30.
  expect(values(set)).toEqual(['-7.5%', '4h', 'Yes (0.5%)', 'No', 'Unlimited', 'No', 'No', '0']);
});

describe('the rule editor', () => {
  // `provideApp` has to come before the first component is created, as the test bed can't be
  // configured after that. The group is returned too, so that a test can inspect what the editor
  // did to it.
  function edit(rules: RuleGroup) {
    provideApp();
    const fixture = TestBed.createComponent(RuleGroupComponent);
    const group = jsonToRuleForm(TestBed.inject(FormBuilder).nonNullable, rules);
    fixture.componentRef.setInput('group', group);
    return { group, editor: fixture.componentInstance };
  }

  it('adds and removes rules in the form itself, which then counts as changed', () => {
    const { group, editor } = edit({ logic: 'AND', conditions: [] });
    editor.addLeaf();
    expect([group.dirty, group.valid]).toEqual([true, false]);
    editor.removeChild(0);
    // Valid again because the blank condition is gone, yet still dirty: taking a rule back doesn't
    // undo the mark.
    expect([group.dirty, group.valid]).toEqual([true, true]);
    editor.addGroup();
    expect(group.value).toEqual({ logic: 'AND', conditions: [{ logic: 'AND', conditions: [] }] });
  });

  it('adds nothing to a group that has no place for conditions', () => {
    const { group, editor } = edit({ logic: 'AND', conditions: [] });
    // The cast is needed because the typed form doesn't allow a required control to be removed.
    (group as FormGroup).removeControl('conditions');
    editor.addLeaf();
    expect(group.value).toEqual({ logic: 'AND' });
  });

  it('asks for the other side anew when it is of another kind', async () => {
    provideApp();
    const fixture = TestBed.createComponent(RuleLeafComponent);
    const compare_to = { type: 'number', value: 30 } as const;
    const rule = jsonToRuleForm(TestBed.inject(FormBuilder).nonNullable, {
      indicator: 'close',
      condition: '>',
      compare_to,
    });
    fixture.componentRef.setInput('group', rule);
    // With a single type on offer, the first option in the open list is bound to be "Indicator".
    fixture.componentRef.setInput('types', [{ label: 'Indicator', value: 'indicator' }]);
    await fixture.whenStable();
    (fixture.nativeElement.querySelector('[aria-label=Type]') as HTMLElement).click();
    await fixture.whenStable();
    // The options are drawn in an overlay outside the component, so they are looked up in the
    // whole document, and after the wait that lets the panel open.
    document.querySelector<HTMLElement>('mat-option')!.click();
    // The 30 must be gone: left in place, it would pass for an indicator's id, and the form would
    // wrongly be valid.
    expect(rule.value.compare_to).toEqual({ type: 'indicator', value: '' });
    expect(rule.valid).toBe(false);
  });
});
