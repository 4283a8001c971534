import { signal } from '@angular/core';
import { isSame } from '../../core/store/merge-edits';
import type { Indicator, Strategy } from '../../records/strategy';
import { bodyOf, buildStrategyForm, readStrategyForm, type StrategyBody } from './strategy-form';

/** One strategy as the user is editing it. */
export class StrategyDraft {
  readonly form;
  readonly indicators;
  /** How many saves are still without an answer. */
  readonly saving = signal(0);
  /** What the latest of them has sent. */
  sent?: StrategyBody;
  /** What the form showed at first. */
  readonly loaded: StrategyBody;
  /** What the form showed at first, or when it was last saved: all that differs from it has been changed since. */
  before: StrategyBody;

  constructor(private readonly record: Partial<Strategy>) {
    this.before = this.loaded = bodyOf(record);
    this.form = buildStrategyForm(this.loaded);
    this.indicators = signal<Indicator[]>(record.indicators ?? []);
  }

  read(): StrategyBody {
    return readStrategyForm(this.form, this.indicators());
  }

  /** Indicators that another window has taken out are no longer picked here: picked again, they count as new. */
  drop({ indicators }: StrategyBody): void {
    const { before } = this;
    const has = (list: Indicator[], { _id }: Indicator) => list.some((one) => one._id === _id);
    const isLeft = (one: Indicator) => has(indicators, one) || !has(before.indicators, one);
    this.indicators.update((picked) => picked.filter(isLeft));
    this.before = { ...before, indicators: before.indicators.filter(isLeft) };
  }

  /**
   * Whether the draft stays when a record arrives. What somebody typed is never replaced, and a form that
   * shows the same values is not built anew either: that would take the focus out of its fields.
   */
  outlasts(record: Strategy): boolean {
    if (this.form.dirty || (record.updatedAt ?? '') < (this.record.updatedAt ?? '')) return true;
    return isSame(this.read(), bodyOf(record));
  }
}
