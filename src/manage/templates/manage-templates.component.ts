import { Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { injectMutation } from '@tanstack/angular-query-experimental';
import { QueryService } from '../../core/backend/query.service';
import { digits, share } from '../../core/figures';
import type { StrategyTemplate } from '../../records/strategy';
import { ago } from '../parts/ago';
import { BrowserComponent } from '../parts/browser.component';
import { PanelComponent } from '../parts/panel.component';
import { injectRecords } from '../parts/records-query';

type Source = NonNullable<StrategyTemplate['source']>;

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
    FormsModule,
    MatButton,
    MatButtonToggleModule,
    MatFormField,
    MatIcon,
    MatIconButton,
    MatInput,
    MatLabel,
    MatOption,
    MatSelect,
    MatSlideToggle,
    PanelComponent,
  ],
  templateUrl: './manage-templates.component.html',
  host: { class: 'block p-4 sm:p-6' },
})
export class ManageTemplatesComponent {
  private readonly queries = inject(QueryService);
  private readonly patch = injectMutation(this.queries.patchMutation<StrategyTemplate>(PATH));
  private readonly remove = injectMutation(this.queries.removeMutation<StrategyTemplate>(PATH));

  protected readonly searchTerm = signal('');
  protected readonly filterSource = signal<'all' | Source>('all');
  private readonly templatesQuery = injectRecords<StrategyTemplate>(PATH, () => {
    const [text, source] = [this.searchTerm(), this.filterSource()];
    return {
      query: {
        $sort: { updatedAt: -1 },
        $limit: 200,
        ...(text && { name: { $regex: literally(text), $options: 'i' } }),
        ...(source !== 'all' && { source }),
      },
    };
  });
  protected readonly templates = this.templatesQuery.records;
  protected readonly templatesCount = this.templatesQuery.total;
  protected readonly searching = this.templatesQuery.loading;

  protected readonly selectedTemplate = signal<StrategyTemplate | undefined>(undefined);
  protected readonly showEditForm = signal(false);
  protected readonly loading = signal(false);
  protected readonly editName = signal('');
  protected readonly editDescription = signal('');
  protected readonly editType = signal('');
  protected readonly editPublic = signal(false);
  protected readonly editSource = signal<Source>('official');

  /** Where it comes from, it did so well; profit, win rate and drawdown are kept as fractions. */
  protected readonly metrics = computed(() => {
    const metrics = this.selectedTemplate()?.origin?.metrics;
    if (!metrics) return [];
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

  protected onFilterSource(source: 'all' | Source): void {
    this.filterSource.set(source);
  }

  protected selectTemplate(template: StrategyTemplate | undefined): void {
    this.selectedTemplate.set(template);
    this.showEditForm.set(false);
  }

  protected startEdit(): void {
    const template = this.selectedTemplate();
    if (!template) return;
    this.editName.set(template.name);
    this.editDescription.set(template.description ?? '');
    this.editType.set(template.type ?? '');
    this.editPublic.set(template.public ?? false);
    this.editSource.set(template.source ?? 'official');
    this.showEditForm.set(true);
  }

  protected cancelEdit(): void {
    this.showEditForm.set(false);
  }

  protected async saveEdit(): Promise<void> {
    const template = this.selectedTemplate();
    if (!template || this.loading()) return;
    this.loading.set(true);
    const data = {
      name: this.editName(),
      description: this.editDescription(),
      type: this.editType(),
      public: this.editPublic(),
      source: this.editSource(),
    };
    try {
      const saved = await this.patch.mutateAsync({ id: template._id, data });
      if (this.selectedTemplate()?._id === template._id) this.selectTemplate({ ...template, ...saved });
    } catch (error) {
      console.error('Failed to update template', error);
    } finally {
      this.loading.set(false);
    }
  }

  protected async deleteTemplate({ _id, name }: StrategyTemplate): Promise<void> {
    if (this.loading() || !confirm(`Are you sure you want to delete "${name}"?`)) return;
    this.loading.set(true);
    try {
      await this.remove.mutateAsync(_id);
      if (this.selectedTemplate()?._id === _id) this.selectTemplate(undefined);
    } catch (error) {
      console.error('Failed to delete template', error);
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
}

/** A pattern that finds this text and nothing else. */
function literally(text: string): string {
  return text.replace(/[.*+?^${}()|[\]\\]/g, String.raw`\$&`);
}
