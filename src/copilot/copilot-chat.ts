import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import type { Subscription } from 'rxjs';
import type { AgentSession, ConversationMessage } from '../records/agent';
import { recordsOf } from '../core/store/queries';
import { LoggerService } from '../kit/logger/logger.service';
import { CopilotPage } from './copilot-page';
import type { CopilotMessage, SentMessage } from '../records/copilot';
import { CopilotService, isStep } from './copilot.service';

export interface CopilotSessionEntry {
  _id: string;
  sessionId?: string;
  prompt: string;
}

/** With these, the agent has said what it had to say. */
const ENDS: ReadonlySet<string | undefined> = new Set(['final_response', 'answer', 'response', 'error']);
const LONGEST_NAME = 60;

/** The user's talks with the copilot, of which one is open. */
@Service({ autoProvided: false })
export class CopilotChat {
  private readonly copilot = inject(CopilotService);
  private readonly page = inject(CopilotPage);
  private readonly logger = inject(LoggerService);

  readonly defaultSuggestions = [
    'How are my traders performing today?',
    'Which traders have the highest drawdown?',
    'Summarize my portfolio health',
    'Compare my performance over the last week',
  ];

  readonly messages = signal<readonly CopilotMessage[]>([]);
  readonly promptInput = signal('');
  readonly isLoading = signal(false);
  readonly isSendingChat = signal(false);
  readonly isBusy = computed(() => this.isLoading() || this.isSendingChat());
  readonly session = signal<CopilotSessionEntry | null>(null);
  readonly sessions = signal<readonly CopilotSessionEntry[]>([]);
  readonly isLoadingSessions = signal(false);

  /** Counts the moves between talks: what was asked for before a move no longer touches the view. */
  private moves = 0;
  private following?: Subscription;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.leave());
  }

  async loadSessions(): Promise<void> {
    const move = this.moves;
    this.isLoadingSessions.set(true);
    try {
      const found = recordsOf(await this.copilot.findSessions(50)).map(entryOf);
      // A talk that was begun meanwhile is in the list already.
      this.sessions.update((begun) => [
        ...begun,
        ...found.filter(({ _id }) => !begun.some((one) => one._id === _id)),
      ]);
      if (found.length && move === this.moves) void this.loadSession(found[0]._id);
    } catch (error) {
      this.logger.error('Failed to load copilot sessions', error);
    } finally {
      this.isLoadingSessions.set(false);
    }
  }

  async loadSession(id: string): Promise<void> {
    const move = this.leave();
    const session = this.sessions().find(({ _id }) => _id === id) ?? null;
    this.session.set(session);
    this.messages.set([]);
    // The answer that was awaited belongs to the talk that is left.
    this.endTurn();
    // First, so that nothing is missed that is said while the history is on its way.
    if (session?.sessionId) this._watchSession(session.sessionId);
    try {
      const history = await this.copilot.loadConversations(id);
      if (move !== this.moves) return;
      const prompt = session?.prompt;
      const known: CopilotMessage[] =
        history.length || !prompt ? history : [{ role: 'user', text: prompt, ts: new Date() }];
      this.messages.update((said) => [
        ...known,
        ...said.filter(
          ({ role, text }) => !known.slice(-10).some((one) => one.role === role && one.text === text),
        ),
      ]);
    } catch (error) {
      this.logger.error('Failed to load copilot session', error);
      if (move === this.moves) this.following?.unsubscribe();
    }
  }

  createNewSession(): void {
    this.leave();
    this.session.set(null);
    this.messages.set([]);
    this.endTurn();
  }

  async deleteSession(id: string, event: Event): Promise<void> {
    event.stopPropagation(); // the click would open the talk and close the menu
    try {
      await this.copilot.removeSession(id);
    } catch (error) {
      return this.logger.error('Failed to delete copilot session', error);
    }
    this.sessions.update((sessions) => sessions.filter(({ _id }) => _id !== id));
    if (this.session()?._id !== id) return;
    const [next] = this.sessions();
    if (next) await this.loadSession(next._id);
    else this.createNewSession();
  }

  getSessionDisplayName({ prompt }: CopilotSessionEntry): string {
    return prompt.slice(0, LONGEST_NAME) || 'Untitled';
  }

  /** Sends what stands in the box, if the user lets the copilot think. */
  async handleSend(): Promise<void> {
    if (!this.page.supervisedEnabled()) return;
    await (this.session() ? this.sendFollowUp() : this.sendPrompt());
  }

  async sendPrompt(): Promise<void> {
    const text = this.promptInput().trim();
    if (!text || this.isLoading()) return;
    const move = this.leave();
    this.session.set(null);
    this.isLoading.set(true);
    this.say(text);
    try {
      const entry = entryOf({ ...(await this.copilot.createSession(text)), prompt: text });
      this.sessions.update((sessions) => [entry, ...sessions]);
      if (move === this.moves) {
        this.session.set(entry);
        // First, so that no answer is missed.
        this._watchSession(entry.sessionId!);
      }
      const reply = await this.copilot.sendFirstMessage(entry.sessionId!, text);
      if (move === this.moves) this.takeReply(reply);
    } catch (error) {
      if (move === this.moves) this.fail(error);
    }
  }

  async sendFollowUp(): Promise<void> {
    const text = this.promptInput().trim();
    const session = this.session();
    if (!text || this.isSendingChat() || !session) return;
    const move = this.moves;
    this.say(text);
    if (session.sessionId) this._watchSession(session.sessionId);
    try {
      const reply = await this.copilot.sendMessage(session._id, text);
      if (move === this.moves) this.takeReply(reply);
    } catch (error) {
      if (move === this.moves) this.fail(error);
    }
  }

  private _watchSession(sessionId: string): void {
    this.following?.unsubscribe();
    this.following = this.copilot.watch$(sessionId).subscribe((message) => this.hear(message));
  }

  private hear(message: ConversationMessage): void {
    const { role, type, text } = message;
    if (role === 'user') return; // it stands there since it was sent
    const step = isStep(message);
    if (text) this.add(type === 'error' ? 'error' : step ? 'thinking' : 'assistant', text);
    if (ENDS.has(type) || (role === 'assistant' && !step)) this.endTurn();
  }

  /** The answer may come with the reply, as a message of its own, or both ways. */
  private takeReply({ agentResponse }: SentMessage): void {
    if (!agentResponse?.text || !this.isSendingChat()) return;
    this.add(agentResponse.type === 'error' ? 'error' : 'assistant', agentResponse.text);
    this.endTurn();
  }

  private say(text: string): void {
    this.messages.update((messages) => [...messages, { role: 'user', text, ts: new Date() }]);
    this.promptInput.set('');
    this.isSendingChat.set(true);
  }

  /** Adds what the agent says, unless it has said so since the last question. */
  private add(role: CopilotMessage['role'], text: string): void {
    const messages = this.messages();
    const turn = messages.slice(messages.findLastIndex((message) => message.role === 'user') + 1);
    const isSame = (message: CopilotMessage) =>
      message.text === text && (message.role === 'thinking') === (role === 'thinking');
    if (!turn.some(isSame)) this.messages.set([...messages, { role, text, ts: new Date() }]);
  }

  private fail(error: unknown): void {
    const text = (error as Partial<Error> | undefined)?.message || 'Could not reach agent';
    this.messages.update((messages) => [...messages, { role: 'error', text, ts: new Date() }]);
    this.endTurn();
  }

  private endTurn(): void {
    this.isLoading.set(false);
    this.isSendingChat.set(false);
  }

  private leave(): number {
    this.following?.unsubscribe();
    return ++this.moves;
  }
}

function entryOf({ _id, sessionId, prompt, name }: AgentSession): CopilotSessionEntry {
  return { _id, sessionId, prompt: prompt || name || '' };
}
