import { TestBed } from '@angular/core/testing';
import { defer, NEVER, of } from 'rxjs';
import type { AgentSession } from '../../records/agent';
import { AgentsService } from '../agents.service';
import type { TalkMessage } from '../talk/talk';
import { TalkLines } from '../talk/talk-lines';
import { TalksService } from './agent-talks';

const session = (sessionId: string, updatedAt: string): AgentSession => ({
  _id: `id of ${sessionId}`,
  sessionId,
  status: 'ACTIVE',
  agentId: 'a',
  metadata: {},
  userId: 'u',
  createdAt: updatedAt,
  updatedAt,
});

/** The talks with one agent, whose sessions are told when the test says so. */
function openTalks() {
  // Holds the resolvers of readings that wait for an answer, oldest first.
  const told: ((sessions: AgentSession[]) => void)[] = [];
  const sent: string[] = [];
  const stored = (text: string): TalkMessage => ({ _id: text, text, role: 'user', createdAt: '' });
  const agents: Partial<Record<keyof AgentsService, unknown>> = {
    readSessions: () => new Promise((resolve) => told.push(resolve)),
    createSession: (_agent: string, _metadata: object, id: string) => of(session(id, '2026-01-03')),
    sendMessage: (_agent: string, id: string, text: string) =>
      defer(() => {
        sent.push(`${text} in ${id}`);
        return of(stored(text));
      }),
  };
  const line = { read: async () => [stored('Earlier')], said$: () => NEVER, back$: NEVER };
  TestBed.configureTestingModule({
    providers: [
      { provide: AgentsService, useValue: agents },
      { provide: TalkLines, useValue: { to: (_agent: string, own: object) => ({ ...line, ...own }) } },
    ],
  });
  const talks = TestBed.inject(TalksService).with('a');
  const texts = () =>
    talks
      .open()
      .talk.messages()
      .map(({ text }) => text);
  // Answers the oldest waiting reading. load() has to be called first, or there is no resolver to
  // take.
  return { talks, sent, texts, tell: (sessions: AgentSession[]) => told.shift()!(sessions) };
}

it('continues the newest session with what was written before the sessions were known', async () => {
  const { talks, sent, texts, tell } = openTalks();
  void talks.load();
  const done = talks.open().talk.send('Hello');
  // The text shows at once, although no session is known yet.
  expect(texts()).toEqual(['Hello']);
  tell([session('old', '2026-01-01'), session('new', '2026-01-02')]);
  await done;
  expect(sent).toEqual(['Hello in new']);
  expect(talks.sessions().map(({ id }) => id())).toEqual(['old', 'new']);
  // Polled, because the stored messages are loaded without anyone waiting for them.
  await expect.poll(texts).toContain('Earlier');
});

it('begins one session for the first messages to an agent, and shows it in the list', async () => {
  const { talks, sent, tell } = openTalks();
  void talks.load();
  const { talk } = talks.open();
  void talk.send('one');
  const done = talk.send('two');
  tell([]);
  await done;
  // With no session to continue, the open one is listed and created, and both messages must carry
  // its single id.
  const [{ id }, ...others] = talks.sessions();
  expect(others).toEqual([]);
  expect(sent).toEqual([`one in ${id()}`, `two in ${id()}`]);
});

it('opens a session that has begun elsewhere only where none has and nothing is written', async () => {
  const { talks, texts, tell } = openTalks();
  void talks.load();
  // The reading goes on in a later microtask, so the welcomes below come first. It must then keep
  // these sessions, though its own answer is empty.
  tell([]);
  const ids = () => talks.sessions().map(({ id }) => id());
  // Ignored, as it belongs to agent b.
  talks.welcome({ ...session('foreign', '2026-01-01'), agentId: 'b' });
  talks.draft.set('How');
  // Listed but not opened, because the draft isn't empty.
  talks.welcome(session('first', '2026-01-02'));
  expect(talks.open().record()).toBeUndefined();
  talks.draft.set('');
  talks.welcome(session('second', '2026-01-03'));
  talks.welcome(session('third', '2026-01-04')); // before anything of the second is here
  // The repeated record is recognised by its session id and adds no second entry.
  talks.welcome(session('third', '2026-01-04'));
  expect([ids(), talks.open().id()]).toEqual([['first', 'second', 'third'], 'second']);
  await expect.poll(texts).toEqual(['Earlier']);
});
