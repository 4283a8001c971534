import { Service, signal } from '@angular/core';
import type { Indicator, Strategy } from '../../records/strategy';
import {
  buildStrategyForm,
  isSame,
  mergeEdits,
  readStrategyForm,
  type StrategyBody,
  type StrategyForm,
} from './strategy-form';

/** One strategy as the user is editing it. */
export class StrategyDraft {
  readonly form: StrategyForm;
  readonly indicators = signal<Indicator[]>([]);
  /** How many saves are still without an answer. */
  readonly saving = signal(0);
  /** What the form showed at first. */
  readonly loaded: StrategyBody;
  /** What is stored, as far as the draft knows: all that differs from it has been changed here. */
  private before: StrategyBody;

  constructor(private record: Partial<Strategy>) {
    this.form = buildStrategyForm(record);
    this.indicators.set(record.indicators ?? []);
    this.before = this.loaded = this.read();
  }

  read(): StrategyBody {
    return readStrategyForm(this.form, this.indicators());
  }

  /** What to send, given the newest record that is known. */
  readFor(stored: Strategy): StrategyBody {
    return mergeEdits(this.read(), this.before, new StrategyDraft(stored).loaded);
  }

  /**
   * Whether the draft stays when a record arrives. What somebody typed is never replaced, and a form that
   * shows the same values is not built anew either: that would take the focus out of its fields.
   */
  outlasts(record: Strategy): boolean {
    if (this.form.dirty || (record.updatedAt ?? '') < (this.record.updatedAt ?? '')) return true;
    return isSame(this.before, new StrategyDraft(record).loaded);
  }

  /** Whether nothing was typed since that was read. */
  isStill(body: StrategyBody): boolean {
    return isSame(this.read(), body);
  }

  /** Goes on from what has been saved, with what was typed while the save was under way. */
  goOnFrom(stored: Strategy): void {
    this.record = stored;
    this.before = new StrategyDraft(stored).loaded;
  }
}

/** The drafts of the strategies opened from the list: going to another one and back keeps what was typed. */
@Service({ autoProvided: false })
export class StrategyDrafts {
  private readonly drafts = new Map<string, StrategyDraft>();

  find(id: string): StrategyDraft | undefined {
    return this.drafts.get(id);
  }

  begin(strategy: Strategy): StrategyDraft {
    const draft = new StrategyDraft(strategy);
    this.drafts.set(strategy._id, draft);
    return draft;
  }

  forget(id: string): void {
    this.drafts.delete(id);
  }
}
