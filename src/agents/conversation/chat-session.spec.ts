/*
 * Checks the plain functions behind the conversation screen: dropping repeated messages, choosing
 * the session to open, naming a session and turning messages into rows. Two builders fill in
 * complete records, so that a case spells out just the fields it depends on. Times go in as ISO
 * strings, so nothing here depends on the clock.
 */
import {
  newestActive,
  rowsOf,
  sessionName,
  withoutRepeats,
  type ChatMessage,
  type ChatSession,
} from './chat-session';

const message = (change: Partial<ChatMessage>): ChatMessage => ({
  id: 'a',
  content: 'hello',
  value: 'hello',
  createdAt: '2026-01-01',
  isMine: false,
  type: 'thinking',
  ...change,
});
const session = (change: Partial<ChatSession>): ChatSession => ({
  id: 'a',
  messages: [],
  lastMessage: '',
  lastMessageAt: '2026-01-01',
  status: 'ACTIVE',
  ...change,
});
const ids = (messages: readonly ChatMessage[]) => messages.map(({ id }) => id);

it('shows once what the user has said twice in a breath, and again what was said later', () => {
  const said = (id: string, seconds: number, change: Partial<ChatMessage> = {}) =>
    message({ id, isMine: true, createdAt: new Date(1000 * seconds).toISOString(), ...change });
  // 'repeated' comes 2 s after 'first', within the 5 s limit, and is dropped, yet its time is
  // remembered: 'later' at 9 s is measured from second 2, and 7 s is enough to show it. 'agent'
  // has the same text but isn't the user's, so it is never compared.
  const messages = [
    said('first', 0),
    said('repeated', 2),
    said('other', 3, { content: 'other' }),
    said('agent', 4, { isMine: false }),
    said('later', 9),
  ];
  expect(ids(withoutRepeats(messages))).toEqual(['first', 'other', 'agent', 'later']);
});

it('opens the active session that was used last, the first of two at the same time', () => {
  // 'ended' has the latest date, so it would win if the status weren't looked at first.
  const sessions = [
    session({ id: 'ended', status: 'ENDED', lastMessageAt: '2026-01-09' }),
    session({ id: 'first', lastMessageAt: '2026-01-05' }),
    session({ id: 'second', lastMessageAt: '2026-01-05' }),
  ];
  expect(newestActive(sessions)?.id).toBe('first');
  // With no active session left the answer is undefined, not an error.
  expect(newestActive(sessions.slice(0, 1))).toBeUndefined();
});

// Without messages the last one counts as the user's, so 'if a<b' stays as typed; a message of the
// agent makes the markup go. Exactly 30 characters fit, the 31st brings the dots. With no text at
// all the name takes the part of the id after its first underscore, or 'New' if there is none.
it.each([
  [{ lastMessage: 'if a<b' }, 'if a<b'],
  [{ lastMessage: '<p>The plan:</p>', messages: [message({})] }, 'The plan:'],
  [{ lastMessage: 'x'.repeat(30) }, 'x'.repeat(30)],
  [{ lastMessage: 'x'.repeat(31) }, `${'x'.repeat(30)}...`],
  [{ id: 'local_session_7_1' }, 'Session session'],
  [{ id: '0a1b-2c' }, 'Session New'],
])('names a session %o', (change, name) => {
  expect(sessionName(session(change))).toBe(name);
});

it('hides raw and debug messages, parts the days, and groups what belongs together', () => {
  const at = (day: number) => `2026-01-0${day}T10:00:00.000Z`;
  const messages = [
    message({ id: 'mine', isMine: true, type: 'user_message', createdAt: at(1) }),
    message({ id: 'raw', type: 'model_output', createdAt: at(1) }),
    message({ id: 'debug', type: 'debug_request', createdAt: at(1) }),
    message({ id: 'use', type: 'tool_usage', createdAt: at(2) }),
    message({ id: 'result', type: 'tool_response', createdAt: at(2) }),
  ];
  const shown = (debug: boolean) => rowsOf(messages, debug, (date) => date.slice(0, 10));
  expect(shown(true).map((row) => row.message.id)).toEqual(['mine', 'debug', 'use', 'result']);
  // 'use' carries a day because the message before it is from January 1. 'result' shares that day,
  // and both tool types fall into one group, so it neither shows a day nor stands apart.
  expect(shown(false).map((row) => [row.message.id, row.day, row.apart])).toEqual([
    ['mine', '2026-01-01', true],
    ['use', '2026-01-02', true],
    ['result', '', false],
  ]);
});
