/*
 * Checks how the view of a session changes as events arrive. Each test folds one or more events
 * over a starting view and looks at the lines told, the session kept or the two waiting flags. No
 * backend is needed, because the functions under test work on plain values.
 */
import type { ResearchSessionEvent, ResearchStrategy } from '../records/research';
import { afterEvent, said, shownSession, type SessionView } from './session-events';

const strategy = (strategyId: string, more: Partial<ResearchStrategy> = {}): ResearchStrategy => ({
  strategyId,
  name: strategyId,
  status: 'generated',
  ...more,
});

/**
 * Starts from a run under way without messages, unless the test overrides parts of it. Each event
 * is applied to the view that the one before it left, so order matters.
 */
function hear(view: Partial<SessionView>, ...events: Omit<ResearchSessionEvent, '_id'>[]): SessionView {
  const start: SessionView = {
    session: shownSession({ _id: 's', prompt: 'RSI', status: 'generating' }),
    messages: [],
    isLoading: true,
    isSendingChat: false,
    ...view,
  };
  return events.reduce((before: SessionView, event) => afterEvent(before, { _id: 's', ...event }), start);
}

/**
 * Leaves out the time, which differs with each run.
 */
const lines = ({ messages }: SessionView) => messages.map(({ role, text }) => `${role}: ${text}`);

// A state is told only when it differs from the one before, so the second "backtesting" adds no
// line. A thought is compared with the newest thought alone, which is why A, A, B, A gives three
// lines.
it.each([
  {
    what: 'a new state once, with the number of its strategies',
    events: [
      { status: 'backtesting' as const, strategies: [strategy('a'), strategy('b'), strategy('c')] },
      { status: 'backtesting' as const },
    ],
    told: ['assistant: Running backtests for 3 strategies…'],
  },
  {
    what: 'a thought again only after another one',
    events: [{ thinking: 'A' }, { thinking: 'A' }, { thinking: 'B' }, { thinking: 'A' }],
    told: ['thinking: A', 'thinking: B', 'thinking: A'],
  },
  {
    what: 'a question instead of a conclusion',
    events: [{ pendingQuestion: 'Which?', conclusion: 'That one' }],
    told: ['assistant: Which?'],
  },
  {
    what: 'an end without a conclusion',
    events: [{ status: 'completed' as const }],
    told: [
      'assistant: Done! The research report is ready.',
      'assistant: Research complete — ask me any follow-up questions.',
    ],
  },
  {
    what: 'a failure without a reason',
    events: [{ status: 'failed' as const }],
    told: ['assistant: Research failed: unknown error'],
  },
])('tells of $what', ({ events, told }) => {
  expect(lines(hear({}, ...events))).toEqual(told);
});

it('keeps what an event does not name, but no old error, and no figures of a strategy under test', () => {
  const session = shownSession({
    _id: 's',
    prompt: 'RSI',
    status: 'failed',
    error: 'Gone',
    strategies: [strategy('a')],
    comparison: { bestStrategyId: 'a' },
  });
  // The event names only a status. The other fields come from the session before it, but the error
  // is reset first and would return only if the event carried one.
  const told = hear({ session }, { status: 'backtesting' }).session;
  expect(told).toMatchObject({
    prompt: 'RSI',
    comparison: { bestStrategyId: 'a' },
    strategies: [{ name: 'a' }],
  });
  expect(told?.error).toBeUndefined();
  const metrics = { totalReturn: 5 };
  // The event does bring a return of 5, yet the status "backtesting" makes the figures undefined.
  const testing = hear({ session }, { strategies: [strategy('a', { status: 'backtesting', metrics })] });
  expect(testing.session?.strategies[0].metrics).toBeUndefined();
});

it('waits for a reply until one comes, and for a run until it ends or asks', () => {
  const asked = { messages: [said('user', 'Why?')], isLoading: false, isSendingChat: true };
  // An event with neither a reply nor a settled status leaves the message waiting.
  expect(hear(asked, { strategies: [] }).isSendingChat).toBe(true);
  expect(hear(asked, { chatResponse: 'Because.' }).isSendingChat).toBe(false);
  expect(hear({}, { thinking: 'Hm' }).isLoading).toBe(true);
  // Either the status or the question would be enough to end the run.
  expect(hear({}, { status: 'waiting', pendingQuestion: 'Which?' }).isLoading).toBe(false);
});
