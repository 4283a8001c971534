/*
 * Merges two sources into one talk: the conversation held by the service and the messages found
 * for the questions. The service's streams become signals, and the computed signals narrow them by
 * the search text and the selected question. The methods mostly change the selection or call the
 * service, whose new values then flow back through the same signals. While a question is running,
 * an effect has the service keep its messages up to date, and that refresh is stopped when the
 * component is destroyed.
 */
import { TitleCasePipe } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  type OnDestroy,
  signal,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { ComposerComponent } from '../agents';
import { TzDatePipe } from '../core/timezone/date.pipes';
import { IntroductionComponent } from '../kit/list-drawer/introduction.component';
import { MediaWatcherService } from '../kit/media/media-watcher.service';
import { SearchFieldComponent } from '../kit/search-field/search-field.component';
import { StateComponent } from '../kit/state/state.component';
import { ToComeComponent } from '../kit/state/to-come.component';
import { TipDirective } from '../kit/tip/tip.directive';
import type { Advisor } from '../records/advisor';
import { AdvisorEntryComponent } from './advisor-entry.component';
import { AdvisorService, type AdvisorChatMessage } from './advisor.service';
import { consolidateResearchReports, isoTime, isRunning, matching, outputOf } from './entries';
import { whileRunning } from './while-running';

/** How a job's state is drawn in this list; others have no colour. */
const LOOKS: Readonly<Record<string, { icon: string; colours: string }>> = {
  running: { icon: 'arrow-path', colours: 'bg-warning-soft text-warning' },
  completed: { icon: 'check-circle', colours: 'bg-profit-soft text-profit' },
  failed: { icon: 'exclamation-circle', colours: 'bg-loss-soft text-loss' },
  pending: { icon: 'clock', colours: 'bg-info-soft text-info' },
};

/** All that was asked and found, in one talk, beside the list of questions. */
@Component({
  selector: 'advisor-chat',
  imports: [
    AdvisorEntryComponent,
    ComposerComponent,
    IntroductionComponent,
    MatIcon,
    MatIconButton,
    MatMenuModule,
    SearchFieldComponent,
    StateComponent,
    TipDirective,
    TitleCasePipe,
    ToComeComponent,
    TzDatePipe,
  ],
  templateUrl: './advisor-chat.component.html',
  host: { class: 'relative flex h-full' },
})
export class AdvisorChatComponent implements OnDestroy {
  protected readonly service = inject(AdvisorService);
  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');

  protected readonly introduction = [
    {
      title: 'Fast, Comprehensive Research',
      text: 'Get detailed research from multiple sources in minutes instead of hours. Our system gathers information from diverse, up-to-date sources and cross-checks facts to ensure accuracy and reduce bias.',
    },
    {
      title: 'Smart Analysis & Organization',
      text: 'Our intelligent system breaks down complex topics, gathers relevant information, and organizes it into clear, structured insights. This ensures more thorough and well-organized results than basic search tools.',
    },
    {
      title: 'Professional Reports Ready to Use',
      text: 'Get comprehensive reports with citations, summaries, and key insights that you can immediately use for presentations, decisions, or further analysis. No more spending hours compiling information from scattered sources.',
    },
  ];
  /**
   * These four streams must emit on subscribing, or requireSync throws while the component is
   * being created.
   */
  protected readonly advisors = toSignal(this.service.advisors$, { requireSync: true });
  protected readonly isLoading = toSignal(this.service.isLoading$, { requireSync: true });
  private readonly conversation = toSignal(this.service.conversation$, { requireSync: true });
  private readonly messages = toSignal(this.service.messages$, { requireSync: true });

  protected readonly currentMessage = signal('');
  protected readonly searchQuery = signal('');
  protected readonly selectedAdvisorId = signal('');
  private readonly media = inject(MediaWatcherService);
  /**
   * The width is read once, for the starting state; a later change of width leaves the drawer as
   * it is.
   */
  protected readonly drawerOpened = signal(this.media.matches('md'));

  protected readonly shownAdvisors = computed(() => matching(this.advisors(), this.searchQuery()));
  /**
   * With a question selected, the user's own messages all stay, whichever question they belong to,
   * and the others stay only if their advisorId matches. The times are compared as text, oldest
   * first; on a tie the conversation comes before the found messages, because it is spread first
   * and the sort is stable.
   */
  protected readonly consolidatedMessages = computed(() => {
    const selected = this.selectedAdvisorId();
    const found = this.service.convertToDisplayMessages(consolidateResearchReports(this.messages(), ''));
    return [...this.conversation().messages, ...found]
      .filter(({ advisorId, isMine }) => !selected || isMine || advisorId === selected)
      .sort((a, b) => isoTime(a.createdAt).localeCompare(isoTime(b.createdAt)));
  });
  /** The question whose answer is followed: the chosen one while it runs, else the first that does. */
  private readonly followed = computed(() => {
    // If a and b are running and b is selected, b is followed; if the selected one is finished, it
    // is a. With none running the result is undefined.
    const running = this.advisors().filter(isRunning);
    return (running.find(({ _id }) => _id === this.selectedAdvisorId()) ?? running.at(0))?._id;
  });

  constructor() {
    void this.service.loadAdvisors();
    // The effect depends on the id alone, so a list read again doesn't start the refresh anew as
    // long as the same question is followed.
    effect(() => {
      const id = this.followed();
      if (id) this.service.startMessageRefresh(id);
    });
    whileRunning(this.advisors, () => void this.service.refreshAdvisors());
    // Only for something new: whoever reads further up is left there.
    const count = computed(() => this.consolidatedMessages().length);
    // Runs after rendering, when scrollHeight already includes the new messages. The count is a
    // computed number, so messages rebuilt in the same quantity don't cause a scroll.
    afterRenderEffect(() => {
      if (!count()) return;
      const { nativeElement } = this.scroller();
      nativeElement.scrollTop = nativeElement.scrollHeight;
    });
  }

  ngOnDestroy(): void {
    // The service comes from an outer injector and can outlive this component, so the refresh has
    // to be ended here.
    this.service.stopMessageRefresh();
  }

  /**
   * A message that ends in an error is put back for another try, unless something else has been
   * typed meanwhile, which must not be overwritten. Only a result of type 'error' is handled so; a
   * rejected promise goes on to the caller.
   */
  protected async sendMessage(message: string): Promise<void> {
    const { type } = await this.service.sendMessage({ message });
    if (type === 'error' && !this.currentMessage()) this.currentMessage.set(message);
  }

  protected loadMessagesForAdvisor(id: string): void {
    // Selecting comes first, so messages already at hand are narrowed down before the request is
    // answered.
    this.selectedAdvisorId.set(id);
    if (!this.media.matches('md')) this.drawerOpened.set(false); // it covers the messages
    void this.service.loadMessages(id);
  }

  /**
   * Drops the selection and asks the service for the messages, whereas showAllMessages only drops
   * the selection and shows what is already loaded.
   */
  protected loadAllMessages(): void {
    this.showAllMessages();
    void this.service.loadAllMessages();
  }

  protected refresh(): void {
    void this.service.loadAdvisors();
    this.loadAllMessages();
  }

  protected showAllMessages(): void {
    this.selectedAdvisorId.set('');
  }

  /**
   * The selection goes too, so the list isn't left narrowed to one question after clearing.
   */
  protected clearConversation(): void {
    this.service.clearConversation();
    this.showAllMessages();
  }

  protected viewResults({ _id, query, results }: Advisor): void {
    // Without results nothing is added. A string is shown as it is, anything else as JSON indented
    // by two spaces. The time in the id tells repeated openings of the same results apart.
    if (!results) return;
    const text = typeof results === 'string' ? results : JSON.stringify(results, null, 2);
    this.service.addMessage({
      id: `results_${_id}_${Date.now()}`,
      type: 'assistant_response',
      isMine: false,
      content: `📊 Research Results for: "${query}"\n\n${text}`,
      createdAt: isoTime(),
    });
  }

  protected lookOf({ status }: Advisor) {
    // The record's type promises a look for any string, but a status without an entry yields
    // undefined at run time, hence the fallback.
    return LOOKS[status] ?? { icon: 'clock', colours: '' };
  }

  protected textOf({ type, data, content }: AdvisorChatMessage): string {
    if (type === 'research_completed') return 'Research task completed successfully';
    // Logs and reports prefer the output found in their data and fall back to content when that is
    // empty; other types use content directly.
    return type === 'research_logs' || type === 'research_report' ? outputOf(data) || content : content;
  }
}
