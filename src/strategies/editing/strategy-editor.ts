/*
 * Keeps the edits of the open strategy and saves them without overwriting what was changed
 * elsewhere. The draft signal picks the draft for the current record, and the form, the picked
 * indicators and the busy state are all read from it. A save compares the draft with the stored
 * record, merges the two, and then either starts a fresh draft or moves the baseline; a clash goes
 * to the user, who may have it replaced. A save can outlast this instance, so the shared drafts
 * are updated even then, while steps that concern the screen check life.destroyed first.
 */
import { computed, DestroyRef, inject, linkedSignal, Service, signal, untracked } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { map, startWith, switchMap } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import { NoticesService } from '../../core/notices/notices.service';
import { isSame } from '../../core/store/merge-edits';
import { recordsOf } from '../../core/store/queries';
import { StrategiesService } from '../../core/strategies/strategies.service';
import { RestartOffer } from '../../core/traders/restart-offer.service';
import { ConfirmationService } from '../../kit/confirmation/confirmation.service';
import { escapeMarkup } from '../../kit/confirmation/escape-markup';
import { LoggerService } from '../../kit/logger/logger.service';
import type { Indicator, Strategy, TimeInForce } from '../../records/strategy';
import { saveFailure, templateFailure } from './failures';
import { findClashes, mergeStrategy, namesOf, type Clashing } from './merge-strategy';
import { StrategyDraft } from './strategy-draft';
import { StrategyDrafts } from './strategy-drafts';
import { bodyOf, roiRow, whatIsMissing } from './strategy-form';
import { StrategyPage } from './strategy-page';

/** The open strategy as the user is editing it: its settings, its indicators and its rules. */
@Service({ autoProvided: false })
export class StrategyEditor {
  private readonly store = inject(StrategiesService);
  private readonly questions = inject(ConfirmationService);
  private readonly restart = inject(RestartOffer);
  private readonly notices = inject(NoticesService);
  private readonly logger = inject(LoggerService);
  private readonly page = inject(StrategyPage);
  private readonly drafts = inject(StrategyDrafts);
  private readonly life = inject(DestroyRef);

  /** Whether the settings are shown. */
  readonly editMode = signal(false);

  /**
   * Gives the form something to bind to while there is no record. It is not put into the shared
   * drafts.
   */
  private readonly blank = new StrategyDraft({});
  /**
   * Chosen anew when the record or the edit mode changes, yet writable in between, which discard
   * and beginAnew rely on.
   */
  private readonly draft = linkedSignal<{ record?: Strategy; editing: boolean }, StrategyDraft>({
    source: () => ({ record: this.page.strategy(), editing: this.editMode() }),
    computation: ({ record, editing }) =>
      untracked(() => {
        // Untracked because outlasts reads the draft's indicators; tracked, each pick would run
        // this choice again.
        if (!record) return this.blank;
        const draft = this.drafts.find(record._id);
        // With the settings open, a kept draft stays whatever arrives. With them closed, it stays
        // only if it outlasts the record; otherwise a new one takes its place.
        return draft && (editing || draft.outlasts(record)) ? draft : this.begin(record);
      }),
  });

  readonly strategiesForm = computed(() => this.draft().form);
  readonly indicatorsSelected = computed(() => this.draft().indicators());
  /** What the form showed at first. */
  readonly loaded = computed(() => this.draft().loaded);
  /**
   * A count and not a flag, because saves can overlap: when the first of two ends, the count falls
   * from 2 to 1 and the draft is still busy.
   */
  readonly updating = computed(() => this.draft().saving() > 0);
  /**
   * Form state is not a signal, so the form's events are turned into one. startWith reports the
   * state of a new form at once, and switchMap stops listening to the previous one. Until the
   * first report the form counts as invalid, which keeps Save disabled.
   */
  private readonly formState = toSignal(
    toObservable(this.strategiesForm).pipe(
      switchMap((form) =>
        form.events.pipe(
          startWith(null),
          map(() => ({ dirty: form.dirty, invalid: form.invalid, missing: whatIsMissing(form) })),
        ),
      ),
    ),
    { initialValue: { dirty: false, invalid: true, missing: '' } },
  );
  readonly changed = computed(() => this.formState().dirty);
  readonly invalid = computed(() => this.formState().invalid);
  /** Why the strategy can't be saved yet. */
  readonly missing = computed(() => this.formState().missing);

  readonly indicatorsQuery = injectQuery(inject(QueryService).find<Indicator[]>('strategies/indicators'));
  /** The indicator catalogue. */
  readonly indicators = computed(() => recordsOf(this.indicatorsQuery.data()));

  toggleEditMode(on = !this.editMode()): void {
    this.editMode.set(on);
  }

  /** Throws the edits away. */
  discard(): void {
    // begin also replaces the kept draft, so the discarded edits don't come back when the strategy
    // is opened again.
    this.draft.set(this.begin(this.page.strategy()!));
  }

  isIndicatorSelected({ _id }: Pick<Indicator, '_id'>): boolean {
    return this.indicatorsSelected().some((indicator) => indicator._id === _id);
  }

  toggleIndicator(indicator: Indicator): void {
    if (this.isIndicatorSelected(indicator)) this.removeIndicatorFromStrategy(indicator);
    else this.addIndicatorToStrategy(indicator);
  }

  addIndicatorToStrategy(indicator: Indicator): void {
    // Picking an indicator twice would list it twice.
    if (!this.isIndicatorSelected(indicator)) this.pick([...this.indicatorsSelected(), indicator]);
  }

  removeIndicatorFromStrategy({ _id }: Indicator): void {
    // Without this check, removing something that was never picked would mark an untouched form as
    // changed.
    if (!this.isIndicatorSelected({ _id })) return;
    this.pick(this.indicatorsSelected().filter((indicator) => indicator._id !== _id));
  }

  /** Puts another version of a picked indicator in its place, such as one with other parameters. */
  replaceIndicator(changed: Indicator): void {
    this.pick(this.indicatorsSelected().map((one) => (one._id === changed._id ? changed : one)));
  }

  addMinimalRoi(): void {
    this.strategiesForm().controls.minimal_roi.push(roiRow());
  }

  removeMinimalRoi(position: number): void {
    this.strategiesForm().controls.minimal_roi.removeAt(position);
  }

  selectTimeInForce(value: TimeInForce): void {
    this.strategiesForm().controls.timeinforce.setValue(value);
  }

  async updateStrategy(): Promise<void> {
    // Held for the whole save, since this.draft() may return another draft after the await.
    const draft = this.draft();
    const sent = draft.read();
    // Pressing twice sends one request, but an edit made between the presses lets the second
    // through.
    const isUnderway = this.updating() && isSame(sent, draft.sent); // pressed twice
    if (draft.form.invalid || isUnderway) return;
    draft.sent = sent;
    this.logger.trace('Updating strategy', sent);
    draft.saving.update((count) => count + 1);
    // Starts as the baseline, so that if the request fails before the callback has run, draft.drop
    // finds nothing to take out.
    let stored = draft.before;
    try {
      // Compares three versions: what is sent, the baseline and the stored record. Buy rules
      // changed here and sell rules changed elsewhere are both kept; buy rules changed differently
      // on both sides throw a Clash, which ends the save before anything is merged.
      const saved = await this.store.changeStrategy(this.page.id, (record) => {
        stored = bodyOf(record);
        const clashing = findClashes(sent, draft.before, stored);
        if (Object.keys(clashing).length) throw new Clash(clashing);
        return mergeStrategy(sent, draft.before, stored) as Partial<Strategy>;
      });
      // The fresh draft would lose anything typed during the request, so it is started only if the
      // form still shows what was sent.
      if (isSame(draft.read(), sent)) this.beginAnew(saved);
      else draft.before = sent; // what was typed meanwhile is still to be saved
      if (!this.life.destroyed) this.notices.done('Saved');
      // Another strategy may be open by now.
      const which = this.life.destroyed ? `"${escapeMarkup(saved.name)}"` : undefined;
      if (saved.connected) void this.restart.offer(saved, which);
    } catch (error) {
      if (error instanceof Clash) void this.offerReplacing(draft, error.stored);
      else {
        // Takes out indicators that the stored record no longer has, so that the next attempt
        // doesn't bring them back.
        draft.drop(stored);
        this.logger.error('updateStrategy', error);
        const failure = saveFailure(error);
        const title = this.life.destroyed ? `"${sent.name}": ${failure.title}` : failure.title;
        void this.questions.ask({ ...failure, title });
      }
    } finally {
      // Runs after success, failure and clash alike. offerReplacing is not awaited, so the count
      // has dropped before its retry, which would otherwise be taken for a second press.
      draft.saving.update((count) => count - 1);
    }
  }

  /** The back end fills the strategy from the template; the settings then show what it has filled in. */
  async selectWhichTemplate(templateId: string): Promise<void> {
    // The count is set outright to 1 and 0 below, not stepped, so this must not begin while a save
    // is pending.
    if (this.updating()) return;
    const draft = this.draft();
    draft.saving.set(1);
    draft.form.controls.templateId.setValue(templateId);
    const first = this.indicators().at(0);
    if (first) this.addIndicatorToStrategy(first);
    this.logger.trace('selected template Id', templateId);
    this.logger.trace('strategy', JSON.stringify(draft.read(), null, 2));
    try {
      // Only the template's id is sent. beginAnew swaps in a draft built from the answer and
      // closes the settings, which is why the first indicator is added again and the settings are
      // reopened afterwards.
      this.beginAnew(await this.store.changeStrategy(this.page.id, () => ({ templateId })));
      if (this.life.destroyed) return;
      if (first) this.addIndicatorToStrategy(first);
      this.toggleEditMode(true);
    } catch (error) {
      this.logger.error('details.component selectWhichTemplate', JSON.stringify(error, null, 2));
      void this.questions.ask(templateFailure(error));
    } finally {
      draft.saving.set(0);
    }
  }

  /**
   * The indicators live in a signal outside the form, so the form has to be marked by hand;
   * otherwise changed would stay false and Save would not appear.
   */
  private pick(indicators: Indicator[]): void {
    this.draft().indicators.set(indicators);
    this.strategiesForm().markAsDirty();
  }

  private begin(record: Strategy): StrategyDraft {
    const draft = new StrategyDraft(record);
    this.drafts.keep(record._id, draft);
    return draft;
  }

  /** Ends an edit: the form shows what has been stored. */
  private beginAnew(saved: Strategy): void {
    // Done before the check below, so that a save finishing after the user has left still replaces
    // the kept draft.
    const next = this.begin(saved);
    if (this.life.destroyed) return;
    this.draft.set(next);
    this.toggleEditMode(false);
  }

  /** The same was changed here and somewhere else: only the user can tell what is to stay. */
  private async offerReplacing(draft: StrategyDraft, stored: Clashing): Promise<void> {
    const confirmed = await this.questions.ask({
      title: 'Changed in another window',
      message: `In "${escapeMarkup(draft.read().name)}", these have been changed in another window too: ${namesOf(stored)}. Would you like to replace them with yours?`,
      icon: { name: 'heroicons_outline:exclamation-triangle', tone: 'warning' },
      confirm: { label: 'Replace them', danger: true },
      cancel: { label: 'Not now' },
    });
    // Declining changes nothing: the edits stay in the draft, unsaved.
    if (!confirmed) return;
    // Takes the stored values as the new baseline. If the buy rules were A, are B here and C in
    // the store, the baseline becomes C, so the retry sees no foreign change and writes B. Should
    // they change once more in the meantime, the question is asked again.
    draft.before = { ...draft.before, ...stored };
    await this.updateStrategy();
  }
}

/** What was to be saved has been changed by somebody else since. */
class Clash extends Error {
  /**
   * Carries the stored values of the clashing fields, which name them in the question and become
   * the baseline if the user agrees.
   */
  constructor(readonly stored: Clashing) {
    super('Changed in another window');
  }
}
