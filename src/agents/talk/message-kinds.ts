import type { ConversationMessage } from '../../records/agent';

type Told = Pick<ConversationMessage, 'role'> & { type?: string };

/** What an agent writes on its way to an answer. */
const STEPS: ReadonlySet<string | undefined> = new Set([
  'thinking',
  'tool_usage',
  'tool_response',
  'tool_call',
  'tool_result',
  'model_output',
]);
/** What only those want to see who look for a fault. */
const INNER: ReadonlySet<string | undefined> = new Set(['debug_request', 'debug_response', 'system_prompt']);
/** With these, the agent has said what it had to say. */
const ENDS: ReadonlySet<string | undefined> = new Set(['final_response', 'answer', 'response', 'error']);

export function isStep({ type }: { type?: string }): boolean {
  return STEPS.has(type);
}

export function isInner({ type }: { type?: string }): boolean {
  return INNER.has(type);
}

export function endsTurn(message: Told): boolean {
  if (message.role === 'user') return false;
  return ENDS.has(message.type) || (message.role === 'assistant' && !isStep(message) && !isInner(message));
}

/** A message for pages that show bubbles. */
export function bubbleOf(message: Told & Pick<ConversationMessage, 'text' | 'createdAt'>) {
  const role = message.role === 'user' ? 'user' : isStep(message) ? 'thinking' : 'assistant';
  return { role, text: message.text, ts: new Date(message.createdAt) } as const;
}

/** The newest question, as long as nothing has ended its turn. */
export function openQuestion<Message extends Told>(messages: readonly Message[]): Message | undefined {
  const last = messages.findLast((message) => message.role === 'user' || endsTurn(message));
  return last?.role === 'user' ? last : undefined;
}
