/*
 * Shows the talk with one agent and lets the user switch, begin, delete, clear and reread its
 * sessions. The agent comes from the address or from a choice in the list, and both ways end in
 * switchToAgent. From the chosen agent a chain of computed signals leads to its talks, the open
 * session, its messages and the rows on view, so setting one signal moves the page. The talks live
 * in TalksService and outlast this component, which steers them and tells ChatService which chat
 * is on show.
 */
import {
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton, MatMiniFabButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { MatSidenavModule } from '@angular/material/sidenav';
import { MatTooltip } from '@angular/material/tooltip';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { catchError, EMPTY, map, of, skip, switchMap, type Observable } from 'rxjs';
import { reasonOf } from '../../core/backend/failure';
import { QueryService } from '../../core/backend/query.service';
import { NoticesService } from '../../core/notices/notices.service';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { formatDateIn } from '../../core/timezone/format-date';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { DrawerFocusDirective } from '../../kit/focus/drawer-focus.directive';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import { InitialComponent } from '../../kit/initial/initial.component';
import { LoggerService } from '../../kit/logger/logger.service';
import { MarkupDirective } from '../../kit/markup/markup.directive';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { ProseComponent } from '../../kit/prose/prose.component';
import { StateComponent } from '../../kit/state/state.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { Agent, AgentSession } from '../../records/agent';
import { blankAgent } from '../agent-defaults';
import { ChatAgentInfoComponent } from '../agent-info/chat-agent-info.component';
import { AgentsService } from '../agents.service';
import { ChatService } from '../chat.service';
import { AnsweringComponent } from '../talk/answering.component';
import { ComposerComponent } from '../talk/composer.component';
import { DeliveryComponent } from '../talk/delivery.component';
import { NewestDirective } from '../talk/newest.directive';
import { TalkLines } from '../talk/talk-lines';
import { TalksService } from './agent-talks';
import { rowsOf, sessionName } from './chat-session';

/**
 * Stands in until a real agent is known. isNobody compares the object itself and switchToAgent its
 * id, so pass on this constant and not a copy.
 */
const PLACEHOLDER_AGENT: Agent = {
  ...blankAgent(),
  _id: 'default-agent',
  name: 'AI Assistant',
  role: 'Assistant',
  description: 'Your AI-powered assistant',
  instruction: 'Assist users with various tasks and questions',
  memory: true,
};

/** The chat with one agent: its sessions, and the talk in one of them. */
@Component({
  selector: 'chat-conversation',
  imports: [
    AnsweringComponent,
    ChatAgentInfoComponent,
    ComposerComponent,
    DeliveryComponent,
    DrawerFocusDirective,
    InitialComponent,
    KeepsFocusDirective,
    MarkupDirective,
    MatButton,
    MatIcon,
    MatIconButton,
    MatMenuModule,
    MatMiniFabButton,
    MatSidenavModule,
    MatTooltip,
    NewestDirective,
    ProseComponent,
    RouterLink,
    StateComponent,
    TipDirective,
    TzDatePipe,
  ],
  templateUrl: './chat-conversation.component.html',
  host: { class: 'block h-full' },
})
export class ChatConversationComponent {
  private readonly agentsService = inject(AgentsService);
  private readonly talksService = inject(TalksService);
  private readonly zone = inject(TimezoneService);
  private readonly media = inject(MediaWatcherService);
  private readonly logger = inject(LoggerService);
  private readonly notices = inject(NoticesService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  /** The session that a notice leads to. */
  private readonly fragment = toSignal(this.route.fragment);

  /** The agent's id, from the address. */
  readonly id = input<string>();

  private readonly area = viewChild(NewestDirective);

  /** As it was when it was chosen; the list may know it better by now. */
  private readonly chosen = signal(PLACEHOLDER_AGENT);
  /**
   * Looks the agent up by id, so a change in the list shows here at once. One that isn't in the
   * list, as when fetched singly, is shown as it was chosen.
   */
  protected readonly agent = computed(() => {
    const chosen = this.chosen();
    return this.agentsService.agents().find(({ _id }) => _id === chosen._id) ?? chosen;
  });
  /** The agent that the address names, when there is none. */
  private readonly missingId = signal<string | undefined>(undefined);
  /**
   * Tied to the present address, so moving to another agent ends it without a reset. The first
   * test keeps two undefined ids from counting as a match.
   */
  protected readonly missing = computed(() => !!this.missingId() && this.missingId() === this.id());

  /**
   * The service returns the same object for the same id, so choosing an agent again with fresher
   * data leaves the sessions and the open talk untouched.
   */
  protected readonly talks = computed(() => this.talksService.with(this.chosen()._id));
  protected readonly current = computed(() => this.talks().open());
  protected readonly sessions = computed(() => this.talks().sessions());
  /** Opened once: the user may choose another one afterwards. */
  private readonly named = computed(() => this.sessions().find(({ id }) => id() === this.fragment()));
  protected readonly talk = computed(() => this.current().talk);
  protected readonly chat = computed(() => this.current().chat());
  /**
   * A blank session is open before it is listed; it joins the list when it begins.
   */
  protected readonly isListed = computed(() => this.sessions().includes(this.current()));
  protected readonly isNobody = computed(() => this.chosen() === PLACEHOLDER_AGENT);
  /**
   * Nobody chosen counts as loading too, since an agent is still awaited.
   */
  protected readonly loading = computed(
    () => this.isNobody() || this.talks().loading() || this.talk().loading(),
  );
  protected readonly failed = computed(() => this.talks().failed() || this.talk().failed());

  protected readonly debugMode = signal(false);
  protected readonly rows = computed(() => {
    const zone = this.zone.timezone;
    const dayOf = (date: string) => formatDateIn(zone, date, 'longDate');
    return rowsOf(this.chat().messages, this.debugMode(), dayOf);
  });
  protected readonly sessionName = sessionName;

  protected readonly wide = computed(() => this.media.matches('lg'));
  protected readonly drawerMode = computed(() => (this.wide() ? 'side' : 'over'));
  /**
   * Follows the screen width, yet can be set by hand. A drawer closed on a wide screen stays
   * closed until the width crosses the limit again.
   */
  protected readonly drawerOpened = linkedSignal(() => this.wide());

  constructor() {
    const chats = inject(ChatService);
    // switchMap drops the search for the former id, so a late answer can't bring back an agent the
    // user has left.
    toObservable(this.id)
      .pipe(
        switchMap((id) => (id ? this.find(id) : this.first())),
        takeUntilDestroyed(),
      )
      .subscribe((agent) => {
        if (this.id()) this.logger.debug('[ngOnInit] Loaded agent from route:', agent.name);
        this.switchToAgent(agent);
      });
    // The list marks an agent before the address names it. What it held at first is an earlier visit's choice.
    this.agentsService.selectedAgent$.pipe(skip(1), takeUntilDestroyed()).subscribe((agent) => {
      if (!agent) return;
      this.switchToAgent(agent);
      // On a narrow screen the drawer would lie over the talk.
      if (this.wide()) this.drawerOpened.set(true);
    });
    // first() and find() both wait for this list; one that is already there isn't read again.
    if (!this.agentsService.agents().length) void this.agentsService.loadAgents();
    // Runs again whenever the open chat changes, so followers get new messages too. They get null
    // while the open session is unlisted.
    effect(() => chats.showChat(this.isListed() ? this.chat() : null));
    effect(() => {
      const session = this.named();
      // Untracked, so the effect depends on the named session alone. Otherwise a change read while
      // showing it could open it again over the user's later choice.
      if (session) untracked(() => void this.talks().show(session));
    });
    // Reads the sessions again only where the last reading failed.
    inject(TalkLines)
      .back$.pipe(takeUntilDestroyed())
      .subscribe(() => this.talks().failed() && void this.talks().load());
    // No filter is needed: welcome() skips other agents' sessions and known ones. A session begun
    // here is known even before its answer arrives, as its id is already the key it was created
    // with.
    inject(QueryService)
      .on<AgentSession>('agents/sessions', 'created')
      .pipe(takeUntilDestroyed())
      .subscribe((session) => this.talks().welcome(session));
    // Leaves the talks with every agent visited, not just the one on show.
    inject(DestroyRef).onDestroy(() => this.talksService.leave());
  }

  // ---- Agents ----

  switchToAgent(agent: Agent): void {
    // Compared before chosen changes. The same agent often arrives twice, from the list and from
    // the address, and then only its data is renewed.
    const isOpen = agent._id === this.chosen()._id;
    this.chosen.set(agent);
    if (this.debugMode()) this.debugSessionState();
    // talks() already belongs to the new agent here, because chosen was set above.
    if (!isOpen && agent._id !== PLACEHOLDER_AGENT._id) void this.talks().load();
  }

  private first(): Observable<Agent> {
    // The default applies to an empty list, so the placeholder stays until the first agent
    // arrives.
    return this.agentsService.agents$.pipe(map(([first = PLACEHOLDER_AGENT]) => first));
  }

  /** Until the list is there, nobody is shown. */
  private find(id: string): Observable<Agent> {
    return this.agentsService.agents$.pipe(
      switchMap((agents) => {
        const known = agents.find(({ _id }) => _id === id);
        // An empty list may just not be loaded yet, so nothing is emitted and the next list
        // decides.
        if (known || !agents.length) return known ? of(known) : EMPTY;
        // Takes the former agent off the page while the one from the address is fetched.
        this.chosen.set(PLACEHOLDER_AGENT);
        return this.agentsService.getAgent(id).pipe(
          catchError((error: unknown) => {
            // Only a 404 proves that there is no such agent; after another failure the placeholder
            // stays.
            if (reasonOf(error).code === 404) this.missingId.set(id);
            // Completes just this attempt. An error would end the outer subscription, and later
            // addresses would no longer be followed.
            return EMPTY;
          }),
        );
      }),
    );
  }

  // ---- Sessions ----

  switchToSession(id: string): void {
    const session = this.sessions().find((entry) => entry.id() === id);
    if (!session) return this.logger.warn(`[switchToSession] Session not found: ${id}`);
    this.leaveNotice();
    void this.talks().show(session);
  }

  createNewSession(): void {
    if (this.isNobody()) return this.logger.warn('No current agent selected');
    this.leaveNotice();
    // The new session is listed and open at once; begin() logs a failed creation itself, so
    // nothing is caught here.
    void this.talks().begin();
  }

  async deleteSession(id: string): Promise<void> {
    const session = this.sessions().find((entry) => entry.id() === id);
    if (!session) return;
    // Has to come before remove(), which opens another session at once, so that current() would no
    // longer match.
    if (session === this.current()) this.leaveNotice();
    try {
      await this.talks().remove(session);
      this.logger.debug('Backend session deleted successfully');
    } catch (error) {
      // By now remove() has put the entry back in the list.
      this.notices.failed('The session is still there', error);
    }
  }

  /** Once another session is chosen, the address names none: a notice could not lead to where the page is already. */
  private leaveNotice(): void {
    // Navigating without a fragment drops the present one, and replacing the entry keeps the Back
    // button from returning to it.
    if (this.fragment()) void this.router.navigate([], { relativeTo: this.route, replaceUrl: true });
  }

  /** Empties the view; reading the conversation again brings back what is stored. */
  async clearCurrentSession(): Promise<void> {
    // Held in a constant, as the user may open another session during the wait.
    const session = this.current();
    session.talk.clear();
    try {
      // Does nothing for a session without a record. If it fails, the view stays empty and only
      // the log tells.
      await session.note('', 0);
      this.logger.debug('Backend session cleared successfully');
    } catch (error) {
      this.logger.error('Failed to clear backend session:', error);
    }
  }

  async refreshConversation(): Promise<void> {
    // Without the list of sessions there is nothing sure to refresh, so that is read first; load()
    // then opens a session and reads its talk.
    if (this.talks().failed()) return this.talks().load();
    if (!this.isListed()) return this.logger.warn('No current session to refresh');
    const talk = this.talk();
    await talk.load();
    // A failed reading is seen in the signal. The notice is for messages still on view, which may
    // be out of date.
    if (talk.failed() && talk.messages().length)
      this.notices.tell('The conversation could not be read again. What you see may be old.', 'error', 5000);
  }

  toggleDebugMode(): void {
    this.debugMode.update((on) => !on);
    this.logger.debug('[toggleDebugMode] Debug mode:', this.debugMode() ? 'enabled' : 'disabled');
  }

  openAgentInfo(): void {
    this.drawerOpened.set(true);
  }

  // ---- Messages ----

  async submitMessage(text: string): Promise<void> {
    const session = this.current();
    // Not awaited yet, so the view scrolls down without waiting for the answer.
    const sent = session.talk.send(text);
    this.scrollToBottom();
    await sent;
    const messages = session.talk.messages();
    // A message with a delivery is still under way or was refused, so it doesn't count as stored.
    const stored = messages.filter(({ delivery }) => !delivery);
    const last = stored.findLast(({ role }) => role === 'user');
    // A refused message keeps its delivery. If "Hi", "Hello" and "Sum?" are all stored, "Sum?" is
    // noted with a count of 3; if "Sum?" still has a delivery, nothing is noted.
    const isRefused = messages.some((message) => message.delivery && message.text === text);
    if (!last || isRefused) return;
    try {
      await session.note(last.text, stored.length);
    } catch (error) {
      this.logger.error('Failed to update backend session:', error); // only the session's name is older then
    }
  }

  scrollToBottom(): void {
    // The area is undefined until the view has rendered it; then there is nothing to scroll.
    this.area()?.scrollToEnd();
  }

  /**
   * Called right after an agent is chosen, so it logs the new agent's sessions as they stand
   * before a reading.
   */
  private debugSessionState(): void {
    this.logger.debug('[DEBUG] Current session state:', {
      agent: this.chosen()._id,
      session: this.current().id(),
      sessions: this.sessions().map(({ chat }) => chat()),
    });
  }
}
