import type {
  ResearchSession,
  ResearchSessionEvent,
  ResearchStatus,
  ResearchStrategy,
} from '../records/research';
import { MINUTE } from '../records/time';
import type { ResearchMessage } from './research.service';

/** What the page shows of a session. */
export type ShownSession = Partial<ResearchSession> &
  Pick<ResearchSession, '_id' | 'prompt' | 'status' | 'strategies'>;

export interface SessionView {
  session: ShownSession | null;
  messages: readonly ResearchMessage[];
  /** A run of research is under way. */
  isLoading: boolean;
  /** A message waits for its reply. */
  isSendingChat: boolean;
  /** The user waits no more for the run that is under way. */
  isCancelled?: boolean;
}

/** A session that has not changed for so long has come to a halt. */
export const STALE_SESSION_MS = 5 * MINUTE;
const STALLED = 'Session appears to have stalled. You can send a new message to retry.';
const STALLED_LINE =
  'The previous session appears to have stalled. You can send a follow-up message to retry.';

interface StatusLook {
  label: string;
  tone: string;
  /** What the talk says when a session comes to this state. */
  line?(event: ResearchSessionEvent): string;
}

const STATUSES: Readonly<Record<ResearchStatus, StatusLook>> = {
  initializing: { label: 'Initializing', tone: 'text-quiet' },
  analyzing: { label: 'Analysing prompt', tone: 'text-info', line: () => 'Starting research agent…' },
  generating: { label: 'Generating strategies', tone: 'text-info', line: () => 'Generating strategies…' },
  backtesting: {
    label: 'Running backtests',
    tone: 'text-warning',
    line: ({ strategies = [] }) => `Running backtests for ${strategies.length} strategies…`,
  },
  comparing: { label: 'Comparing results', tone: 'text-violet', line: () => 'Comparing results…' },
  waiting: { label: 'Waiting for reply', tone: 'text-warning' },
  completed: { label: 'Complete', tone: 'text-profit', line: () => 'Done! The research report is ready.' },
  failed: {
    label: 'Failed',
    tone: 'text-loss',
    line: ({ error }) => `Research failed: ${error || 'unknown error'}`,
  },
};

export function sessionStatusLabel(status: ResearchStatus): string {
  return STATUSES[status]?.label ?? status;
}

export function getStatusColor(status: ResearchStatus): string {
  return STATUSES[status]?.tone ?? 'text-quiet';
}

/** Whether the researcher has nothing to do before the user says something. */
export function isSettled(status: ResearchStatus | undefined): boolean {
  return status === 'completed' || status === 'failed' || status === 'waiting';
}

export function said(role: ResearchMessage['role'], text: string): ResearchMessage {
  return { role, text, ts: new Date() };
}

/** A session as the page keeps it, from a record that may lack fields. */
export function shownSession(record: Partial<ResearchSession> & { _id: string }): ShownSession {
  return {
    ...record,
    prompt: record.prompt ?? '',
    status: record.status ?? 'initializing',
    strategies: (record.strategies ?? []).map(shownStrategy),
  };
}

/** While a new test runs, figures would be those of the last one. */
function shownStrategy(strategy: ResearchStrategy): ResearchStrategy {
  const { strategyId, name = strategyId, status = 'pending', metrics } = strategy;
  return { ...strategy, name, status, metrics: status === 'backtesting' ? undefined : metrics };
}

/** The view once an event of its session has come: events tell what has changed, and what the researcher says. */
export function afterEvent(view: SessionView, event: ResearchSessionEvent): SessionView {
  const { thinking, conclusion, chatResponse, ...changed } = event;
  const { pendingQuestion, status } = changed;
  const before = view.session;
  const lines: ResearchMessage[] = [];
  const newest = view.messages.findLast(({ role }) => role === 'thinking');
  if (thinking && newest?.text !== thinking) lines.push(said('thinking', thinking));
  if (pendingQuestion) lines.push(said('assistant', pendingQuestion));
  else if (conclusion) lines.push(said('assistant', conclusion));
  if (chatResponse) lines.push(said('assistant', chatResponse));
  const line = status !== before?.status && status && STATUSES[status]?.line?.(event);
  if (line) lines.push(said('assistant', line));
  if (status === 'completed' && !conclusion && !pendingQuestion)
    lines.push(said('assistant', 'Research complete — ask me any follow-up questions.'));

  const ended = isSettled(status) || !!pendingQuestion;
  const begun = !!status && !view.isCancelled;
  return {
    ...view,
    session: shownSession({ ...before, error: undefined, currentStep: undefined, ...changed }),
    messages: lines.length ? [...view.messages, ...lines] : view.messages,
    isLoading: (view.isLoading || begun) && !ended,
    isSendingChat: view.isSendingChat && !ended && !chatResponse,
  };
}

/** The view once its session was read; the lines that only the page has stay. */
export function afterReading(
  view: SessionView,
  record: ResearchSession,
  talk: readonly ResearchMessage[],
): SessionView {
  const session = shownSession(record);
  const first = { role: 'user' as const, text: session.prompt, ts: new Date(record.createdAt) };
  const messages = withStored(view.messages, talk.length ? talk : [first]);
  const newest = messages.slice(1).findLast(({ role }) => role !== 'thinking');
  const isEnded = isSettled(session.status);
  const isStale = !isEnded && Date.now() - Date.parse(record.updatedAt) > STALE_SESSION_MS;
  return {
    ...view,
    session: isStale ? { ...session, status: 'failed', error: STALLED } : session,
    messages: isStale ? withStored(messages, [said('assistant', STALLED_LINE)]) : messages,
    isLoading: !isEnded && !isStale && !view.isCancelled,
    isSendingChat: isEnded && newest?.role === 'user',
  };
}

/** The messages that are shown, and between them those that are stored and were missing. */
function withStored(
  shown: readonly ResearchMessage[],
  stored: readonly ResearchMessage[],
): readonly ResearchMessage[] {
  const rest = [...shown];
  const isSame = (one: ResearchMessage) => (other: ResearchMessage) =>
    one.role === other.role && one.text === other.text;
  const talk = stored.flatMap((message) => {
    const isKnown = rest.some(isSame(message));
    const next = rest.findIndex(
      isKnown ? isSame(message) : (one) => one.ts >= message.ts || stored.some(isSame(one)),
    );
    const before = rest.splice(0, next < 0 ? rest.length : next);
    if (isKnown) rest.shift();
    return [...before, message];
  });
  return [...talk, ...rest];
}
