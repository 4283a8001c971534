/*
 * Wraps the back end's services for recommendations, assessments, sessions and conversations in
 * promises, and turns stored talk into chat bubbles. A session has two keys here: the `id` of its
 * record, and the `sessionId` that its conversations are filed under. Methods that take an `id` to
 * send or load messages fetch the session first to learn the other key; those that take a
 * `sessionId` use it directly. Nothing is caught, so each rejection reaches the caller.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { bubbleOf, TalkLines, type TalkMessage } from '../agents';
import type { AgentSession, ConversationMessage } from '../records/agent';
import type { Page } from '../core/backend/backend.service';
import { QueryService } from '../core/backend/query.service';
import { recordsOf } from '../core/store/queries';
import type { CopilotMessage, CopilotRecommendation, SentMessage } from '../records/copilot';

const SESSIONS = 'agents/sessions';
const CONVERSATIONS = 'agents/sessions/conversations';
/** What the copilot's page asks of the back end besides its lists. Callers tell of failures. */
@Service()
export class CopilotService {
  private readonly queries = inject(QueryService);
  private readonly lines = inject(TalkLines);

  patchRecommendation(id: string, changes: Partial<CopilotRecommendation>): Promise<CopilotRecommendation> {
    return this.queries.service('copilot/recommendations').patch(id, changes);
  }

  triggerAssessment(): Promise<unknown> {
    return this.queries.service('copilot/help').create({});
  }

  /**
   * The default name is made anew at each call from the current milliseconds. A caller that passes
   * its own name can look for the session later with `findSession`.
   */
  createSession(prompt: string, name = `copilot:${Date.now()}`): Promise<AgentSession> {
    return this.queries.service(SESSIONS).create({ name, agentId: 'copilot', prompt });
  }

  sendFirstMessage(sessionId: string, text: string): Promise<SentMessage> {
    return this.queries.service(CONVERSATIONS).create({ text, role: 'user', sessionId });
  }

  /**
   * Sorted by newest first, so the limit cuts off the oldest: `findSession` relies on the default
   * and searches the newest 50.
   */
  findSessions(limit = 50): Promise<Page<AgentSession> | AgentSession[]> {
    const query = { agentId: 'copilot', $sort: { createdAt: -1 }, $limit: limit };
    return this.queries.service(SESSIONS).find({ query });
  }

  /** The session of that name, if it was made. */
  async findSession(name: string): Promise<AgentSession | undefined> {
    return recordsOf(await this.findSessions()).find((session) => session.name === name);
  }

  removeSession(id: string): Promise<AgentSession> {
    return this.queries.service(SESSIONS).remove(id);
  }

  async sendMessage(id: string, text: string): Promise<SentMessage> {
    // The message has to carry the `sessionId`, not the record's id. Without one it would belong
    // to no session, so this throws, while `loadConversations` just answers with an empty list.
    const { sessionId } = await this.session(id);
    if (!sessionId) throw new Error('Session not found');
    return this.sendFirstMessage(sessionId, text);
  }

  /** The newest messages of a session, the oldest of them first. */
  async loadConversations(id: string): Promise<CopilotMessage[]> {
    const { sessionId } = await this.session(id);
    if (!sessionId) return [];
    return toCopilotMessages(await this.lines.read(sessionId));
  }

  watch$(sessionId: string): Observable<ConversationMessage> {
    return this.lines.said$(sessionId);
  }

  private session(id: string): Promise<AgentSession> {
    return this.queries.service(SESSIONS).get(id);
  }
}

/** As bubbles; what the agent was told beforehand is none. */
export function toCopilotMessages(messages: readonly TalkMessage[]): CopilotMessage[] {
  // Messages with an empty text drop out too; the others keep their order.
  return messages.filter(({ text, type }) => text && type !== 'system_prompt').map(bubbleOf);
}
