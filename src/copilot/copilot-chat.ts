import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';
import { replied, Talk, TalkLines, type TalkMessage } from '../agents';
import { messageOf, UNREACHABLE } from '../core/backend/failure';
import { recordsOf } from '../core/store/queries';
import { LoggerService } from '../kit/logger/logger.service';
import type { AgentSession } from '../records/agent';
import { CopilotPage } from './copilot-page';
import { CopilotService, toCopilotMessages } from './copilot.service';

export interface CopilotSessionEntry {
  _id: string;
  sessionId?: string;
  prompt: string;
}

const LONGEST_NAME = 60;

/** The user's talks with the copilot, of which one is open. */
@Service({ autoProvided: false })
export class CopilotChat {
  private readonly copilot = inject(CopilotService);
  private readonly lines = inject(TalkLines);
  private readonly page = inject(CopilotPage);
  private readonly logger = inject(LoggerService);

  readonly defaultSuggestions = [
    'How are my traders performing today?',
    'Which traders have the highest drawdown?',
    'Summarize my portfolio health',
    'Compare my performance over the last week',
  ];

  readonly session = signal<CopilotSessionEntry | null>(null);
  /** Each session keeps its talk, with what is still on its way there. */
  private readonly talks = new Map<string, Talk>();
  readonly talk = signal(this.newTalk());
  /** A session whose first message never arrived shows at least what it is about. */
  readonly said = computed((): readonly TalkMessage[] => {
    const talk = this.talk();
    const text = this.session()?.prompt;
    if (talk.messages().length || talk.loading() || talk.failed() || !text) return talk.messages();
    return [{ _id: 'prompt', text, role: 'user', createdAt: new Date().toISOString() }];
  });
  readonly messages = computed(() => toCopilotMessages(this.said()));
  readonly promptInput = signal('');
  /** The question that could not be sent yet. It came into the box by itself, so it is no draft. */
  private waiting = '';
  /** Tells when something outside the chat has asked a question; on small screens, the chat lies hidden then. */
  readonly asked = new Subject<void>();
  readonly isSendingChat = computed(() => this.talk().answering());
  readonly isLoading = computed(() => this.isSendingChat() && !this.session());
  readonly isBusy = this.isSendingChat;
  readonly sessions = signal<readonly CopilotSessionEntry[]>([]);
  readonly isLoadingSessions = signal(false);
  private sessionsFailed = false;

  constructor() {
    this.lines.back$.pipe(takeUntilDestroyed()).subscribe(() => {
      if (this.sessionsFailed) void this.loadSessions();
    });
    inject(DestroyRef).onDestroy(() => {
      for (const talk of [this.talk(), ...this.talks.values()]) talk.leave();
    });
  }

  async loadSessions(): Promise<void> {
    const talk = this.talk();
    this.isLoadingSessions.set(true);
    try {
      const found = recordsOf(await this.copilot.findSessions(50)).map(entryOf);
      this.sessionsFailed = false;
      // A talk that was begun meanwhile is in the list already.
      this.sessions.update((begun) => [
        ...begun,
        ...found.filter(({ _id }) => !begun.some((one) => one._id === _id)),
      ]);
      const isUntouched = talk === this.talk() && !talk.messages().length;
      if (found.length && isUntouched) void this.loadSession(found[0]._id);
    } catch (error) {
      this.sessionsFailed = true;
      this.logger.error('Failed to load copilot sessions', error);
    } finally {
      this.isLoadingSessions.set(false);
    }
  }

  async loadSession(id: string): Promise<void> {
    const session = this.sessions().find(({ _id }) => _id === id) ?? null;
    if (!session) return this.createNewSession();
    const talk = this.talks.get(id) ?? this.newTalk(session);
    this.talks.set(id, talk);
    this.session.set(session);
    this.talk.set(talk);
    await talk.load();
  }

  createNewSession(): void {
    this.session.set(null);
    this.talk.set(this.newTalk());
  }

  async deleteSession(id: string, event: Event): Promise<void> {
    event.stopPropagation(); // the click would open the talk and close the menu
    try {
      await this.copilot.removeSession(id);
    } catch (error) {
      return this.logger.error('Failed to delete copilot session', error);
    }
    this.talks.get(id)?.leave();
    this.talks.delete(id);
    this.sessions.update((sessions) => sessions.filter(({ _id }) => _id !== id));
    if (this.session()?._id !== id) return;
    const [next] = this.sessions();
    if (next) await this.loadSession(next._id);
    else this.createNewSession();
  }

  getSessionDisplayName({ prompt }: CopilotSessionEntry): string {
    return prompt.slice(0, LONGEST_NAME) || 'Untitled';
  }

  /** Sends what stands in the box, if the user lets the copilot think; the first message begins a session. */
  async handleSend(): Promise<void> {
    const text = this.promptInput().trim();
    if (!text || !this.page.supervisedEnabled() || this.isBusy()) return;
    this.promptInput.set('');
    await this.talk().send(text);
  }

  /** Asks for the user, and leaves in the box what was being written there. */
  ask(question: string): void {
    // While the copilot is off nothing is being written: what stands there is an earlier question.
    const isWritten = this.page.supervisedEnabled() && this.promptInput() !== this.waiting;
    const draft = isWritten ? this.promptInput() : '';
    this.promptInput.set(question);
    void this.handleSend();
    this.waiting = this.promptInput();
    if (draft) this.promptInput.set(draft);
  }

  /** Asks about a recommendation. */
  onRecommendationClick(text: string): void {
    this.asked.next();
    this.ask(text);
  }

  private newTalk(session?: CopilotSessionEntry): Talk {
    const name = `copilot:${Date.now()}`;
    let isAsked = false;
    const talk: Talk = new Talk(
      this.lines.to('copilot', {
        begin: async (text) => {
          if (session) throw new Error('Session not found');
          const made = isAsked ? await this.copilot.findSession(name) : undefined;
          isAsked = true;
          const entry = entryOf({
            ...(made ?? (await this.copilot.createSession(text, name))),
            prompt: text,
          });
          this.talks.set(entry._id, talk);
          this.sessions.update((sessions) => [entry, ...sessions]);
          if (talk === this.talk()) this.session.set(entry);
          return entry.sessionId!;
        },
        write: (sessionId, text) => this.write(sessionId, text),
      }),
      session?.sessionId,
    );
    return talk;
  }

  /** The answer may come with the reply, as a message of its own, or both ways. */
  private async write(sessionId: string, text: string) {
    try {
      const { agentResponse, ...message } = await this.copilot.sendFirstMessage(sessionId, text);
      return [message, ...(agentResponse?.text ? [replied(agentResponse.text, agentResponse.type)] : [])];
    } catch (error) {
      // Another window may have switched the copilot off.
      const reason = messageOf(error, 'Could not reach agent');
      if (reason !== UNREACHABLE) this.page.readUser();
      throw new Error(reason);
    }
  }
}

function entryOf({ _id, sessionId, prompt, name }: AgentSession): CopilotSessionEntry {
  return { _id, sessionId, prompt: prompt || name || '' };
}
