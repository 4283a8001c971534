/*
 * Lists the research jobs with search, category and sort order, and sends new questions. The jobs
 * come from the service as a signal, and the list is derived from them and the three choices,
 * which are signals too. On opening, the jobs are loaded once with the loading flag up, then read
 * again in the background while one of them runs. Sending resolves even when it fails, so its
 * result is inspected, whereas a refused deletion is caught.
 */
import { TitleCasePipe, UpperCasePipe } from '@angular/common';
import { afterNextRender, Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatFormField } from '@angular/material/form-field';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSelectModule } from '@angular/material/select';
import { RouterLink } from '@angular/router';
import { ComposerComponent } from '../agents';
import { digits } from '../core/figures';
import { NoticesService } from '../core/notices/notices.service';
import { TzDatePipe } from '../core/timezone/date.pipes';
import { KeepsFocusDirective } from '../kit/focus/keeps-focus.directive';
import { MediaWatcherService } from '../kit/media/media-watcher.service';
import { PageHeaderComponent } from '../kit/page-header/page-header.component';
import { SearchFieldComponent } from '../kit/search-field/search-field.component';
import { StateComponent } from '../kit/state/state.component';
import { TipDirective } from '../kit/tip/tip.directive';
import type { Advisor } from '../records/advisor';
import { AdvisorService } from './advisor.service';
import { isoTime, matching, STATUS } from './entries';
import { whileRunning } from './while-running';

const QUESTION = 'What would you like to research today?';
const EXAMPLES =
  "(e.g., 'Analyze the latest trends in renewable energy', 'Compare crypto market performance', 'Research AI impact on finance')";

/** All questions to the advisor, and the box for a new one. */
@Component({
  selector: 'advisor-home',
  imports: [
    ComposerComponent,
    KeepsFocusDirective,
    MatFormField,
    MatIcon,
    MatIconButton,
    MatProgressSpinner,
    MatSelectModule,
    PageHeaderComponent,
    RouterLink,
    SearchFieldComponent,
    StateComponent,
    TipDirective,
    TitleCasePipe,
    TzDatePipe,
    UpperCasePipe,
  ],
  templateUrl: './advisor-home.component.html',
  host: { class: 'flex h-full flex-col low:overflow-y-auto' },
})
export class AdvisorHomeComponent {
  protected readonly service = inject(AdvisorService);
  private readonly notices = inject(NoticesService);
  private readonly media = inject(MediaWatcherService);
  /**
   * Read as an ElementRef and not as the component, because the constructor looks for the textarea
   * inside its element.
   */
  private readonly composer = viewChild.required<ComposerComponent, ElementRef<HTMLElement>>(
    ComposerComponent,
    { read: ElementRef },
  );

  /**
   * Apart from 'all', a slug is compared with a job's status as it stands, so it must be spelt
   * like the status: 'succeeded' is only shown as Completed.
   */
  protected readonly categories = [
    { slug: 'all', title: 'All Sessions' },
    { slug: 'running', title: 'Running' },
    { slug: 'succeeded', title: 'Completed' },
    { slug: 'failed', title: 'Failed' },
    { slug: 'canceled', title: 'Canceled' },
  ];
  protected readonly looks = STATUS;
  /**
   * requireSync works because the service keeps its jobs in a BehaviorSubject, which emits on
   * subscription; a source without a first value would throw here.
   */
  protected readonly advisors = toSignal(this.service.advisors$, { requireSync: true });
  protected readonly isLoading = toSignal(this.service.isLoading$, { requireSync: true });
  protected readonly messageText = signal('');
  /** On phones, also turned ones, examples would push the list out of sight. */
  protected readonly placeholder = computed(() =>
    this.media.matches('sm') && !this.media.isLow() ? `${QUESTION} ${EXAMPLES}` : QUESTION,
  );
  protected readonly selectedCategory = signal('all');
  protected readonly searchQuery = signal('');
  protected readonly selectedSort = signal<'newest' | 'oldest'>('newest');

  /**
   * Both matching and filter return new arrays, so the sort, which works in place, never reorders
   * the list that the service holds.
   */
  protected readonly filteredAdvisors = computed(() => {
    const category = this.selectedCategory();
    const direction = this.selectedSort() === 'newest' ? -1 : 1;
    // isoTime brings seconds and date strings into one form whose alphabetical order is that of
    // time; a direction of -1 turns it round for newest first. What is no time counts as now.
    return matching(this.advisors(), this.searchQuery())
      .filter(({ status }) => category === 'all' || status === category)
      .sort((a, b) => direction * isoTime(a.createdAt).localeCompare(isoTime(b.createdAt)));
  });
  /**
   * The sort order does not count, as it hides nothing.
   */
  protected readonly isFiltered = computed(() => !!this.searchQuery() || this.selectedCategory() !== 'all');

  constructor() {
    void this.service.loadAdvisors();
    // Needs the constructor's injection context for its effect. It refreshes instead of loading,
    // so the loading flag does not flicker every ten seconds.
    whileRunning(this.advisors, () => void this.service.refreshAdvisors());
    // The textarea is not in the page before the first render.
    afterNextRender(() => this.composer().nativeElement.querySelector('textarea')?.focus());
  }

  protected async submitMessage(message: string): Promise<void> {
    const { type, content } = await this.service.sendMessage({ message });
    // A failure is recognised by the type of the entry, since sendMessage does not reject.
    if (type !== 'error') return;
    this.notices.tell(content, 'error', 5000);
    // Gives the question back for another try, unless something else has been typed during the
    // request.
    if (!this.messageText()) this.messageText.set(message);
  }

  protected async deleteAdvisor(id: string): Promise<void> {
    try {
      await this.service.deleteAdvisor(id);
      await this.service.loadAdvisors();
    } catch (error) {
      this.notices.failed('The research session could not be deleted', error);
    }
  }

  /**
   * Only a succeeded job whose results are an object has facts. A figure that is 0 or absent is
   * left out with its icon: 12 sources and no images give one fact.
   */
  protected factsOf({ status, results }: Advisor): { icon: string; text: string }[] {
    if (status !== 'succeeded' || !results || typeof results === 'string') return [];
    const { num_sources, research_costs, duration_seconds, num_images } = results;
    return [
      ...(num_sources ? [{ icon: 'document-text', text: `${num_sources} Sources` }] : []),
      ...(research_costs ? [{ icon: 'currency-dollar', text: `$${digits(research_costs, 2, 3)}` }] : []),
      ...(duration_seconds ? [{ icon: 'clock', text: this.formatDuration(duration_seconds) }] : []),
      ...(num_images ? [{ icon: 'photo', text: `${num_images} Images` }] : []),
    ];
  }

  /**
   * Rounds down to whole units and drops the seconds once there are hours: 3725 gives "1h 2m", 125
   * gives "2m 5s", 59.9 gives "59s".
   */
  protected formatDuration(seconds: number): string {
    // Negated so that NaN, for which every comparison is false, ends here too, like 0.4.
    if (!(seconds >= 1)) return '< 1s';
    const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60)];
    if (hours) return `${hours}h ${minutes}m`;
    return `${minutes ? `${minutes}m ` : ''}${Math.floor(seconds % 60)}s`;
  }
}
