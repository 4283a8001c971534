import { inject, Service } from '@angular/core';
import { filter, type Observable } from 'rxjs';
import type { AgentSession, ConversationMessage } from '../records/agent';
import type { Page } from '../core/backend/backend.service';
import { QueryService } from '../core/backend/query.service';
import type { CopilotMessage, CopilotRecommendation, SentMessage } from '../records/copilot';

const SESSIONS = 'agents/sessions';
const CONVERSATIONS = 'agents/sessions/conversations';
const MOST_MESSAGES = 1000;

/** What an agent writes on its way to an answer. */
const STEPS: ReadonlySet<string | undefined> = new Set([
  'thinking',
  'tool_usage',
  'tool_response',
  'tool_call',
  'tool_result',
  'model_output',
]);

export function isStep({ type }: Pick<ConversationMessage, 'type'>): boolean {
  return STEPS.has(type);
}

/** What the copilot's page asks of the back end besides its lists. Callers tell of failures. */
@Service()
export class CopilotService {
  private readonly queries = inject(QueryService);

  patchRecommendation(id: string, changes: Partial<CopilotRecommendation>): Promise<CopilotRecommendation> {
    return this.queries.service('copilot/recommendations').patch(id, changes);
  }

  triggerAssessment(): Promise<unknown> {
    return this.queries.service('copilot/help').create({});
  }

  createSession(prompt: string): Promise<AgentSession> {
    const name = `copilot:${Date.now()}`;
    return this.queries.service(SESSIONS).create({ name, agentId: 'copilot', prompt });
  }

  sendFirstMessage(sessionId: string, text: string): Promise<SentMessage> {
    return this.queries.service(CONVERSATIONS).create({ text, role: 'user', sessionId });
  }

  findSessions(limit = 50): Promise<Page<AgentSession> | AgentSession[]> {
    const query = { agentId: 'copilot', $sort: { createdAt: -1 }, $limit: limit };
    return this.queries.service(SESSIONS).find({ query });
  }

  removeSession(id: string): Promise<AgentSession> {
    return this.queries.service(SESSIONS).remove(id);
  }

  async sendMessage(id: string, text: string): Promise<SentMessage> {
    const { sessionId } = await this.session(id);
    if (!sessionId) throw new Error('Session not found');
    return this.sendFirstMessage(sessionId, text);
  }

  /** The newest messages of a session, the oldest of them first. */
  async loadConversations(id: string): Promise<CopilotMessage[]> {
    const { sessionId } = await this.session(id);
    if (!sessionId) return [];
    const query = { sessionId, $sort: { createdAt: -1 }, $limit: MOST_MESSAGES };
    const { data } = await this.queries
      .service(CONVERSATIONS)
      .find<Partial<Page<ConversationMessage>>>({ query });
    return (data ?? [])
      .filter(({ text, type }) => text && type !== 'system_prompt')
      .map((message): CopilotMessage => ({
        role: message.role === 'user' ? 'user' : isStep(message) ? 'thinking' : 'assistant',
        text: message.text!,
        ts: new Date(message.createdAt),
      }))
      .reverse();
  }

  watch$(sessionId: string): Observable<ConversationMessage> {
    return this.queries
      .on<ConversationMessage>(CONVERSATIONS, 'created')
      .pipe(filter((message) => !!message.sessionId && message.sessionId === sessionId));
  }

  private session(id: string): Promise<AgentSession> {
    return this.queries.service(SESSIONS).get(id);
  }
}
