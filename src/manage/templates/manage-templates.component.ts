/*
 * Lets staff search strategy templates, look at one, correct a few of its fields and delete it.
 * Search text and source are part of the query, so they reach beyond the templates already loaded.
 * The chosen template is held apart from the list, and an open form works on two sets of fields:
 * `edited`, which the inputs change, and `unedited`, from which they started. Saving needs both,
 * so startEdit has to come before saveEdit. Saving and deleting share `loading`, so neither starts
 * while the other runs.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { injectMutation } from '@tanstack/angular-query-experimental';
import { QueryService } from '../../core/backend/query.service';
import { messageOf } from '../../core/backend/failure';
import { digits, share } from '../../core/figures';
import { mergeEdits } from '../../core/store/merge-edits';
import { containing } from '../../core/store/queries';
import { RecordWrites } from '../../core/store/record-writes.service';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { StatTilesComponent } from '../../kit/stat-tile/stat-tiles.component';
import type { StrategyTemplate } from '../../records/strategy';
import { ago } from '../parts/ago';
import { BrowserComponent } from '../parts/browser.component';
import { FailureComponent } from '../parts/failure.component';
import { PanelComponent } from '../parts/panel.component';
import { injectRecords } from '../parts/records-query';

type Source = NonNullable<StrategyTemplate['source']>;
type EditedFields = ReturnType<typeof editedFieldsOf>;

const PATH = 'strategies/templates';
const CONFIDENCE_TONES: Record<string, string> = {
  verified: 'bg-profit-soft text-profit',
  high: 'bg-info-soft text-info',
  medium: 'bg-warning-soft text-warning',
};

/** What strategies start from: staff corrects how templates are presented, and takes them away. */
@Component({
  selector: 'manage-templates',
  imports: [
    BrowserComponent,
    FailureComponent,
    FormsModule,
    MatButton,
    MatButtonToggleModule,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatSelectModule,
    MatSlideToggle,
    PanelComponent,
    StatTileComponent,
    StatTilesComponent,
  ],
  templateUrl: './manage-templates.component.html',
  host: { class: 'flex flex-col gap-6 p-4 sm:p-6' },
})
export class ManageTemplatesComponent {
  private readonly queries = inject(QueryService);
  private readonly records = inject(RecordWrites);
  private readonly remove = injectMutation(this.queries.removeMutation<StrategyTemplate>(PATH));

  protected readonly searchTerm = signal('');
  protected readonly filterSource = signal<'all' | Source>('all');
  protected readonly templatesQuery = injectRecords<StrategyTemplate>(PATH, () => {
    // Both signals are read inside the request, so a change to either makes a new query. A blank
    // text and "all" add no condition.
    const [text, source] = [this.searchTerm(), this.filterSource()];
    return {
      query: {
        $sort: { updatedAt: -1 },
        $limit: 200,
        ...(text && { name: containing(text) }),
        ...(source !== 'all' && { source }),
      },
    };
  });
  protected readonly templates = this.templatesQuery.records;

  private readonly selected = signal<StrategyTemplate | undefined>(undefined);
  /** As it is by now; one that has left the list stays as it was. */
  protected readonly selectedTemplate = computed(() => {
    const selected = this.selected();
    const listed = this.templates().find(({ _id }) => _id === selected?._id);
    // The newer of the two wins. Right after a save the selected copy can be newer than the one in
    // the list, and the older one must not take its place until the list has caught up. A match in
    // the list implies a selection, hence the assertion on `selected`.
    return listed && listed.updatedAt! > selected!.updatedAt! ? listed : selected;
  });
  /** What the form shows while it is open; its fields write into it. */
  protected readonly edited = signal<EditedFields | undefined>(undefined);
  /** What the form was filled with. */
  private unedited?: EditedFields;
  protected readonly loading = signal(false);
  /** Why the template could not be saved or deleted. */
  protected readonly refusal = signal('');

  /** Where it comes from, it did so well; profit, win rate and drawdown are kept as fractions. */
  protected readonly metrics = computed(() => {
    const metrics = this.selectedTemplate()?.origin?.metrics;
    if (!metrics) return [];
    // A missing profit counts as 0 for its colour and so gets the profit tone.
    const { totalProfit, totalTrades, winRate, sharpeRatio, maxDrawdown } = metrics;
    return [
      {
        label: 'Total Profit',
        value: share(totalProfit),
        tone: (totalProfit ?? 0) >= 0 ? 'text-profit' : 'text-loss',
      },
      { label: 'Total Trades', value: totalTrades ?? '—' },
      { label: 'Win Rate', value: share(winRate, 1) },
      { label: 'Sharpe Ratio', value: digits(sharpeRatio) },
      { label: 'Max Drawdown', value: share(maxDrawdown), tone: 'text-loss' },
    ];
  });
  protected readonly values = computed(() => {
    const template = this.selectedTemplate();
    if (!template?.values) return [];
    // A blank interval shows a dash like a missing one, because of `||`. The `timeinforce` among
    // the values goes before that of the template itself.
    const { interval, stoploss, indicators, timeinforce } = template.values;
    return [
      { label: 'Interval', value: interval || '—' },
      { label: 'Stoploss', value: share(stoploss, 1) },
      { label: 'Indicators', value: indicators?.length ?? 0 },
      { label: 'Timeframe', value: timeinforce ?? template.timeinforce ?? '—' },
    ];
  });
  protected readonly ago = ago;

  constructor() {
    this.queries.syncService(PATH);
  }

  /**
   * Also closes an open form, whose fields belong to the template chosen before. saveEdit uses it
   * for that as well.
   */
  protected selectTemplate(template: StrategyTemplate | undefined): void {
    this.selected.set(template);
    this.cancelEdit();
  }

  protected startEdit(template: StrategyTemplate): void {
    this.unedited = editedFieldsOf(template);
    // The form gets a copy. With one object for both, the inputs would write into `unedited` too,
    // and no field would seem changed.
    this.edited.set({ ...this.unedited });
  }

  protected cancelEdit(): void {
    this.edited.set(undefined);
    this.refusal.set('');
  }

  protected async saveEdit(): Promise<void> {
    // Both are taken before anything is awaited, so choosing or editing another template meanwhile
    // doesn't alter what this save compares with.
    const [template, { unedited }] = [this.selectedTemplate(), this];
    if (!template || !unedited || this.loading()) return;
    this.loading.set(true);
    this.refusal.set('');
    // A snapshot: what is typed while the save is under way doesn't slip into it.
    const edited = { ...unedited, ...this.edited() };
    try {
      // The callback works on the record as stored, not as listed. The merge gets the typed
      // fields, those the form opened with and the stored ones. All three have passed through
      // editedFieldsOf, so a description that is missing in the record has the same default each
      // time and doesn't look like an edit.
      const saved = await this.records.change<StrategyTemplate>(PATH, template._id, (stored) =>
        mergeEdits(edited, unedited, editedFieldsOf(stored)),
      );
      // Not awaited, so the form can close without waiting for the list.
      void this.queries.invalidate(PATH);
      // Someone may have chosen another template during the save, and then that selection and its
      // form are left alone. Otherwise the answer is laid over the old record, which keeps fields
      // the answer lacks.
      if (this.selectedTemplate()?._id === template._id) this.selectTemplate({ ...template, ...saved });
    } catch (error) {
      console.error('Failed to update template', error);
      this.refuse(template._id, error);
    } finally {
      this.loading.set(false);
    }
  }

  protected async deleteTemplate({ _id, name }: StrategyTemplate): Promise<void> {
    // `loading` is checked first, so the question isn't even asked during another write.
    if (this.loading() || !confirm(`Are you sure you want to delete "${name}"?`)) return;
    this.loading.set(true);
    this.refusal.set('');
    try {
      await this.remove.mutateAsync(_id);
      // Has to be cleared by hand: selectedTemplate goes on showing a record that has left the
      // list.
      if (this.selectedTemplate()?._id === _id) this.selectTemplate(undefined);
    } catch (error) {
      console.error('Failed to delete template', error);
      this.refuse(_id, error);
    } finally {
      this.loading.set(false);
    }
  }

  protected getSourceBadge(source: string): string {
    return source === 'official' ? 'bg-violet-soft text-violet' : 'bg-info-soft text-info';
  }

  protected getConfidenceBadge(level: string): string {
    return CONFIDENCE_TONES[level] ?? '';
  }

  private refuse(id: string, error: unknown): void {
    // A refusal that arrives after another template was chosen would stand beside the wrong one,
    // so it is not shown and remains only in the console log.
    if (this.selected()?._id === id) this.refusal.set(messageOf(error));
  }
}

/**
 * Decides what the form can edit: `EditedFields` is derived from its result, and the merge sees
 * just these five fields. A template without a source counts as official. The defaults replace
 * undefined only; a stored null passes through.
 */
function editedFieldsOf(template: StrategyTemplate) {
  const { name, description = '', type = '', public: isPublic = false, source = 'official' } = template;
  return { name, description, type, public: isPublic, source };
}
