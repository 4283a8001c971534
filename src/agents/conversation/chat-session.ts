import type { AgentSession, ConversationMessage } from '../../records/agent';

export interface ChatMessage {
  id: string;
  content: string;
  value: string;
  createdAt: string;
  isMine: boolean;
  /** A `ConversationMessageType`, or "loading". */
  type: string;
  role?: string;
}

/** One session as the conversation screen holds it; without `backendSessionId` it exists only there. */
export interface ChatSession {
  id: string;
  messages: ChatMessage[];
  lastMessage: string;
  lastMessageAt: string;
  backendSessionId?: string;
  status: string;
}

export interface ChatRow {
  message: ChatMessage;
  label: string;
  /** Set where another day begins. */
  day: string;
  /** Whether it stands apart from the row above. */
  apart: boolean;
  tone: string;
  mono: boolean;
}

const DUPLICATE_WITHIN = 5000;
const LONGEST_NAME = 30;

const LABELS: Readonly<Record<string, string>> = {
  final_response: 'conclusion',
  user_message: 'message',
  tool_usage: 'action',
  tool_response: 'response',
  debug_request: 'debug-req',
  debug_response: 'debug-res',
};
const TONES: Readonly<Record<string, string>> = {
  tool_usage: 'bg-warning-soft',
  tool_response: 'bg-warning-soft',
  debug_request: 'bg-violet-soft',
  debug_response: 'bg-violet-soft',
  loading: 'bg-info-soft motion-safe:animate-pulse',
};

export function toChatMessage(record: ConversationMessage): ChatMessage {
  const { _id, text, createdAt, role, type = 'user_message' } = record;
  return { id: _id, content: text, value: text, createdAt, isMine: role === 'user', type, role };
}

export function localMessage(text: string, isMine: boolean, type: string): ChatMessage {
  const id = `msg_${Date.now()}_${Math.random().toString(36).slice(2, 11)}`;
  return { id, content: text, value: text, createdAt: new Date().toISOString(), isMine, type };
}

export function toChatSession({ _id, sessionId, status, metadata, updatedAt }: AgentSession): ChatSession {
  return {
    id: sessionId,
    messages: [],
    lastMessage: metadata?.['lastMessage'] ?? '',
    lastMessageAt: updatedAt ? new Date(updatedAt).toISOString() : new Date().toISOString(),
    backendSessionId: _id,
    status,
  };
}

/** The active session that was used last; of two at the same time the first. */
export function newestActive(sessions: readonly ChatSession[]): ChatSession | undefined {
  return sessions
    .filter(({ status }) => status === 'ACTIVE')
    .reduce<ChatSession | undefined>(
      (newest, session) => (newest && newest.lastMessageAt >= session.lastMessageAt ? newest : session),
      undefined,
    );
}

export function sessionName({ lastMessage, id }: ChatSession): string {
  if (lastMessage.length > LONGEST_NAME) return `${lastMessage.slice(0, LONGEST_NAME)}...`;
  return lastMessage || `Session ${id.split('_')[1] || 'New'}`;
}

export function isDuplicate(messages: readonly ChatMessage[], message: ChatMessage): boolean {
  const time = Date.parse(message.createdAt);
  return messages.some(
    ({ id, content, type, isMine, createdAt }) =>
      id === message.id ||
      (content === message.content &&
        type === message.type &&
        isMine === message.isMine &&
        Math.abs(Date.parse(createdAt) - time) < DUPLICATE_WITHIN),
  );
}

/** Gives the user's local copy the identity under which it was stored, so that it is never shown twice. */
export function adopt(messages: readonly ChatMessage[], localId: string, stored: ChatMessage): ChatMessage[] {
  if (messages.some(({ id }) => id === stored.id)) return messages.filter(({ id }) => id !== localId);
  return messages.map((message) => (message.id === localId ? { ...message, id: stored.id } : message));
}

export function withoutLoading(messages: readonly ChatMessage[]): ChatMessage[] {
  return messages.filter(({ type }) => type !== 'loading');
}

/** The list with an announced message, or the same list when it is there already. */
export function announced(messages: readonly ChatMessage[], message: ChatMessage): readonly ChatMessage[] {
  if (messages.some(({ id }) => id === message.id)) return messages;
  if (message.isMine) {
    // The announcement may overtake the answer that tells the stored identity.
    const copy = messages.find(
      ({ id, isMine, content }) => isMine && id.startsWith('msg_') && content === message.content,
    );
    if (copy) return adopt(messages, copy.id, message);
    return isDuplicate(messages, message) ? messages : [...messages, message];
  }
  return [...withoutLoading(messages), message];
}

/** What is stored, followed by what came onto the screen while it was being read. */
export function withHistory(
  history: readonly ChatMessage[],
  shown: readonly ChatMessage[],
  shownBefore: ReadonlySet<string>,
): ChatMessage[] {
  const stored = new Set(history.map(({ id }) => id));
  return [...history, ...shown.filter(({ id }) => !shownBefore.has(id) && !stored.has(id))];
}

/** The rows of the conversation; `dayOf` words a message's date by the user's clock. */
export function rowsOf(
  messages: readonly ChatMessage[],
  debug: boolean,
  dayOf: (createdAt: string) => string,
): ChatRow[] {
  const rows: ChatRow[] = [];
  messages.forEach((message, place) => {
    if (!isShown(message, debug)) return;
    const day = dayOf(message.createdAt);
    const before = messages[place - 1];
    const above = rows.at(-1)?.message;
    rows.push({
      message,
      label: LABELS[message.type] ?? message.type,
      day: before && dayOf(before.createdAt) === day ? '' : day,
      apart: !above || groupOf(above) !== groupOf(message),
      tone: message.isMine ? 'bg-info-soft' : (TONES[message.type] ?? 'bg-raised'),
      mono: !message.isMine && /^(tool_usage|tool_response|debug_)/.test(message.type),
    });
  });
  return rows;
}

function isShown({ type, value, content }: ChatMessage, debug: boolean): boolean {
  if (type === 'loading') return true;
  if (type === 'model_output' || (!debug && type.startsWith('debug_'))) return false;
  return !!(value || content);
}

function groupOf({ isMine, type }: ChatMessage): string {
  return isMine ? 'mine' : type.replace(/^tool_(usage|response)$/, 'tool');
}
