import { plainText } from '../../kit/markup/plain-text';
import type { TalkMessage } from '../talk/talk';

export interface ChatMessage {
  id: string;
  content: string;
  value: string;
  createdAt: string;
  isMine: boolean;
  type: string;
  role?: string;
  delivery?: TalkMessage['delivery'];
  /** Why it was refused. */
  reason?: string;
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

const REPEATED_WITHIN = 5000;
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
};

export function toChatMessage(record: TalkMessage): ChatMessage {
  const { _id, text = '', createdAt, role, type = 'user_message', delivery, reason } = record;
  const isMine = role === 'user';
  return { id: _id, content: text, value: text, createdAt, isMine, type, role, delivery, reason };
}

/** The active session that was used last; of two at the same time the first. */
export function newestActive<Session extends Pick<ChatSession, 'status' | 'lastMessageAt'>>(
  sessions: readonly Session[],
): Session | undefined {
  return sessions
    .filter(({ status }) => status === 'ACTIVE')
    .reduce<Session | undefined>(
      (newest, session) => (newest && newest.lastMessageAt >= session.lastMessageAt ? newest : session),
      undefined,
    );
}

/** Agents answer in markup, of which a name needs the words only. */
export function sessionName({ lastMessage, messages, id }: ChatSession): string {
  const isMine = messages.at(-1)?.isMine ?? true;
  const name = isMine ? lastMessage : plainText(lastMessage).replace(/\s+/g, ' ');
  if (name.length > LONGEST_NAME) return `${name.slice(0, LONGEST_NAME)}...`;
  return name || `Session ${id.split('_')[1] || 'New'}`;
}

/** What the user has said twice in a breath stands there once. */
export function withoutRepeats(messages: readonly ChatMessage[]): ChatMessage[] {
  const said = new Map<string, number>();
  return messages.filter(({ isMine, delivery, content, createdAt }) => {
    if (!isMine || delivery === 'refused') return true;
    const time = Date.parse(createdAt);
    const isRepeated = Math.abs(time - (said.get(content) ?? NaN)) < REPEATED_WITHIN;
    said.set(content, time);
    return !isRepeated;
  });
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
  if (type === 'model_output' || (!debug && type.startsWith('debug_'))) return false;
  return !!(value || content);
}

function groupOf({ isMine, type }: ChatMessage): string {
  return isMine ? 'mine' : type.replace(/^tool_(usage|response)$/, 'tool');
}
