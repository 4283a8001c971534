import type { ConversationMessage } from '../../src/records/agent.ts';
import type { ObjectiveTask } from '../../src/records/objective.ts';
import type { TokenUsage } from '../../src/records/manage.ts';
import type { Stored } from '../core/collection.ts';

type Usage = Omit<TokenUsage, '_id'>;

/** Which model each part of the service talks to. */
const MODELS: Record<string, string> = {
  agents: 'gpt-4o-mini-2024-07-18',
  copilot: 'claude-sonnet-4-20250514',
  research: 'claude-3-opus-20240229',
  objectives: 'mistral-large-latest',
};
/** What an agent is told about itself and the account, whatever the question is. */
const INSTRUCTIONS = 1800;
const CHARACTERS_PER_TOKEN = 4;
const MS_PER_TOKEN = 14;
/** What a tool has answered was not written by a model. */
const NO_CALLS = new Set(['user_message', 'tool_response', 'tool_result', 'system_prompt']);

export function usageOfMessage(message: ConversationMessage & Stored): Usage | undefined {
  const { role, type = '', agentId, text, trace, userId, createdAt } = message;
  if (role === 'user' || NO_CALLS.has(type)) return undefined;
  const written = [text, ...(trace?.rationale ?? [])].join(' ');
  const source = Object.hasOwn(MODELS, agentId) ? agentId : 'agents';
  return usage(source, written, userId, createdAt, trace?.toolCalls.length);
}

export function usageOfSnapshot(snapshot: Stored): Usage | undefined {
  return usage('copilot', JSON.stringify(snapshot), snapshot.userId, snapshot.createdAt);
}

/** Tasks that nobody typed were read from their objective. */
export function usageOfTask(task: ObjectiveTask & Stored): Usage | undefined {
  if (task.author?.type !== 'agent') return undefined;
  return usage('objectives', `${task.title} ${task.description ?? ''}`, task.userId, task.createdAt);
}

function usage(source: string, written = '', userId = '', createdAt = '', toolCalls = 0): Usage {
  const outputTokens = Math.ceil(written.length / CHARACTERS_PER_TOKEN);
  const inputTokens = INSTRUCTIONS + 2 * outputTokens;
  return {
    model: MODELS[source]!,
    source,
    userId,
    inputTokens,
    outputTokens,
    totalTokens: inputTokens + outputTokens,
    responseTime: 300 + MS_PER_TOKEN * outputTokens,
    toolCalls,
    createdAt,
  };
}
