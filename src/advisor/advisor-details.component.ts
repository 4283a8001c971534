/*
 * Follows the question named by the id input and shows its messages beside a searchable list of
 * all questions. A change of id loads the messages for the new one, and the computed signals pick
 * the matching question and messages out of the service's shared lists. Once a fresh list shows
 * that the question no longer exists, an effect leads away from it. Deleting does its own
 * navigation, so it holds that effect back through a flag.
 */
import { TitleCasePipe, UpperCasePipe } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { Router, RouterLink } from '@angular/router';
import { NoticesService } from '../core/notices/notices.service';
import { TzDatePipe } from '../core/timezone/date.pipes';
import { KeepsFocusDirective } from '../kit/focus/keeps-focus.directive';
import { SearchFieldComponent } from '../kit/search-field/search-field.component';
import { StateComponent } from '../kit/state/state.component';
import { ToComeComponent } from '../kit/state/to-come.component';
import { TipDirective } from '../kit/tip/tip.directive';
import type { AdvisorMessage } from '../records/advisor';
import { AdvisorEntryComponent } from './advisor-entry.component';
import { AdvisorService } from './advisor.service';
import { consolidateResearchReports, isoTime, matching, outputOf, STATUS } from './entries';
import { whileRunning } from './while-running';

/** One question with all that was found out about it, beside the list of the others. */
@Component({
  selector: 'advisor-details',
  imports: [
    AdvisorEntryComponent,
    KeepsFocusDirective,
    MatButton,
    MatIcon,
    MatIconButton,
    MatProgressSpinner,
    MatTooltip,
    RouterLink,
    SearchFieldComponent,
    StateComponent,
    TipDirective,
    TitleCasePipe,
    ToComeComponent,
    TzDatePipe,
    UpperCasePipe,
  ],
  templateUrl: './advisor-details.component.html',
  host: { class: 'flex h-full max-lg:flex-col' },
})
export class AdvisorDetailsComponent {
  protected readonly service = inject(AdvisorService);
  private readonly notices = inject(NoticesService);
  private readonly router = inject(Router);
  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');

  readonly id = input.required<string>();

  protected readonly looks = STATUS;
  protected readonly advisors = toSignal(this.service.advisors$, { requireSync: true });
  private readonly allMessages = toSignal(this.service.messages$, { requireSync: true });
  protected readonly searchQuery = signal('');
  protected readonly isSessionsSectionExpanded = signal(true);
  /**
   * Undefined until the list holds the question, and again once it is gone; the redirect in the
   * constructor relies on this.
   */
  protected readonly advisor = computed(() => this.advisors().find(({ _id }) => _id === this.id()));
  protected readonly isAutoRefreshActive = computed(() => this.advisor()?.status === 'running');
  /**
   * Latest change first: b is compared with a, and a question never updated counts by its creation
   * time.
   */
  protected readonly filteredAdvisors = computed(() =>
    matching(this.advisors(), this.searchQuery()).sort((a, b) =>
      isoTime(b.updatedAt ?? b.createdAt).localeCompare(isoTime(a.updatedAt ?? a.createdAt)),
    ),
  );
  /**
   * The shared list can hold messages of several questions, so it is narrowed to this one before
   * reports are consolidated.
   */
  protected readonly messages = computed(() =>
    consolidateResearchReports(
      this.allMessages().filter(({ advisorId }) => advisorId === this.id()),
      '\n\n',
    ),
  );
  /** Whether the list is one that this screen has asked for: an older one may lack the newest questions. */
  protected readonly isListFresh = signal(false);
  /** The question whose messages have been asked for and answered. */
  protected readonly answered = signal('');
  /**
   * The latest request for messages, kept only to be compared by identity in loadMessages.
   */
  private reading?: Promise<unknown>;
  /**
   * True from before the delete request until the navigation after it has ended.
   */
  private readonly isDeleting = signal(false);

  protected readonly isoTime = isoTime;

  constructor() {
    // Set only when loading succeeds; after a failure the list isn't taken as proof that a
    // question is gone.
    void this.service.loadAdvisors().then(() => this.isListFresh.set(true));
    // The list beside it tells of the others.
    whileRunning(this.advisors, () => void this.refreshReports());
    effect(() => void this.loadMessages(this.id()));
    effect(() => {
      // Needs a fresh list with at least one question, none of them this one; an empty list
      // doesn't lead away. Replacing the URL keeps the Back button from returning to the missing
      // question.
      const isGone = this.isListFresh() && this.advisors().length > 0 && !this.advisor();
      if (isGone && !this.isDeleting()) void this.router.navigateByUrl('/advisor', { replaceUrl: true });
    });
    // Only for something new: whoever reads is left in peace while the list is asked for again.
    const newest = computed(() => this.messages().at(-1)?._id);
    // Depends on the id of the last message, so a reload that ends in the same message doesn't
    // move the page. It runs after rendering because scrollToBottom looks for the report in the
    // DOM.
    afterRenderEffect(() => {
      if (newest()) this.scrollToBottom();
    });
  }

  protected async refreshReports(): Promise<void> {
    // Both requests run side by side, and the promise rejects as soon as one of them fails.
    await Promise.all([this.service.refreshAdvisors(), this.loadMessages(this.id())]);
  }

  protected async deleteAdvisor(): Promise<void> {
    const id = this.id();
    // The position is taken before the request, since the question may no longer be in the list
    // afterwards.
    const place = this.advisors().findIndex(({ _id }) => _id === id);
    this.isDeleting.set(true);
    try {
      await this.service.deleteAdvisor(id);
      // If the user has opened another question while waiting, they stay there; the finally block
      // still resets the flag.
      if (this.id() !== id) return;
      const left = this.advisors();
      const next = left.length > 1 ? left[Math.min(place, left.length - 1)]._id : '';
      await this.router.navigate(['/advisor', ...(next ? [next] : [])]);
    } catch (error) {
      // A failed navigation ends up here too, as it is awaited in the same block.
      this.notices.failed('The research session could not be deleted', error);
    } finally {
      this.isDeleting.set(false);
    }
  }

  protected scrollToTop(): void {
    this.scroller().nativeElement.scrollTo({ top: 0, behavior: 'smooth' });
  }

  protected textOf({ type, data, message }: AdvisorMessage): string {
    if (type === 'research_completed') return 'The research task has been completed successfully';
    // Output in the data comes first for all remaining types; without it a report shows its
    // message and the others a fixed text.
    return outputOf(data) || (type === 'research_report' ? message : 'No content available');
  }

  /** To the report, or to the end as long as there is none. */
  private scrollToBottom(): void {
    const { nativeElement } = this.scroller();
    const report = nativeElement.querySelector('#research-report');
    if (report) report.scrollIntoView({ behavior: 'smooth', block: 'start' });
    else nativeElement.scrollTo({ top: nativeElement.scrollHeight, behavior: 'smooth' });
  }

  private async loadMessages(id: string): Promise<void> {
    // Each call replaces the stored promise. If a is requested, then b, and a answers last, the
    // stored promise is b's, so a is not marked as answered. If the request fails, answered keeps
    // its value and the error goes to the caller.
    const reading = (this.reading = this.service.loadMessages(id));
    await reading;
    if (this.reading === reading) this.answered.set(id); // an overtaken answer isn't shown
  }
}
