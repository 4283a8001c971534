import { DecimalPipe, TitleCasePipe, UpperCasePipe } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatFormField, MatInput, MatPrefix } from '@angular/material/input';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { ComposerComponent } from '../agents';
import { NoticesService } from '../core/notices/notices.service';
import { TzDatePipe } from '../core/timezone/date.pipes';
import { PageHeaderComponent } from '../kit/page-header/page-header.component';
import { StateComponent } from '../kit/state/state.component';
import type { Advisor, AdvisorFigures } from '../records/advisor';
import { AdvisorService } from './advisor.service';
import { isoTime, matching, STATUS } from './entries';
import { repeatWhile } from './repeat-while';

/** All questions to the advisor, and the box for a new one. */
@Component({
  selector: 'advisor-home',
  imports: [
    ComposerComponent,
    DecimalPipe,
    MatButton,
    MatFormField,
    MatIcon,
    MatIconButton,
    MatInput,
    MatOption,
    MatPrefix,
    MatSelect,
    MatTooltip,
    PageHeaderComponent,
    RouterLink,
    StateComponent,
    TitleCasePipe,
    TzDatePipe,
    UpperCasePipe,
  ],
  templateUrl: './advisor-home.component.html',
  host: { class: 'flex h-full flex-col' },
})
export class AdvisorHomeComponent {
  protected readonly service = inject(AdvisorService);
  private readonly notices = inject(NoticesService);

  protected readonly categories = [
    { slug: 'all', title: 'All Sessions' },
    { slug: 'running', title: 'Running' },
    { slug: 'succeeded', title: 'Completed' },
    { slug: 'failed', title: 'Failed' },
    { slug: 'canceled', title: 'Canceled' },
  ];
  protected readonly looks = STATUS;
  protected readonly advisors = toSignal(this.service.advisors$, { requireSync: true });
  protected readonly isLoading = toSignal(this.service.isLoading$, { requireSync: true });
  protected readonly messageText = signal('');
  protected readonly selectedCategory = signal('all');
  protected readonly searchQuery = signal('');
  protected readonly selectedSort = signal<'newest' | 'oldest'>('newest');

  protected readonly filteredAdvisors = computed(() => {
    const category = this.selectedCategory();
    const direction = this.selectedSort() === 'newest' ? -1 : 1;
    return matching(this.advisors(), this.searchQuery())
      .filter(({ status }) => category === 'all' || status === category)
      .sort((a, b) => direction * isoTime(a.createdAt).localeCompare(isoTime(b.createdAt)));
  });
  protected readonly isFiltered = computed(() => !!this.searchQuery() || this.selectedCategory() !== 'all');

  constructor() {
    void this.service.loadAdvisors();
    const isAnyRunning = computed(() => this.advisors().some(({ status }) => status === 'running'));
    repeatWhile(isAnyRunning, 10_000, () => void this.service.refreshAdvisors());
  }

  protected async submitMessage(message: string): Promise<void> {
    const { type, content } = await this.service.sendMessage({ message });
    if (type !== 'error') return;
    this.notices.tell(content, 'error', 5000);
    if (!this.messageText()) this.messageText.set(message);
  }

  protected async deleteAdvisor(id: string): Promise<void> {
    try {
      await this.service.deleteAdvisor(id);
    } catch (error) {
      this.notices.failed('The research session could not be deleted', error);
    }
  }

  protected figuresOf({ status, results }: Advisor): AdvisorFigures {
    return status === 'succeeded' && typeof results === 'object' ? results : {};
  }

  protected formatDuration(seconds: number): string {
    if (!(seconds >= 1)) return '< 1s';
    const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60)];
    if (hours) return `${hours}h ${minutes}m`;
    return `${minutes ? `${minutes}m ` : ''}${Math.floor(seconds % 60)}s`;
  }
}
