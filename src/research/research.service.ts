/*
 * Turns calls of the page into requests to the session service, and its events into streams. Reads
 * and changes go straight to that service, while creation goes through the shared record writes.
 * The talk is stored apart from the session, so reading it takes two steps: find the talk by name,
 * then read its lines.
 */
import { inject, Service } from '@angular/core';
import { filter, type Observable } from 'rxjs';
import { bubbleOf, TalkLines } from '../agents';
import type { Page } from '../core/backend/backend.service';
import { QueryService } from '../core/backend/query.service';
import { RecordWrites } from '../core/store/record-writes.service';
import type { ResearchOptions, ResearchSession, ResearchSessionEvent } from '../records/research';
import type { StrategyHistoryEntry } from '../records/strategy';

export interface ResearchMessage {
  role: 'user' | 'assistant' | 'thinking';
  text: string;
  ts: Date;
}

const SESSIONS = 'strategies/research';

/** The way to the research sessions. Nothing is kept here, and callers tell of failures. */
@Service()
export class ResearchService {
  private readonly queries = inject(QueryService);
  private readonly records = inject(RecordWrites);
  private readonly lines = inject(TalkLines);
  private readonly sessions = this.queries.service(SESSIONS);

  /** Tells when the connection is there, or there again. */
  readonly back$ = this.lines.back$;

  create(
    traderId: string,
    exchangeId: string,
    prompt: string,
    options?: ResearchOptions,
  ): Promise<ResearchSession> {
    // Without options the key is left out altogether, rather than sent as undefined.
    const request = { traderId, exchangeId, prompt, ...(options && { options }) };
    return this.records.create(SESSIONS, request, 'research', { done: 'started' });
  }

  find(limit = 50, skip = 0): Promise<Page<ResearchSession> | ResearchSession[]> {
    // Newest first, so a limit of 50 with a skip of 50 gives the 51st to the 100th newest. The
    // answer may be a page or a bare list, and callers have to handle both.
    return this.sessions.find({ query: { $sort: { createdAt: -1 }, $limit: limit, $skip: skip } });
  }

  get(id: string): Promise<ResearchSession> {
    return this.sessions.get(id);
  }

  remove(id: string): Promise<ResearchSession> {
    return this.sessions.remove(id);
  }

  patch(id: string, changes: Partial<ResearchSession>): Promise<ResearchSession> {
    return this.sessions.patch(id, changes);
  }

  /** The reply arrives with the session's events. */
  async sendMessage(id: string, text: string): Promise<void> {
    // A message is sent as a change of the session, and the promise tells only that the change was
    // accepted.
    await this.sessions.patch(id, { chatMessage: text });
  }

  /** What changes in one session, or in all of the user's. */
  watch$(id?: string): Observable<ResearchSessionEvent> {
    const changes = this.queries.on<ResearchSessionEvent>(SESSIONS, 'patched');
    // The stream carries changes of other sessions too, so those are filtered out here by id.
    return id === undefined ? changes : changes.pipe(filter(({ _id }) => _id === id));
  }

  removed$(): Observable<ResearchSession> {
    return this.queries.on(SESSIONS, 'removed');
  }

  created$(): Observable<ResearchSession> {
    return this.queries.on(SESSIONS, 'created');
  }

  /** The newest messages of a session's talk, the oldest of them first. */
  async loadConversations(id: string): Promise<ResearchMessage[]> {
    // The name ties the talk to the research session. The lines are then read by the talk's own
    // sessionId, not by the id given here.
    const query = { name: `research:${id}`, $limit: 1 };
    const [talk] = await this.queries.readRecords('agents/sessions', query);
    // A session without a talk yet gives an empty list rather than an error.
    if (!talk?.sessionId) return [];
    return (await this.lines.read(talk.sessionId)).filter(({ text }) => text).map(bubbleOf);
  }

  findHistory(strategyId: string, limit = 50): Promise<StrategyHistoryEntry[]> {
    const query = { strategyId, $sort: { createdAt: -1 }, $limit: limit };
    return this.queries.readRecords('strategies/history', query);
  }
}
