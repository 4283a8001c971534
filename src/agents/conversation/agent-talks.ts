import { computed, inject, Service, signal, type WritableSignal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { messageOf, reasonOf, UNREACHABLE } from '../../core/backend/failure';
import { randomUuid } from '../../core/store/random-uuid';
import { LoggerService } from '../../kit/logger/logger.service';
import type { AgentSession } from '../../records/agent';
import { AgentsService } from '../agents.service';
import { Talk } from '../talk/talk';
import { TalkLines } from '../talk/talk-lines';
import { newestActive, toChatMessage, withoutRepeats, type ChatSession } from './chat-session';

const NOT_SENT = 'Sorry, I encountered an error processing your request. Please try again.';
const NOT_BEGUN = 'Failed to create session. Please try again.';

/** The talks with each agent. They outlive the screen: what is on its way still arrives, and is there again. */
@Service()
export class TalksService {
  private readonly agents = inject(AgentsService);
  private readonly lines = inject(TalkLines);
  private readonly logger = inject(LoggerService);
  private readonly talks = new Map<string, AgentTalks>();

  with(agentId: string): AgentTalks {
    const known = this.talks.get(agentId);
    if (known) return known;
    const talks = new AgentTalks(agentId, this.agents, this.lines, this.logger);
    this.talks.set(agentId, talks);
    return talks;
  }

  /** Listens to nothing any more until a talk is opened again. */
  leave(): void {
    for (const talks of this.talks.values()) talks.leave();
  }
}

/** The sessions with one agent, of which one is open. */
export class AgentTalks {
  readonly sessions = signal<readonly SessionTalk[]>([]);
  readonly open: WritableSignal<SessionTalk>;
  /** What stands in the box, and isn't said yet. */
  readonly draft = signal('');
  readonly loading = signal(false);
  readonly failed = signal(false);
  private reading?: Promise<void>;

  constructor(
    readonly agentId: string,
    private readonly agents: AgentsService,
    private readonly lines: TalkLines,
    private readonly logger: LoggerService,
  ) {
    this.open = signal(this.blank());
  }

  /** Reads the sessions, and opens the one that was used last. */
  load(): Promise<void> {
    this.reading ??= this.read().finally(() => (this.reading = undefined));
    return this.reading;
  }

  async show(session: SessionTalk): Promise<void> {
    this.open.set(session);
    await session.talk.load();
  }

  /** Without a connection it is open all the same, and begins for the others with its first message. */
  async begin(): Promise<void> {
    const session = this.blank();
    this.sessions.update((sessions) => [...sessions, session]);
    this.open.set(session);
    await session.begin().catch((error) => this.logger.error('Failed to create backend session:', error));
  }

  /** Lists a session that has begun elsewhere, such as one of a trigger. It opens where none has and nothing is written. */
  welcome(record: AgentSession): void {
    const open = this.open();
    const isKnown = [open, ...this.sessions()].some(({ id }) => id() === record.sessionId);
    if (isKnown || record.agentId !== this.agentId) return;
    const session = this.blank();
    session.adopt(record);
    this.sessions.update((sessions) => [...sessions, session]);
    if (!open.record() && !open.talk.messages().length && !this.draft()) void this.show(session);
  }

  /** The entry goes at once, and comes back when the back end refuses. */
  async remove(session: SessionTalk): Promise<void> {
    const before = this.sessions();
    const rest = before.filter((other) => other !== session);
    this.sessions.set(rest);
    session.talk.leave();
    if (session === this.open()) {
      if (rest[0]) void this.show(rest[0]);
      else this.open.set(this.blank());
    }
    const record = session.record();
    if (!record) return;
    try {
      await firstValueFrom(this.agents.deleteSession(record._id));
    } catch (error) {
      this.sessions.update((now) => now.toSpliced(before.indexOf(session), 0, session));
      throw error;
    }
  }

  leave(): void {
    for (const { talk } of [this.open(), ...this.sessions()]) talk.leave();
  }

  private async read(): Promise<void> {
    this.loading.set(true);
    const before = this.sessions();
    try {
      const records = await this.agents.readSessions(this.agentId);
      const newest = newestActive(records.map((record) => ({ ...toSession(record), record })))?.record;
      const now = this.sessions();
      const listed = records.map((record) => {
        const known = now.find(({ id }) => id() === record.sessionId);
        // What was written before the sessions were known continues the newest one.
        const isFirst = record === newest && !now.length && !this.open().record();
        const session = known ?? (isFirst ? this.open() : this.blank());
        session.adopt(record);
        return session;
      });
      const isUnderWay = (session: SessionTalk) =>
        !before.includes(session) || session.talk.messages().some(({ delivery }) => delivery);
      this.sessions.set([...listed, ...now.filter((one) => !listed.includes(one) && isUnderWay(one))]);
      this.failed.set(false);
      const open = this.open();
      const isKept = this.sessions().includes(open) && isUnderWay(open);
      const next = isKept ? open : listed.find((session) => session.record() === newest);
      if (next) void this.show(next);
      else if (open.record()) this.open.set(this.blank());
    } catch {
      this.failed.set(true); // the service has logged the reason
    } finally {
      this.loading.set(false);
    }
  }

  private blank(): SessionTalk {
    const session: SessionTalk = new SessionTalk(this.agentId, this.agents, this.lines, async () => {
      // The first message may belong to a session that is there already.
      await (this.failed() ? this.load() : this.reading);
      if (this.failed()) throw new Error(UNREACHABLE);
      if (!session.record() && !this.sessions().includes(session))
        this.sessions.update((sessions) => [...sessions, session]);
    });
    return session;
  }
}

/** One session with its talk; without a record, it begins with its first message. */
export class SessionTalk {
  readonly record = signal<AgentSession | undefined>(undefined);
  readonly talk: Talk;
  private readonly key = randomUuid();
  private beginning?: Promise<string>;

  readonly id = computed(() => this.record()?.sessionId ?? this.key);
  /** As the conversation shows it, and as other screens may follow it. */
  readonly chat = computed((): ChatSession => {
    const record = this.record();
    const messages = withoutRepeats(this.talk.messages().map(toChatMessage));
    const last = messages.at(-1);
    return {
      ...(record ? toSession(record) : { lastMessage: '', lastMessageAt: '', status: 'ACTIVE' }),
      id: this.id(),
      messages,
      ...(last && { lastMessage: last.content, lastMessageAt: last.createdAt }),
    };
  });

  constructor(
    private readonly agentId: string,
    private readonly agents: AgentsService,
    lines: TalkLines,
    private readonly ready: () => Promise<void>,
  ) {
    this.talk = new Talk(
      lines.to(agentId, {
        begin: () => explained(this.begin(), NOT_BEGUN),
        write: async (id, text) => {
          const sent = firstValueFrom(agents.sendMessage(agentId, id, text));
          return [await explained(sent, NOT_SENT)];
        },
      }),
    );
  }

  adopt(record: AgentSession): void {
    this.record.set(record);
    this.talk.join(record.sessionId);
  }

  begin(): Promise<string> {
    this.beginning ??= this.create().finally(() => (this.beginning = undefined));
    return this.beginning;
  }

  /** Notes in the session's record what was said last; its other keys stay. */
  async note(lastMessage: string, messageCount: number): Promise<void> {
    const record = this.record();
    if (!record) return;
    const known = Object.entries(record.metadata ?? {}).map(([key, value]) => [key, String(value)]);
    const metadata = {
      ...Object.fromEntries(known),
      lastMessage,
      messageCount: String(messageCount),
      lastActivity: new Date().toISOString(),
    };
    this.record.set(await firstValueFrom(this.agents.updateSession(record._id, { metadata })));
  }

  private async create(): Promise<string> {
    await this.ready();
    if (!this.record()) this.adopt(await this.createOnce());
    return this.id();
  }

  /** The connection may have broken after the session was made: then it is there under the same key. */
  private async createOnce(): Promise<AgentSession> {
    const metadata = { purpose: 'chat-conversation', createdFrom: 'frontend' };
    try {
      return await firstValueFrom(this.agents.createSession(this.agentId, metadata, this.key));
    } catch (error) {
      const isThere = reasonOf(error).code === 409;
      const sessions = isThere ? await this.agents.readSessions(this.agentId) : [];
      const own = sessions.find(({ sessionId }) => sessionId === this.key);
      if (own) return own;
      throw error;
    }
  }
}

function toSession({ _id, sessionId, status, metadata, updatedAt }: AgentSession): ChatSession {
  return {
    id: sessionId,
    messages: [],
    lastMessage: metadata?.['lastMessage'] ?? '',
    lastMessageAt: updatedAt ? new Date(updatedAt).toISOString() : new Date().toISOString(),
    backendSessionId: _id,
    status,
  };
}

/** A refusal in the agent's words, with the service's reason. A lost connection is none: the talk goes on. */
async function explained<T>(call: Promise<T>, refusal: string): Promise<T> {
  try {
    return await call;
  } catch (error) {
    const reason = messageOf(error);
    throw new Error(reason === UNREACHABLE ? reason : `${refusal} (${reason})`);
  }
}
