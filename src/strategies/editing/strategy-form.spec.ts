/*
 * Checks how a strategy is edited and saved, using plain objects and no rendered component. The
 * first half turns one stored record into a form through `bodyOf` and `buildStrategyForm`, then
 * reads it back or asks whether it is valid. The second half plays two windows against each other:
 * `StrategyDraft` decides whether local edits survive a newer record, while `mergeStrategy` and
 * `findClashes` compare three versions, namely the edited one, the one the editing began with and
 * the one stored now. The fixtures are shared by the tests, which spread them into new objects.
 */
import type { Strategy } from '../../records/strategy';
import { findClashes, mergeStrategy } from './merge-strategy';
import { StrategyDraft } from './strategy-draft';
import { bodyOf, buildStrategyForm, readStrategyForm, whatIsMissing } from './strategy-form';

const RSI = { _id: 'rsi', name: 'RSI', alias: 'rsi' };
const rule = (indicator: string) => ({
  indicator,
  condition: '<',
  compare_to: { type: 'number', value: 30 },
});
/**
 * The odd values are needed by the first test: a required profit of 0, a search range mixing a
 * fraction with a string, an extra `kind` key and no `sellwhen` at all. They don't fit the type,
 * hence the cast through `unknown`.
 */
const strategy = {
  _id: 'a',
  name: 'Dip "buyer" <b>',
  templateId: 't',
  interval: '2h',
  stoploss: -0.1,
  exit_profit_offset: '',
  minimal_roi: [{ minutes: 0, profit: 4 }],
  protections: [{ enabled: true, type: 'stoplossGuard', required_profit: 0 }],
  indicators: [{ ...RSI, hyperopt: [{ min: 14.6, max: '30', default: 7.5, kind: 'x' }] }],
  buywhen: { logic: 'OR', conditions: [rule('rsi'), { logic: 'AND', conditions: [] }] },
  updatedAt: '2026-01-01T00:00:00.000Z',
} as unknown as Strategy;

// Rounding touches numbers only: 14.6 becomes 15 and 7.5 becomes 8, while the string '30' fails
// `Number.isFinite` and passes through. A required profit of 0 turns into null because
// `protectionOf` uses `||` there, unlike its other fields. Since the bodies are compared as JSON
// text, the order of their keys counts too.
it('sends an untouched strategy as it was stored, with whole numbers for parameter searches', () => {
  const body = readStrategyForm(buildStrategyForm(bodyOf(strategy)), strategy.indicators);
  expect(JSON.stringify(body)).toBe(JSON.stringify(bodyOf(strategy))); // drafts are compared like this
  const { updatedAt: _, protections: __, indicators: ___, ...same } = strategy;
  expect(body).toMatchObject(same);
  expect(body.sellwhen).toEqual({ logic: 'AND', conditions: [] });
  expect(body.protections[0].required_profit).toBeNull();
  expect(body.indicators[0].hyperopt).toEqual([{ min: 15, max: '30', default: 8, kind: 'x' }]);
});

// `bodyOf` puts an empty string in place of what is undefined, and `required` then rejects it.
// `numeric` lets an empty value pass, so it wouldn't stop the stop-loss alone.
it('leaves an interval and a stop-loss open that nobody has chosen', () => {
  const { controls } = buildStrategyForm(bodyOf({ ...strategy, interval: undefined, stoploss: undefined }));
  expect([controls.interval.value, controls.interval.valid]).toEqual(['', false]);
  expect([controls.stoploss.value, controls.stoploss.valid]).toEqual(['', false]);
});

// A stop-loss of 0 is a real choice, and `required` accepts it. Two blanks also get past
// `required`, and `Number('  ')` is 0, so only the `trim` in `numeric` turns them down. '-0,1'
// fails because `Number` makes NaN of it.
it.each([
  ['-0.05', true],
  [0, true],
  ['', false],
  ['-0,1', false],
  ['  ', false],
])('takes a stop-loss of "%s": %s', (stoploss, valid) => {
  // Everything else in this form is valid, so the validity of the whole form hangs on the
  // stop-loss alone.
  const form = buildStrategyForm(bodyOf(strategy));
  form.controls.stoploss.setValue(stoploss);
  expect(form.valid).toBe(valid);
});

// The empty value sits in a condition two groups down. Its `required` error makes each group above
// it invalid, up to `buywhen`, which `whatIsMissing` looks at first.
it('is invalid while a rule of any depth lacks a part', () => {
  const incomplete = { ...rule('rsi'), compare_to: { type: 'number', value: '' } };
  const buywhen = { logic: 'AND', conditions: [{ logic: 'OR', conditions: [incomplete] }] };
  expect(whatIsMissing(buildStrategyForm(bodyOf({ ...strategy, buywhen } as Strategy)))).toContain(
    'buy rule',
  );
});

describe('a draft, when somebody else saves the strategy', () => {
  const later = '2026-01-02T00:00:00.000Z';
  const renamed = { ...strategy, name: 'Renamed', updatedAt: later };

  // `outlasts` answers true when the draft is kept. A record differing only in `last` and
  // `updatedAt` doesn't replace it, nor does one with an older `updatedAt`, even under another
  // name. Once the form is dirty, the renamed newer record no longer replaces it either.
  it('gives way as long as nothing was typed, and only to other values', () => {
    const draft = new StrategyDraft(strategy);
    expect(draft.outlasts({ ...strategy, last: {}, updatedAt: later })).toBe(true);
    expect(draft.outlasts(renamed)).toBe(false);
    expect(draft.outlasts({ ...renamed, updatedAt: '2025-01-01T00:00:00.000Z' })).toBe(true);
    draft.form.markAsDirty();
    expect(draft.outlasts(renamed)).toBe(true);
  });

  // `removeAt` changes the value but leaves the form pristine. Such a draft counts as unedited, so
  // it yields even to the record it was built from.
  it('gives way when somebody has changed their mind about what does not count as an edit', () => {
    const draft = new StrategyDraft(strategy);
    draft.form.controls.minimal_roi.removeAt(0);
    expect(draft.outlasts(strategy)).toBe(false);
  });
});

describe('a save, after another window has saved the same strategy', () => {
  const none = { logic: 'AND' as const, conditions: [] };
  const before = bodyOf(strategy);

  it('sends the own edits, and else what has been stored meanwhile', () => {
    const stored = { ...before, name: 'Renamed', buywhen: none };
    const sellwhen = { ...none, logic: 'OR' as const };
    const edited = { ...before, stoploss: '-0.2', sellwhen };
    expect(mergeStrategy(edited, before, stored)).toEqual({ ...stored, stoploss: '-0.2', sellwhen });
  });

  // Starting from a, b, c, this window drops b and adds d, while the other drops c and adds e.
  // Both removals hold and both additions stay: the result follows the stored order, a and e, with
  // the own new pick d at the end.
  it('picks and drops each indicator as it was picked or dropped last', () => {
    const named = (...ids: string[]) => ids.map((_id) => ({ ...RSI, _id }));
    const [first, edited, stored] = [named('a', 'b', 'c'), named('a', 'c', 'd'), named('a', 'b', 'e')].map(
      (indicators) => ({ ...before, indicators }),
    );
    edited.indicators[0] = { ...edited.indicators[0], alias: 'changed' };
    const { indicators } = mergeStrategy(edited, first, stored);
    expect(indicators.map(({ _id, alias }) => `${_id} ${alias}`)).toEqual(['a changed', 'e rsi', 'd rsi']);
  });

  // The protections are told apart by `type`. On the first, each window has changed another field,
  // so the result carries both: `enabled` false from the stored one and `trade_limit` 15 from the
  // edited one.
  it('leaves each protection as it was set last, field by field', () => {
    const [guard, pairs] = [
      before.protections[0],
      { ...before.protections[0], type: 'lowProfitPairs' as const },
    ];
    const protections = (...list: object[]) => ({ ...before, protections: list }) as typeof before;
    const edited = protections({ ...guard, trade_limit: 15 }, { ...pairs, enabled: false });
    const stored = protections({ ...guard, enabled: false }, pairs);
    expect(mergeStrategy(edited, protections(guard, pairs), stored).protections).toEqual([
      { ...guard, enabled: false, trade_limit: 15 },
      { ...pairs, enabled: false },
    ]);
  });

  // The merge must start from `draft.before` as `drop` has left it. Against a base that still held
  // the indicator, the new pick would look like an old one removed elsewhere, and would vanish as
  // c does above.
  it('lets an indicator be picked again that another window has taken out', () => {
    const draft = new StrategyDraft(strategy);
    const stored = { ...before, indicators: [] };
    draft.drop(stored);
    expect(draft.indicators()).toEqual([]);
    draft.indicators.set(strategy.indicators);
    expect(mergeStrategy(draft.read(), draft.before, stored).indicators).toHaveLength(1);
  });

  // A clash needs a field that both sides moved away from `before`, to different values. The
  // answer holds the stored side's value under the field's name: with a profit of 4 changed to 11
  // here and 33 there, it reports 33.
  it('asks only about what both have changed, and not in the same way', () => {
    const edited = { ...before, buywhen: none };
    expect(findClashes(edited, before, { ...before, sellwhen: { ...none, logic: 'OR' } })).toEqual({});
    expect(findClashes(edited, before, edited)).toEqual({});
    const buywhen = { ...before.buywhen, logic: 'AND' as const };
    expect(findClashes(edited, before, { ...before, buywhen })).toEqual({ buywhen });
    const roi = (profit: number) => ({ ...before, minimal_roi: [{ minutes: 0, profit }] });
    expect(findClashes(roi(11), before, roi(33))).toEqual({ minimal_roi: [{ minutes: 0, profit: 33 }] });
  });
});
