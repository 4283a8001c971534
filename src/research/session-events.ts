import type {
  ResearchSession,
  ResearchSessionEvent,
  ResearchStatus,
  ResearchStrategy,
} from '../records/research';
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
}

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
  return {
    session: shownSession({ ...before, error: undefined, currentStep: undefined, ...changed }),
    messages: lines.length ? [...view.messages, ...lines] : view.messages,
    isLoading: view.isLoading && !ended,
    isSendingChat: view.isSendingChat && !ended && !chatResponse,
  };
}
