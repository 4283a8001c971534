import {
  afterNextRender,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { CdkTextareaAutosize } from '@angular/cdk/text-field';
import { FormsModule } from '@angular/forms';
import { MatIconButton, MatMiniFabButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatFormField, MatInput } from '@angular/material/input';
import { MatMenu, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { MatDrawer, MatDrawerContainer, MatDrawerContent } from '@angular/material/sidenav';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { catchError, EMPTY, firstValueFrom, switchMap } from 'rxjs';
import { messageOf } from '../../core/backend/failure';
import { NoticesService } from '../../core/notices/notices.service';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { formatDateIn } from '../../core/timezone/format-date';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { MarkupDirective } from '../../kit/markup/markup.directive';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { ProseComponent } from '../../kit/prose/prose.component';
import { StateComponent } from '../../kit/state/state.component';
import { blankAgent } from '../agent-defaults';
import { ChatAgentInfoComponent } from '../agent-info/chat-agent-info.component';
import type { Agent, AgentSession, ConversationEvent } from '../../records/agent';
import { AgentsService } from '../agents.service';
import { ChatService } from '../chat.service';
import {
  adopt,
  announced,
  isDuplicate,
  localMessage,
  newestActive,
  rowsOf,
  sessionName,
  toChatMessage,
  toChatSession,
  withHistory,
  type ChatMessage,
  type ChatSession,
} from './chat-session';

const PLACEHOLDER_AGENT: Agent = {
  ...blankAgent(),
  _id: 'default-agent',
  name: 'AI Assistant',
  role: 'Assistant',
  description: 'Your AI-powered assistant',
  instruction: 'Assist users with various tasks and questions',
  memory: true,
};

/** The chat with one agent: its sessions, the messages of one of them, and what the agent answers. */
@Component({
  selector: 'chat-conversation',
  imports: [
    CdkTextareaAutosize,
    ChatAgentInfoComponent,
    FormsModule,
    MarkupDirective,
    MatDrawer,
    MatDrawerContainer,
    MatDrawerContent,
    MatFormField,
    MatIcon,
    MatIconButton,
    MatInput,
    MatMenu,
    MatMenuItem,
    MatMenuTrigger,
    MatMiniFabButton,
    MatTooltip,
    ProseComponent,
    RouterLink,
    StateComponent,
    TzDatePipe,
  ],
  templateUrl: './chat-conversation.component.html',
  host: { class: 'block h-full' },
})
export class ChatConversationComponent {
  private readonly agentsService = inject(AgentsService);
  private readonly chatService = inject(ChatService);
  private readonly zone = inject(TimezoneService);
  private readonly media = inject(MediaWatcherService);
  private readonly logger = inject(LoggerService);
  private readonly notices = inject(NoticesService);
  private readonly injector = inject(Injector);

  /** The agent's id, from the address. */
  readonly id = input<string>();

  private readonly area = viewChild<ElementRef<HTMLElement>>('area');

  protected readonly agent = signal<Agent | undefined>(undefined);
  private readonly currentAgentId = computed(() => this.agent()?._id);
  private readonly agentSessions = signal<ReadonlyMap<string, readonly ChatSession[]>>(new Map());
  protected readonly currentSessionId = signal('');
  /** Holds what is said while there is no session. */
  private readonly standAloneChat = signal<ChatSession | undefined>(undefined);
  private readonly currentBackendSession = signal<AgentSession | undefined>(undefined);

  protected readonly sessions = computed(() => this.agentSessions().get(this.currentAgentId() ?? '') ?? []);
  protected readonly chat = computed(
    () => this.sessions().find(({ id }) => id === this.currentSessionId()) ?? this.standAloneChat(),
  );
  protected readonly debugMode = signal(false);
  protected readonly rows = computed(() => {
    const zone = this.zone.timezone;
    const dayOf = (date: string) => formatDateIn(zone, date, 'longDate');
    return rowsOf(this.chat()?.messages ?? [], this.debugMode(), dayOf);
  });
  /** The agent whose sessions are being read; a message has to wait for them. */
  private readonly loadingAgentId = signal('');
  protected readonly loading = computed(
    () => !!this.loadingAgentId() && this.loadingAgentId() === this.currentAgentId(),
  );
  protected readonly messageText = signal('');
  protected readonly canSend = computed(() => !!this.messageText().trim() && !this.loading());
  protected readonly sessionName = sessionName;

  protected readonly wide = computed(() => this.media.matches('lg'));
  protected readonly drawerMode = computed(() => (this.wide() ? 'side' : 'over'));
  protected readonly drawerOpened = linkedSignal(() => this.wide());

  constructor() {
    const id$ = toObservable(this.id);
    id$
      .pipe(
        switchMap((id) => (id ? this.agentsService.getAgent(id).pipe(catchError(() => EMPTY)) : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe((agent) => this.keepAgent(agent));
    id$
      .pipe(
        switchMap((id) => (id ? EMPTY : this.agentsService.agents$)),
        takeUntilDestroyed(),
      )
      .subscribe(([first = PLACEHOLDER_AGENT]) => this.keepAgent(first));
    this.agentsService.selectedAgent$.pipe(takeUntilDestroyed()).subscribe((agent) => {
      // The list may still hold the choice of an earlier visit; the address is what counts.
      if (!agent || agent._id !== this.id()) return;
      this.switchToAgent(agent);
      if (this.wide()) this.drawerOpened.set(true);
    });
    this.agentsService.conversationEvents$.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event && this.currentSessionId()) this.handleRealTimeConversationEvent(event);
    });
    if (!this.agentsService.agents().length) void this.agentsService.loadAgents();
    effect(() => this.chatService.showChat(this.chat() ?? null));
    afterNextRender(() => this.scrollToBottom());
  }

  // ---- Agents ----

  /** A record that was read anew leaves the session alone that the user has chosen meanwhile. */
  private keepAgent(agent: Agent): void {
    if (agent._id === this.currentAgentId()) this.agent.set(agent);
    else this.switchToAgent(agent);
  }

  switchToAgent(agent: Agent): void {
    if (agent._id !== this.currentAgentId()) this.showNoSession();
    this.agent.set(agent);
    if (this.debugMode()) this.debugSessionState();
    const newest = newestActive(this.sessions());
    if (newest) void this.switchToSession(newest.id);
    else void this.loadAgentSessionsFromBackend(agent._id);
  }

  private async loadAgentSessionsFromBackend(agentId: string): Promise<void> {
    if (this.loadingAgentId() === agentId || agentId === PLACEHOLDER_AGENT._id) return;
    this.loadingAgentId.set(agentId);
    const records = await this.agentsService.loadSessionsForAgent(agentId);
    if (this.loadingAgentId() === agentId) this.loadingAgentId.set('');
    this.setSessions(agentId, records.map(toChatSession));
    if (agentId !== this.currentAgentId()) return;
    const newest = newestActive(this.sessions());
    if (newest) void this.switchToSession(newest.id);
    else this.showNoSession();
  }

  // ---- Sessions ----

  async switchToSession(id: string): Promise<void> {
    const session = this.sessions().find((entry) => entry.id === id);
    if (!session) return this.logger.warn(`[switchToSession] Session not found: ${id}`);
    this.show(session);
    if (!session.backendSessionId) return;
    const shown = idsOf(session);
    try {
      const record = await firstValueFrom(this.agentsService.getSession(session.backendSessionId));
      if (this.currentSessionId() === id) this.currentBackendSession.set(record);
      await this.loadConversation(id, shown);
    } catch (error) {
      this.logger.error('Failed to load backend session:', error);
    }
  }

  async createNewSession(): Promise<void> {
    const agentId = this.currentAgentId();
    if (!agentId) return this.logger.warn('No current agent selected');
    try {
      await this.createSession(agentId);
    } catch (error) {
      this.logger.error('Failed to create backend session:', error);
      this.createLocalSession(agentId);
    }
  }

  /** The entry goes at once, and comes back when the back end refuses. */
  async deleteSession(id: string): Promise<void> {
    const agentId = this.currentAgentId();
    const before = this.sessions();
    const session = before.find((entry) => entry.id === id);
    if (!agentId || !session) return;
    const rest = before.filter((entry) => entry !== session);
    this.setSessions(agentId, rest);
    if (id === this.currentSessionId()) {
      if (rest[0]) void this.switchToSession(rest[0].id);
      else this.showNoSession();
    }
    if (!session.backendSessionId) return;
    try {
      await firstValueFrom(this.agentsService.deleteSession(session.backendSessionId));
    } catch (error) {
      this.logger.error('Failed to delete backend session:', error);
      const now = this.agentSessions().get(agentId) ?? [];
      this.setSessions(agentId, now.toSpliced(before.indexOf(session), 0, session));
      this.notices.tell(`The session is still there: ${messageOf(error)}`, 'error', 5000);
    }
  }

  async clearCurrentSession(): Promise<void> {
    const chat = this.chat();
    if (!chat) return this.logger.warn('No current session to clear');
    this.changeChat(chat.id, () => ({ messages: [], lastMessage: '', lastMessageAt: now() }));
    await this.saveMetadata(chat.id, '', 'Failed to clear backend session:');
  }

  async refreshConversation(): Promise<void> {
    const chat = this.chat();
    if (!this.currentSessionId() || !chat) return this.logger.warn('No current session to refresh');
    await this.loadConversation(chat.id, idsOf(chat));
  }

  /** Leaves nothing open, so that the next agent starts from what the back end has. */
  resetChat(): void {
    const agentId = this.currentAgentId();
    if (agentId) this.setSessions(agentId, []);
    this.showNoSession();
    this.drawerOpened.set(false);
  }

  toggleDebugMode(): void {
    this.debugMode.update((on) => !on);
    this.logger.debug('[toggleDebugMode] Debug mode:', this.debugMode() ? 'enabled' : 'disabled');
  }

  openAgentInfo(): void {
    this.drawerOpened.set(true);
  }

  // ---- Messages ----

  protected sendOnEnter(event: Event): void {
    if ((event as KeyboardEvent).shiftKey || (event as KeyboardEvent).isComposing) return;
    event.preventDefault();
    void this.submitMessage();
  }

  async submitMessage(): Promise<void> {
    const text = this.messageText().trim();
    const agentId = this.currentAgentId();
    if (!agentId || !this.canSend()) return;
    this.messageText.set('');
    if (!this.currentSessionId()) {
      try {
        await this.createSession(agentId);
      } catch (error) {
        this.logger.error('Failed to create backend session:', error);
        if (agentId === this.currentAgentId())
          this.addMessageToChat('Failed to create session. Please try again.', false, 'error');
        return;
      }
    }
    await this.sendMessageToBackend(agentId, text);
  }

  private async sendMessageToBackend(agentId: string, text: string): Promise<void> {
    // The user may have moved on while the session was made.
    const sessionId = this.agentSessions()
      .get(agentId)
      ?.find(({ id }) => id === this.currentSessionId())?.id;
    if (!sessionId)
      return this.notices.tell('The message was not sent, since you had left the chat', 'error', 5000);
    const copy = this.addMessageToChat(text, true, 'user_message');
    const loadingId = this.addLoadingMessage(sessionId);
    try {
      const stored = await firstValueFrom(this.agentsService.sendMessage(agentId, sessionId, text));
      this.changeMessages(sessionId, (messages) =>
        adopt(without(messages, loadingId), copy.id, toChatMessage(stored)),
      );
    } catch (error) {
      this.logger.error('[sendMessageToBackend] Error:', error);
      this.changeMessages(sessionId, (messages) => without(messages, loadingId));
      const note = 'Sorry, I encountered an error processing your request. Please try again.';
      this.addMessageToChat(note, false, 'error', sessionId);
    }
  }

  /** Adds what is said on this side: the user's copy of a message, or a note about a failure. */
  private addMessageToChat(
    text: string,
    isMine: boolean,
    type: string,
    sessionId = this.chat()?.id,
  ): ChatMessage {
    const message = localMessage(text, isMine, type);
    if (!sessionId) {
      const id = `chat_${Date.now()}`;
      const status = 'ACTIVE';
      this.standAloneChat.set({ id, messages: [], lastMessage: '', lastMessageAt: now(), status });
      sessionId = id;
    }
    this.changeChat(sessionId, ({ messages }) => ({
      messages: isDuplicate(messages, message) ? messages : [...messages, message],
      lastMessage: text,
      lastMessageAt: now(),
    }));
    void this.saveMetadata(sessionId, text, 'Failed to update backend session:');
    this.scrollToBottom();
    return message;
  }

  /** Shows that the message is on its way. */
  private addLoadingMessage(sessionId: string): string {
    const id = `loading_${Date.now()}`;
    const bubble = { ...localMessage('', false, 'loading'), id };
    this.changeMessages(sessionId, (messages) =>
      messages.some(({ type }) => type === 'loading') ? messages : [...messages, bubble],
    );
    this.scrollToBottom();
    return id;
  }

  handleRealTimeConversationEvent({ type, data, eventNumber }: ConversationEvent): void {
    const chat = this.chat();
    if (!data || !chat || data.sessionId !== this.currentSessionId()) return;
    const message = toChatMessage(data);
    if (type === 'created') {
      const messages = announced(chat.messages, message);
      if (messages === chat.messages) {
        this.logger.debug(`[Real-time] Message #${eventNumber} already exists in chat, skipping duplicate`);
        return;
      }
      const { content, createdAt } = message;
      this.changeChat(chat.id, () => ({
        messages: [...messages],
        lastMessage: content,
        lastMessageAt: createdAt,
      }));
      this.scrollToBottom();
    } else if (type === 'patched') {
      const { id, content, value, createdAt } = message;
      this.changeMessages(chat.id, (messages) =>
        messages.map((shown) => (shown.id === id ? { ...shown, content, value, createdAt } : shown)),
      );
    }
  }

  scrollToBottom(): void {
    afterNextRender(
      () => {
        const area = this.area()?.nativeElement;
        area?.scrollTo({ top: area.scrollHeight });
      },
      { injector: this.injector },
    );
  }

  private async loadConversation(sessionId: string, shownBefore: ReadonlySet<string>): Promise<void> {
    try {
      const history = await this.agentsService.loadConversationsForSession(sessionId);
      const last = history.at(-1);
      this.changeChat(sessionId, ({ messages }) => ({
        messages: withHistory(history, messages, shownBefore),
        ...(last && { lastMessage: last.content, lastMessageAt: last.createdAt }),
      }));
      if (sessionId === this.currentSessionId()) this.scrollToBottom();
    } catch {
      this.changeMessages(sessionId, () => []); // the service has logged the reason
    }
  }

  private async createSession(agentId: string): Promise<void> {
    const metadata = { purpose: 'chat-conversation', createdFrom: 'frontend' };
    const record = await firstValueFrom(this.agentsService.createSession(agentId, metadata));
    const session = { ...toChatSession(record), lastMessage: '', lastMessageAt: now() };
    this.setSessions(agentId, [...(this.agentSessions().get(agentId) ?? []), session]);
    if (agentId !== this.currentAgentId()) return;
    this.show(session);
    this.currentBackendSession.set(record);
  }

  private createLocalSession(agentId: string): void {
    const id = `local_session_${agentId}_${Date.now()}`;
    const session = { id, messages: [], lastMessage: '', lastMessageAt: now(), status: 'ACTIVE' };
    this.setSessions(agentId, [...(this.agentSessions().get(agentId) ?? []), session]);
    if (agentId === this.currentAgentId()) this.show(session);
  }

  private async saveMetadata(sessionId: string, lastMessage: string, failure: string): Promise<void> {
    const chat = this.chat();
    const record = this.currentBackendSession();
    // Written as a whole: without the stored record, the keys of others would be lost.
    if (!chat?.backendSessionId || chat.id !== sessionId || record?._id !== chat.backendSessionId) return;
    const metadata = {
      ...Object.fromEntries(
        Object.entries(record.metadata ?? {}).map(([key, value]) => [key, String(value)]),
      ),
      lastMessage,
      messageCount: String(chat.messages.length),
      lastActivity: now(),
    };
    try {
      const saved = await firstValueFrom(this.agentsService.updateSession(record._id, { metadata }));
      if (this.currentBackendSession()?._id === saved._id) this.currentBackendSession.set(saved);
    } catch (error) {
      this.logger.error(failure, error);
    }
  }

  private show(session: ChatSession): void {
    this.standAloneChat.set(undefined);
    this.currentSessionId.set(session.id);
    this.currentBackendSession.set(undefined);
    this.scrollToBottom();
  }

  private showNoSession(): void {
    this.standAloneChat.set(undefined);
    this.currentSessionId.set('');
    this.currentBackendSession.set(undefined);
  }

  private setSessions(agentId: string, sessions: readonly ChatSession[]): void {
    this.agentSessions.update((all) => new Map(all).set(agentId, sessions));
  }

  private changeMessages(id: string, change: (messages: ChatMessage[]) => ChatMessage[]): void {
    this.changeChat(id, ({ messages }) => ({ messages: change(messages) }));
  }

  /** Changes the chat with that id, whichever agent it belongs to: answers fill what they were asked for. */
  private changeChat(id: string, change: (chat: ChatSession) => Partial<ChatSession>): void {
    const changed = (chat: ChatSession) => (chat.id === id ? { ...chat, ...change(chat) } : chat);
    this.standAloneChat.update((chat) => chat && changed(chat));
    this.agentSessions.update(
      (all) => new Map([...all].map(([agentId, sessions]) => [agentId, sessions.map(changed)])),
    );
  }

  private debugSessionState(): void {
    this.logger.debug('[DEBUG] Current session state:', {
      agent: this.currentAgentId(),
      session: this.currentSessionId(),
      sessions: this.agentSessions(),
    });
  }
}

function without(messages: readonly ChatMessage[], id: string): ChatMessage[] {
  return messages.filter((message) => message.id !== id);
}

function idsOf({ messages }: ChatSession): ReadonlySet<string> {
  return new Set(messages.map(({ id }) => id));
}

function now(): string {
  return new Date().toISOString();
}
