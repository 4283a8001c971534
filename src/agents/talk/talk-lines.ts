/*
 * Builds the `TalkLine` by which a talk begins a session, reads and writes its messages and hears
 * new ones. The agent's id is bound in when the line is made and goes along with `begin` and
 * `write`; reading and listening go by the session id alone.
 */
import { inject, Service } from '@angular/core';
import { filter, fromEventPattern, merge, type Observable } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import { LoggerService } from '../../kit/logger/logger.service';
import type { AgentSession, ConversationMessage } from '../../records/agent';
import type { TalkLine } from './talk';

const SESSIONS = 'agents/sessions';
const CONVERSATIONS = 'agents/sessions/conversations';
/**
 * Of a longer session the oldest messages are left out.
 */
const MOST_MESSAGES = 1000;

/** Leads from a talk to the messages of agents' sessions. */
@Service()
export class TalkLines {
  private readonly queries = inject(QueryService);
  private readonly logger = inject(LoggerService);

  /** Tells when the connection is there, or there again. */
  readonly back$: Observable<unknown> = fromEventPattern(
    (tell) => this.queries.backend.app.io.on('connect', tell),
    (tell) => this.queries.backend.app.io.off('connect', tell),
  );

  /** What a screen does in another way than others, it says in `own`. */
  to(agentId: string, own: Partial<TalkLine> = {}): TalkLine {
    // `own` is spread last, so a function given there replaces the one here entirely.
    return {
      begin: async () => {
        const session = await this.queries.service(SESSIONS).create<AgentSession>({ agentId });
        return session.sessionId;
      },
      read: (sessionId) => this.read(sessionId),
      write: async (sessionId, text) => {
        const message = { text, role: 'user', sessionId, agentId };
        // The list holds just the stored question; an answer has to come through `said$` or a
        // later `read`.
        return [await this.queries.service(CONVERSATIONS).create<ConversationMessage>(message)];
      },
      said$: (sessionId) => this.said$(sessionId),
      back$: this.back$,
      ...own,
    };
  }

  /** The newest messages, the oldest of them first. */
  async read(sessionId: string): Promise<ConversationMessage[]> {
    // Newest first, so that the limit cuts off the old end: of 1200 messages the first 200 are
    // missing, not the last. The reversal below restores the order of reading.
    const query = { sessionId, $sort: { createdAt: -1 }, $limit: MOST_MESSAGES };
    try {
      const messages = await this.queries.readRecords(CONVERSATIONS, query);
      this.logger.debug('[loadConversationsForSession] Found', messages.length, 'messages in', sessionId);
      return messages.reverse();
    } catch (error) {
      this.logger.error('Failed to load conversations for session:', error);
      // Thrown on after logging, so that the caller can tell a failure from a session without
      // messages.
      throw error;
    }
  }

  said$(sessionId: string): Observable<ConversationMessage> {
    // A message can come more than once, when created and with each patch, so listeners have to
    // match it by `_id`. The events cover all sessions; the filter keeps one, and a message
    // without a session id never passes, even if an empty id is asked for.
    return merge(
      this.queries.on<ConversationMessage>(CONVERSATIONS, 'created'),
      this.queries.on<ConversationMessage>(CONVERSATIONS, 'patched'),
    ).pipe(filter((message) => !!message.sessionId && message.sessionId === sessionId));
  }
}
