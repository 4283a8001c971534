import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { filter, Subject } from 'rxjs';
import { NoticesService } from '../core/notices/notices.service';
import type { ResearchSession, ResearchSessionEvent } from '../records/research';
import { STUCK_TIMEOUT_MS } from './open-session';
import { ResearchPage } from './research-page';
import { ResearchSettings } from './research-settings';
import { ResearchService, type ResearchMessage } from './research.service';
import { STALE_SESSION_MS } from './session-events';

/**
 * A timer runs only after the promise callbacks already queued, so awaiting this lets the page
 * finish what it can do by now.
 */
const soon = () => new Promise((resolve) => setTimeout(resolve));

/** A page whose service answers when the test says so. */
function openPage(...records: Partial<ResearchSession>[]) {
  const createdAt = new Date(0).toISOString();
  // Defaults come first, so a record can override them. The prompt defaults to the id, which is
  // why "a" or "b" turns up as the first message in the tests.
  const sessions = records.map((record) => ({ prompt: record._id, createdAt, updatedAt: '', ...record }));
  const events = new Subject<ResearchSessionEvent>();
  const back = new Subject<void>();
  const talks = new Map<string, ResearchMessage[]>();
  const waiting: { id: string; answer(): void }[] = [];
  const sent: string[] = [];
  let refusal: Error | undefined;
  const service: Partial<Record<keyof ResearchService, unknown>> = {
    back$: back,
    created$: () => new Subject(),
    removed$: () => new Subject(),
    // Without an id all events pass, with one only those of that session, so a test can send
    // events for sessions that aren't open.
    watch$: (id?: string) => events.pipe(filter(({ _id }) => id === undefined || _id === id)),
    find: async () => sessions,
    get: (id: string) =>
      new Promise((resolve) => {
        // The record is looked up and copied when the read is answered, not when it is asked for:
        // changes a test makes in between are seen. The copy keeps the page from sharing objects
        // with the test's own records.
        const answer = () => resolve(structuredClone(sessions.find(({ _id }) => _id === id)));
        waiting.push({ id, answer });
      }),
    loadConversations: async (id: string) => talks.get(id) ?? [],
    create: async (_trader: string, _exchange: string, prompt: string) => {
      if (refusal) throw refusal;
      const record = { _id: 'new', prompt, status: 'initializing' as const, createdAt, updatedAt: '' };
      // Put in front in the same array that find and get use, so that the new session can be read
      // back later.
      sessions.unshift(record);
      return record;
    },
    sendMessage: async (id: string, text: string) => {
      if (refusal) throw refusal;
      // Noted only when not refused, so "sent" holds just what got through.
      sent.push(`${id}: ${text}`);
    },
    remove: async () => undefined,
  };
  TestBed.configureTestingModule({
    providers: [
      ResearchPage,
      { provide: ResearchService, useValue: service },
      { provide: NoticesService, useValue: { failed: () => undefined } },
      {
        provide: ResearchSettings,
        useValue: {
          selectedTraderId: signal('trader'),
          selectedExchangeId: signal('exchange'),
          forNewSession: () => ({}),
        },
      },
    ],
  });
  const page = TestBed.inject(ResearchPage);
  return {
    page,
    talks,
    back,
    sent,
    sessions,
    events,
    // Makes create and sendMessage throw from now on; called without an error, it lets them
    // succeed again.
    refuse: (error?: Error) => (refusal = error),
    texts: () => page.messages().map(({ text }) => text),
    /** Lets the reads of that session have their answers. */
    async answer(id: string) {
      // Takes all waiting reads out first and puts back those of other sessions. Reads asked for
      // after this wait for the next call.
      for (const read of waiting.splice(0)) {
        if (read.id === id) read.answer();
        else waiting.push(read);
      }
      await soon();
    },
    // Types and sends as a user would; the returned promise lets a test wait for the sending or
    // act in the midst of it.
    say: (text: string) => {
      page.promptInput.set(text);
      return page.handleSend();
    },
  };
}
afterEach(() => {
  // Left in place, fake timers would keep soon() from ever resolving in the next test.
  vi.useRealTimers();
  localStorage.clear();
});

it('keeps to the session that was chosen last, whichever answer comes first', async () => {
  const { page, answer, events, texts } = openPage(
    { _id: 'a', status: 'completed' },
    { _id: 'b', status: 'completed' },
  );
  // Not awaited, because the promise can't resolve before answer() is called further down.
  void page.loadSession('a');
  void page.loadSession('b');
  await answer('b');
  // The late answer for the session chosen first must not replace the one already open.
  await answer('a');
  events.next({ _id: 'a', chatResponse: 'For a' });
  events.next({ _id: 'b', chatResponse: 'For b' });
  expect(page.session()?._id).toBe('b');
  // "b" is the prompt of the open session; the event for "a" has left no message.
  expect(texts()).toEqual(['b', 'For b']);
});

it('opens the session that was chosen while the one before it was being deleted', async () => {
  const { page, answer } = openPage({ _id: 'a' }, { _id: 'b' }, { _id: 'c' });
  void page.loadSessions();
  await soon();
  await answer('a');
  // Started but not awaited, so that the switch to "c" falls into the middle of the deletion.
  const deletion = page.deleteSession('a', new Event('click'));
  void page.switchToSession('c');
  await deletion;
  // Answered as well, in case the deletion opens the next session in the list; even then "c" has
  // to win.
  await answer('b');
  await answer('c');
  expect(page.session()?._id).toBe('c');
});

it('knows only with the list whether there is a session to begin with', async () => {
  const { page, answer, sessions, back } = openPage({ _id: 'a' });
  // Collects the state at three moments: before the list was asked for, with the list there but
  // its session still unread, and with the session open.
  const begins = [page.beginning()];
  void page.loadSessions();
  await soon();
  begins.push(page.beginning());
  await answer('a');
  expect([...begins, page.beginning()]).toEqual(['awaited', 'awaited', undefined]);

  // Empties the array in place, since find returns this very array. Coming back to an empty list
  // must not turn the new session the user asked for into an awaited one.
  sessions.splice(0);
  page.createNewSession();
  back.next();
  expect(page.beginning()).toBeUndefined();
});

it('sends nothing while a session is opened, so that no message reaches the one before', async () => {
  const { page, answer, say, sent, events } = openPage(
    { _id: 'a', status: 'completed' },
    { _id: 'b', status: 'completed' },
  );
  void page.loadSession('a');
  await answer('a');
  void page.loadSession('b');
  // "b" is still being opened here, so nothing may go out and the text has to stay in the input.
  await say('Make it safer');
  events.next({ _id: 'a', chatResponse: 'For a' });
  await answer('b');
  expect([page.session()?._id, sent, page.promptInput()]).toEqual(['b', [], 'Make it safer']);
  // The same text, untouched in the input, now goes to "b".
  await page.handleSend();
  expect(sent).toEqual(['b: Make it safer']);
});

it('misses nothing that happens while a session is opened, or while the connection is gone', async () => {
  const { page, answer, events, sessions, back, texts } = openPage({ _id: 'a', status: 'backtesting' });
  void page.loadSession('a');
  // Arrives while the read is open. The answer still says "backtesting", and the newer status from
  // the event has to outlast it.
  events.next({ _id: 'a', status: 'comparing' });
  await answer('a'); // as it was before the event
  expect([page.session()?.status, page.isLoading()]).toEqual(['comparing', true]);

  // Changes the record without an event, as if it had been missed; only reading again after the
  // reconnection can reveal it.
  sessions[0].status = 'completed';
  back.next();
  await answer('a');
  expect([page.session()?.status, page.isBusy()]).toEqual(['completed', false]);
  expect(texts()).toEqual(['a', 'Comparing results…']);
});

it('waits no more after "Cancel", until the user says something again', async () => {
  const { page, answer, say, events, back, sent } = openPage();
  // Not awaited, so that the cancelling happens before the new session's record is there.
  const begun = say('Swing trading');
  page.abortLoading();
  await begun;
  // Neither this event nor the reconnection may start the waiting again, so the status stays
  // "initializing".
  events.next({ _id: 'new', status: 'generating' });
  back.next();
  await answer('new');
  expect([page.session()?.status, page.isBusy()]).toEqual(['initializing', false]);
  // Goes to the session created before the cancelling rather than to another new one, and the page
  // waits again.
  await say('Try again');
  await answer('new');
  expect([sent, page.isLoading()]).toEqual([['new: Try again'], true]);
});

it('shows what was said in another window, and waits for the answer too', async () => {
  const { page, answer, events, sessions, talks, sent, say, texts } = openPage({
    _id: 'a',
    status: 'waiting',
  });
  const asked = { role: 'assistant', text: 'Which?', ts: new Date(1) } as const;
  talks.set('a', [asked]);
  void page.loadSession('a');
  await answer('a');
  talks.set('a', [asked, { role: 'user', text: 'That one', ts: new Date(2) }]);
  // Brings nothing but the id, while the conversation has grown by a message typed elsewhere.
  events.next({ _id: 'a' });
  sessions[0].status = 'generating';
  events.next({ _id: 'a', status: 'generating' });
  await answer('a');
  expect(texts()).toEqual(['Which?', 'That one', 'Generating strategies…']);
  // While an answer is awaited nothing more is sent, and the session stays open.
  await say('And with little risk');
  expect([page.isLoading(), sent, page.session()?._id]).toEqual([true, [], 'a']);
});

it('opens the best strategy that is left when a run ends, and follows its record', async () => {
  const strategy = { strategyId: 'x', name: 'X', status: 'backtesting' as const };
  const { page, answer, events } = openPage({ _id: 'a', status: 'backtesting', strategies: [strategy] });
  void page.loadSession('a');
  await answer('a');
  // The same strategy once its run has ended: the selection must show the new status and
  // backtestId, not the object it was first made from.
  const done = { ...strategy, status: 'completed' as const, backtestId: 'run' };
  events.next({ _id: 'a', status: 'completed', strategies: [done], comparison: { bestStrategyId: 'x' } });
  expect(page.selectedStrategy()).toMatchObject({ status: 'completed', backtestId: 'run' });
  // Names a best strategy that isn't among those of the session; the selection then stays with
  // "x".
  events.next({ _id: 'a', status: 'completed', comparison: { bestStrategyId: 'archived' } });
  expect(page.selectedStrategy()?.strategyId).toBe('x');
});

it('sends a new request, then follow-ups, and gives back what could not be sent', async () => {
  const { page, say, events, refuse, texts, sent } = openPage();
  // The very first request fails: the error becomes a message, the waiting ends, and the text
  // returns to the input.
  refuse(new Error('Too many sessions'));
  await say('Swing trading');
  expect(texts()).toEqual(['Swing trading', 'Failed to start research: Too many sessions']);
  expect([page.isLoading(), page.promptInput()]).toEqual([false, 'Swing trading']);

  refuse();
  page.createNewSession();
  await say('Swing trading');
  // Now the session waits for the user, so what is said next is sent as a message and creates no
  // second session.
  events.next({ _id: 'new', status: 'waiting', pendingQuestion: 'Which?' });
  await say('That one');
  expect(sent).toEqual(['new: That one']);
  expect(page.isSendingChat()).toBe(true);
  events.next({ _id: 'new', status: 'completed', conclusion: 'Done' });
  // Refuses a follow-up this time; the text comes back just as it did for a new request.
  refuse(new Error('No'));
  await say('Why?');
  expect([texts().at(-1), page.promptInput(), page.isBusy()]).toEqual(['Error: No', 'Why?', false]);
});

it('waits no longer than two minutes for a sign, and is glad of a late one', async () => {
  const { page, answer, events, texts } = openPage({ _id: 'a', status: 'generating' });
  void page.loadSession('a');
  // Only the two timer functions are replaced, so the clock that Date reads runs on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Not awaited yet: answer() ends with a timer, which is fake by now and fires only when time is
  // moved on in the next line.
  const answered = answer('a');
  await vi.advanceTimersByTimeAsync(0);
  await answered;
  await vi.advanceTimersByTimeAsync(STUCK_TIMEOUT_MS - 1000);
  // A sign of life one second before the limit must start the wait from the beginning.
  events.next({ _id: 'a', currentStep: 'Testing' });
  await vi.advanceTimersByTimeAsync(STUCK_TIMEOUT_MS - 1000);
  // Almost twice the limit has passed since the opening, but only the limit less one second since
  // the last sign.
  expect(page.isLoading()).toBe(true);
  // Goes one second past the limit counted from that sign, and so the page gives up.
  await vi.advanceTimersByTimeAsync(2000);
  expect(page.session()).toMatchObject({ status: 'failed', error: 'Aborted by user' });
  expect(texts().at(-1)).toBe('Loading cancelled. You can send a new message to retry.');
  // Giving up isn't final: a late result still replaces the failed status.
  events.next({ _id: 'a', status: 'completed', conclusion: 'Here you are' });
  expect(page.session()?.status).toBe('completed');
});

// Age counts only for a session that should be working. One second over the limit makes
// "generating" shown as failed, while "waiting" stays as it is, because there it is the user's
// turn.
it.each([
  { status: 'generating', age: STALE_SESSION_MS + 1000, shown: 'failed', loading: false },
  { status: 'generating', age: 1000, shown: 'generating', loading: true },
  { status: 'waiting', age: STALE_SESSION_MS + 1000, shown: 'waiting', loading: false },
] as const)('shows a $status session after $age ms as $shown', async ({ status, age, shown, loading }) => {
  const updatedAt = new Date(Date.now() - age).toISOString();
  const { page, answer } = openPage({ _id: 'a', status, updatedAt });
  void page.loadSession('a');
  await answer('a');
  expect([page.session()?.status, page.isLoading()]).toEqual([shown, loading]);
});

it('cuts long names', () => {
  const { page } = openPage();
  const name = (length: number) => page.getSessionDisplayName({ prompt: 'x'.repeat(length) });
  // Tests both sides of the limit: 35 characters stay whole, and 36 are cut to 35 with an ellipsis
  // added.
  expect([name(35), name(36)]).toEqual(['x'.repeat(35), `${'x'.repeat(35)}…`]);
});
