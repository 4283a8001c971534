/*
 * The page of one strategy, and its contract with the views on it.
 *
 * `StrategyDetailsComponent` provides these, and a view on the page injects what it needs:
 * - StrategyPage      the record (`strategy`), the form that is being edited (`strategiesForm`, with `changed` and
 *                     `invalid` as signals), the picked indicators, the catalogues, save, delete, template choice;
 * - StrategyRuns      the strategy's backtests (`results`, `activeResult`, `activeRun`, `charts`);
 * - StrategyHistory   how the strategy has changed (`strategyHistory`, `isLoadingHistory`, `reload`).
 *
 * A view is shown only while `strategy()` holds the record of the open address. What a user would miss when a view
 * goes away for a moment (tab, filters, the template picked) is kept here; all else belongs to the view itself.
 * Views change the form in place and mark it dirty; they never write a record.
 */
import { computed, inject, linkedSignal, Service, signal, untracked } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { firstValueFrom, map, startWith, switchMap } from 'rxjs';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import type { Page } from '../../core/backend/backend.service';
import { QueryService } from '../../core/backend/query.service';
import { recordsOf } from '../../core/store/queries';
import { StrategiesService } from '../../core/strategies/strategies.service';
import { TradersService } from '../../core/traders/traders.service';
import { ConfirmationService } from '../../kit/confirmation/confirmation.service';
import { LoggerService } from '../../kit/logger/logger.service';
import type { Trader } from '../../records/trader';
import type {
  Indicator,
  Operator,
  RuleOperand,
  Strategy,
  StrategyTemplate,
  TimeInForce,
} from '../../records/strategy';
import { saveFailure, templateFailure } from './failures';
import { restartTraders } from './restart-traders';
import { nameIndicator, nameOperand, nameOperator } from './rule-names';
import { StrategyDraft, StrategyDrafts } from './strategy-drafts';
import { roiRow } from './strategy-form';
import { StrategyRoute } from './strategy-route';
import { sortTemplates, type TemplateProfile, type TemplateSort } from './template-choice';

@Service({ autoProvided: false })
export class StrategyPage {
  private readonly queries = inject(QueryService);
  private readonly store = inject(StrategiesService);
  private readonly traders = inject(TradersService);
  private readonly questions = inject(ConfirmationService);
  private readonly notices = inject(SnackBarService);
  private readonly logger = inject(LoggerService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly drafts = inject(StrategyDrafts);

  readonly activeId = inject(StrategyRoute).activeId;
  readonly strategyQuery = injectQuery(this.queries.get<Strategy>('strategies', this.activeId));
  private readonly templatesQuery = injectQuery(
    this.queries.find<Page<StrategyTemplate>>('strategies/templates', () => ({ $sort: { _id: 1 } })),
  );
  private readonly indicatorsQuery = injectQuery(this.queries.find<Indicator[]>('strategies/indicators'));

  // ---- The record, and the form of it ----

  /** The stored record of the open address. */
  readonly strategy = computed(() => this.strategyQuery.data());
  /** Whether the settings are shown; another strategy begins with its overview. */
  readonly editMode = linkedSignal({ source: this.activeId, computation: () => false });

  private readonly blank = new StrategyDraft({});
  private readonly draft = linkedSignal<{ record?: Strategy; editing: boolean }, StrategyDraft>({
    source: () => ({ record: this.strategy(), editing: this.editMode() }),
    computation: ({ record, editing }) =>
      untracked(() => {
        if (!record) return this.blank;
        const draft = this.drafts.find(record._id);
        return draft && (editing || draft.outlasts(record)) ? draft : this.drafts.begin(record);
      }),
  });

  readonly strategiesForm = computed(() => this.draft().form);
  readonly indicatorsSelected = computed(() => this.draft().indicators());
  /** What the form showed at first. */
  readonly loaded = computed(() => this.draft().loaded);
  private readonly formState = toSignal(
    toObservable(this.strategiesForm).pipe(
      switchMap((form) =>
        form.events.pipe(
          startWith(null),
          map(() => ({ dirty: form.dirty, invalid: form.invalid })),
        ),
      ),
    ),
    { initialValue: { dirty: false, invalid: true } },
  );
  readonly changed = computed(() => this.formState().dirty);
  readonly invalid = computed(() => this.formState().invalid);

  readonly spinner = {
    strategy: computed(() => !this.strategy()),
    templates: computed(() => this.templatesQuery.isPending()),
    updating: computed(() => this.draft().saving() > 0),
  };

  // ---- What the views show and remember ----

  readonly selectedTabIndex = signal(0);

  /** The indicator catalogue. */
  readonly indicators = computed(() => recordsOf(this.indicatorsQuery.data()));
  readonly indicatorSearchTerm = signal('');
  readonly indicatorSortAZ = signal(true);
  readonly sortedIndicators = computed(() => {
    const direction = this.indicatorSortAZ() ? 1 : -1;
    return this.indicators().toSorted(
      (one, other) => direction * (one.name ?? '').localeCompare(other.name ?? ''),
    );
  });

  readonly templates = computed(() => recordsOf(this.templatesQuery.data()));
  readonly templateProfile = signal<TemplateProfile | 'all'>('all');
  readonly templateSort = signal<TemplateSort>('recent');
  readonly sortedTemplates = computed(() =>
    sortTemplates(this.templates(), this.templateProfile(), this.templateSort()),
  );
  /** The template picked in the chooser; a single one needs no choice. */
  readonly selectedTemplateId = linkedSignal<StrategyTemplate[], string | null>({
    source: this.templates,
    computation: (templates, previous) =>
      previous?.value ?? (templates.length === 1 ? templates[0]._id : null),
  });

  toggleEditMode(on = !this.editMode()): void {
    this.editMode.set(on);
  }

  // ---- Names ----

  getIndicatorName(reference: unknown): string {
    return nameIndicator(reference, [...this.indicatorsSelected(), ...this.indicators()]);
  }

  getOperatorName(operator?: Operator | ''): string {
    return nameOperator(operator);
  }

  getCompareToLabel(operand?: RuleOperand): string {
    return nameOperand(operand, [...this.indicatorsSelected(), ...this.indicators()]);
  }

  getTraderById(id: unknown): Trader | undefined {
    return this.strategy()?.traders?.find(({ _id }) => String(_id) === String(id));
  }

  // ---- Edits ----

  isIndicatorSelected({ _id }: Pick<Indicator, '_id'>): boolean {
    return this.indicatorsSelected().some((indicator) => indicator._id === _id);
  }

  toggleIndicator(indicator: Indicator): void {
    if (this.isIndicatorSelected(indicator)) this.removeIndicatorFromStrategy(indicator);
    else this.addIndicatorToStrategy(indicator);
  }

  addIndicatorToStrategy(indicator: Indicator): void {
    if (!this.isIndicatorSelected(indicator)) this.pick([...this.indicatorsSelected(), indicator]);
  }

  removeIndicatorFromStrategy({ _id }: Indicator): void {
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

  // ---- Writes ----

  async updateStrategy(): Promise<void> {
    const draft = this.draft();
    const stored = this.strategy();
    if (!stored) return;
    const sent = draft.read();
    const changes = draft.readFor(stored);
    this.logger.trace('Updating strategy', changes);
    draft.saving.update((count) => count + 1);
    try {
      const saved = await firstValueFrom(this.store.updateStrategy(stored._id, changes as Partial<Strategy>));
      this.show(saved);
      if (draft.isStill(sent)) this.beginAnew(draft, saved);
      else draft.goOnFrom(saved);
      if (saved.connected) void this.offerRestart(saved);
    } catch (error) {
      this.logger.error('updateStrategy', error);
      void this.questions.ask(saveFailure(error));
    } finally {
      draft.saving.update((count) => count - 1);
    }
  }

  /** The back end fills the strategy from the template; the settings then show what it has filled in. */
  async selectWhichTemplate(templateId: string): Promise<void> {
    const draft = this.draft();
    const { _id } = this.strategy()!;
    draft.form.controls.templateId.setValue(templateId);
    const first = this.indicators().at(0);
    if (first) this.addIndicatorToStrategy(first);
    this.logger.trace('selected template Id', templateId);
    this.logger.trace('strategy', JSON.stringify(draft.read(), null, 2));
    try {
      const filled = await firstValueFrom(this.store.updateStrategy(_id, { templateId }));
      this.show(filled);
      this.beginAnew(draft, filled);
      if (this.activeId() !== _id) return;
      if (first) this.addIndicatorToStrategy(first);
      this.toggleEditMode(true);
    } catch (error) {
      this.logger.error('details.component selectWhichTemplate', JSON.stringify(error, null, 2));
      void this.questions.ask(templateFailure(error));
    }
  }

  async deleteStrategy(): Promise<void> {
    const { _id } = this.strategy()!;
    try {
      const removed = await firstValueFrom(this.store.deleteStrategy(String(_id)));
      if (!removed) return;
    } catch (error) {
      this.logger.error('deleteStrategy', error);
      return;
    }
    this.drafts.forget(_id);
    if (this.activeId() === _id) await this.router.navigate(['..'], { relativeTo: this.route });
  }

  private pick(indicators: Indicator[]): void {
    this.draft().indicators.set(indicators);
    this.strategiesForm().markAsDirty();
  }

  /** The answer to a write is the newest record; the refetch that follows only confirms it. */
  private show(saved: Strategy): void {
    this.queries.setData(['strategies', 'get', saved._id], saved);
  }

  /** Ends an edit: the form shows what has been stored. */
  private beginAnew(draft: StrategyDraft, saved: Strategy): void {
    const next = this.drafts.begin(saved);
    if (this.draft() !== draft) return; // the user has gone on to another strategy
    this.draft.set(next);
    this.toggleEditMode(false);
  }

  private async offerRestart({ traders = [] }: Strategy): Promise<void> {
    const confirmed = await this.questions.ask({
      title: 'Restart traders',
      message: 'Would you like to restart all traders running with this strategy?',
      icon: { name: 'heroicons_outline:exclamation-triangle', tone: 'warning' },
      confirm: { label: 'Yes, please' },
      cancel: { label: 'No, thanks' },
    });
    if (!confirmed) return;
    const failed = await restartTraders(this.traders, traders);
    if (failed.length) {
      this.notices.open(
        `Please check ${failed.join(', ')}: the restart has failed`,
        'Ok',
        'right',
        'bottom',
        'snack-error',
      );
    }
  }
}
