/*
 * Runs `Talk` against a `TalkLine` held in memory, whose connection can be broken or whose writes
 * can be refused at a chosen moment. The fake stores messages, announces them through `heard` and
 * hands them out again by `read`, so a message may reach the talk by several ways. The tests then
 * look at what is shown, in which order, and whether an answer is still awaited.
 */
import { Subject } from 'rxjs';
import { UNREACHABLE } from '../../core/backend/failure';
import { replied, Talk, type TalkLine, type TalkMessage } from './talk';

/** A service whose connection breaks when the test says so; each question is answered once. */
function openTalk({ sessionId = '', answers = true } = {}) {
  const stored: TalkMessage[] = [];
  const heard = new Subject<TalkMessage>();
  const back = new Subject<void>();
  const begun: string[] = [];
  // 'before' loses the question itself; 'after' loses only the word that it was stored.
  let broken: 'before' | 'after' | undefined;
  let refusal = '';

  const tell = (message: Omit<TalkMessage, '_id' | 'createdAt'>) => {
    const record = { ...message, _id: `stored-${stored.length}`, createdAt: new Date().toISOString() };
    stored.push(record);
    // On a broken line the record is stored but not announced, so only `read` can bring it to
    // light.
    if (!broken) heard.next(record);
    return record;
  };
  // The order matters: the line is whole again and says so before the write fails. The talk thus
  // hears of the return while its message is still under way, and another attempt can succeed.
  const lost = () => {
    broken = undefined;
    back.next();
    throw new Error(UNREACHABLE);
  };
  const line: TalkLine = {
    begin: async (text) => {
      await Promise.resolve();
      begun.push(text);
      return 'new';
    },
    // Copies, so that nothing the talk does to its messages changes what is stored.
    read: async () => structuredClone(stored),
    write: async (_session, text) => {
      if (refusal) throw new Error(refusal);
      if (broken === 'before') lost();
      const question = tell({ role: 'user', type: 'user_message', text });
      // The question has been announced by now, before `write` returns it, so the talk gets it
      // twice.
      await Promise.resolve();
      if (answers) tell({ role: 'assistant', type: 'final_response', text: `Re: ${text}` });
      if (broken === 'after') lost();
      return [question];
    },
    said$: () => heard,
    back$: back,
  };
  const talk = new Talk(line, sessionId);
  return {
    talk,
    begun,
    tell,
    texts: () => talk.messages().map(({ text }) => text),
    breakLine: (when: typeof broken) => (broken = when),
    refuse: (reason: string) => (refusal = reason),
  };
}

it('begins one session for two quick messages, and keeps their order', async () => {
  const { talk, begun, texts } = openTalk();
  // Not awaited, so that the second message is sent while the session is still being begun.
  void talk.send('first');
  const done = talk.send('second');
  expect(texts()).toEqual(['first', 'second']);
  await done;
  expect(begun).toEqual(['first']);
  expect(texts()).toEqual(['first', 'Re: first', 'second', 'Re: second']);
  expect(talk.answering()).toBe(false);
});

it.each(['before', 'after'] as const)(
  'shows each message once, with its answer, when the line breaks %s it is stored',
  async (when) => {
    const { talk, texts, breakLine } = openTalk({ sessionId: 'a' });
    await talk.load();
    await talk.send('one');
    breakLine(when);
    // The first 'two' meets the broken line, the second a whole one. Both have the same text and
    // both must stay, so equal text alone is no sign of a repeat.
    await talk.send('two');
    await talk.send('two');
    expect(texts()).toEqual(['one', 'Re: one', 'two', 'Re: two', 'two', 'Re: two']);
    expect(talk.answering()).toBe(false);
  },
);

it('keeps what was refused, until it is sent again', async () => {
  const { talk, texts, refuse } = openTalk();
  // Refusal comes before anything is stored, so the message exists only in the talk.
  refuse('Too long');
  await talk.send('one');
  expect(talk.messages()).toMatchObject([{ text: 'one', delivery: 'refused', reason: 'Too long' }]);
  expect(talk.answering()).toBe(false);
  refuse('');
  await talk.sendAgain(talk.messages()[0]._id);
  expect(texts()).toEqual(['one', 'Re: one']);
});

it('shows an answer once that comes with the reply and as a message', async () => {
  const { talk, texts, tell } = openTalk({ sessionId: 'a', answers: false });
  await talk.load();
  await talk.send('one');
  expect(talk.answering()).toBe(true);
  // The same answer arrives three times: as a reply, as a stored message with another origin, and
  // as a reply again. One line may remain.
  talk.hear(replied('Yes.'));
  expect(talk.answering()).toBe(false);
  tell({ role: 'assistant', type: 'final_response', text: 'Yes.' });
  talk.hear(replied('Yes.'));
  expect(texts()).toEqual(['one', 'Yes.']);
});

it('shows nothing again that was cleared, when the connection comes back', async () => {
  const { talk, texts, breakLine } = openTalk({ sessionId: 'a' });
  await talk.load();
  await talk.send('one');
  talk.clear();
  // The question and its answer are stored unheard, so the talk has to read them, and that reading
  // also returns 'one', which was cleared. Only the explicit `load` below may bring it back.
  breakLine('after');
  await talk.send('two');
  expect(texts()).toEqual(['two', 'Re: two']);
  await talk.load();
  expect(texts()).toEqual(['one', 'Re: one', 'two', 'Re: two']);
});

it('says that no answer came, and is glad of a late one', async () => {
  vi.useFakeTimers();
  try {
    const { talk, tell } = openTalk({ sessionId: 'a', answers: false });
    await talk.load();
    await talk.send('one');
    // Ten minutes, by which the talk must have given up waiting. The fake timers are set before
    // the talk is opened, so that its own timers are under the test's control.
    await vi.advanceTimersByTimeAsync(600_000);
    expect([talk.answering(), talk.unanswered()]).toEqual([false, true]);
    tell({ role: 'assistant', type: 'answer', text: 'Here I am' });
    expect([talk.answering(), talk.unanswered()]).toEqual([false, false]);
  } finally {
    // Also after a failed expectation, or later tests would run on a clock that stands still.
    vi.useRealTimers();
  }
});
