/*
 * Tests the way of a strategy from record to form and back, and what a draft does when a newer
 * record turns up. One fixture with awkward values serves all tests; they spread it into new
 * objects and leave the original alone. The draft tests play the part of a second window by
 * passing in changed copies of the record.
 */
import type { Strategy } from '../../records/strategy';
import { buildStrategyForm, readStrategyForm } from './strategy-form';
import { StrategyDraft } from './strategy-drafts';

const RSI = { _id: 'rsi', name: 'RSI', alias: 'rsi' };
const rule = (indicator: string) => ({
  indicator,
  condition: '<',
  compare_to: { type: 'number', value: 30 },
});
/**
 * Cast by way of `unknown` because it is incomplete and holds values of the wrong type on purpose,
 * such as a text for `max` and an empty `exit_profit_offset`.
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

it('sends an untouched strategy as it was stored, with whole numbers for parameter searches', () => {
  const body = readStrategyForm(buildStrategyForm(strategy), strategy.indicators);
  // These three are taken out because they don't come back as they were: the form has no
  // `updatedAt`, protections are normalised and search ranges are rounded. `toMatchObject` then
  // allows for the defaults that the form adds.
  const { updatedAt: _, protections: __, indicators: ___, ...same } = strategy;
  expect(body).toMatchObject(same);
  expect(body.sellwhen).toEqual({ logic: 'AND', conditions: [] });
  expect(body.protections[0].required_profit).toBeNull();
  // 14.6 becomes 15, and 7.5 rounds up to 8. The text '30' is no finite number to
  // `Number.isFinite`, so it passes through, as does the unknown `kind`.
  expect(body.indicators[0].hyperopt).toEqual([{ min: 15, max: '30', default: 8, kind: 'x' }]);
});

// The empty text fails as a required field. Two blanks get past that check, and `Number` would
// read them as 0, so the numeric check trims first. A decimal comma gives NaN.
it.each([
  ['-0.05', true],
  [0, true],
  ['', false],
  ['-0,1', false],
  ['  ', false],
])('takes a stop-loss of "%s": %s', (stoploss, valid) => {
  const form = buildStrategyForm(strategy);
  form.controls.stoploss.setValue(stoploss);
  expect(form.valid).toBe(valid);
});

it('is invalid while a rule of any depth lacks a part', () => {
  const incomplete = { ...rule('rsi'), compare_to: { type: 'number', value: '' } };
  const buywhen = { logic: 'AND', conditions: [{ logic: 'OR', conditions: [incomplete] }] };
  // The rest of the fixture is valid, so the blank value two groups down is what makes the whole
  // form invalid.
  expect(buildStrategyForm({ ...strategy, buywhen } as Strategy).valid).toBe(false);
});

describe('a draft, when somebody else saves the strategy', () => {
  const later = '2026-01-02T00:00:00.000Z';
  const renamed = { ...strategy, name: 'Renamed', updatedAt: later };

  it('gives way as long as nothing was typed, and only to other values', () => {
    const draft = new StrategyDraft(strategy);
    // `last` is no part of the form, so the newer record shows the same values and the draft may
    // stay.
    expect(draft.outlasts({ ...strategy, last: {}, updatedAt: later })).toBe(true);
    expect(draft.outlasts(renamed)).toBe(false);
    // An older record never replaces the draft, even with another name. The times are compared as
    // text, which works because ISO dates in one format sort by time.
    expect(draft.outlasts({ ...renamed, updatedAt: '2025-01-01T00:00:00.000Z' })).toBe(true);
    draft.form.markAsDirty();
    expect(draft.outlasts(renamed)).toBe(true);
  });

  it('sends its own edits, and else what has been stored meanwhile', () => {
    const draft = new StrategyDraft(strategy);
    // `setValue` doesn't mark the form as dirty. The edit is still found, because `readFor`
    // compares values with those first loaded.
    draft.form.controls.stoploss.setValue('-0.2');
    expect(draft.readFor(renamed)).toMatchObject({ name: 'Renamed', stoploss: '-0.2' });
    draft.form.controls.name.setValue('Mine');
    expect(draft.readFor(renamed)).toMatchObject({ name: 'Mine', stoploss: '-0.2' });
  });

  it('keeps rules and the indicators that they name together', () => {
    const draft = new StrategyDraft(strategy);
    // One touched field of the three is enough: indicators and both rule groups are then all taken
    // from the draft. Otherwise its buy rules would be replaced by the stored, empty ones, and the
    // `rsi` indicator would be lost.
    draft.form.controls.sellwhen.controls.logic.setValue('OR');
    const stored = { ...strategy, indicators: [], buywhen: { logic: 'AND' as const, conditions: [] } };
    const sent = draft.readFor(stored);
    expect(sent.indicators).toHaveLength(1);
    expect(sent.buywhen).toMatchObject(strategy.buywhen);
  });
});
