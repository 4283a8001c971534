import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { expect, it } from 'vitest';
import { TalkLines, type TalkLine, type TalkMessage } from '../agents';
import type { SentMessage } from '../records/copilot';
import { CopilotChat } from './copilot-chat';
import { CopilotPage } from './copilot-page';
import { CopilotService } from './copilot.service';

const said = (text: string, role = 'assistant'): TalkMessage => ({ _id: text, text, role, createdAt: '' });

/** A chat with two earlier talks, whose answers come when the test says so. */
async function openChat() {
  // The reads under way by session id; reading the same id again replaces the earlier resolver.
  const histories = new Map<string, (messages: TalkMessage[]) => void>();
  const supervisedEnabled = signal(true);
  // One promise serves every send, so only the first reply counts.
  const sent = Promise.withResolvers<Partial<SentMessage>>();
  // Both ids are alike, so that a history, which is read by sessionId, can be answered under the
  // _id.
  const sessions = ['a', 'b'].map((_id) => ({ _id, sessionId: _id, agentId: 'copilot', prompt: _id }));
  const copilot: Partial<Record<keyof CopilotService, unknown>> = {
    findSessions: async () => sessions,
    sendFirstMessage: () => sent.promise,
    removeSession: async () => undefined,
  };
  const line: Partial<TalkLine> = {
    read: (id) => new Promise((resolve) => histories.set(id, resolve)),
    // Nothing arrives by itself: messages come only from the histories, the user and the reply.
    said$: () => NEVER,
    back$: NEVER,
  };
  TestBed.configureTestingModule({
    providers: [
      CopilotChat,
      { provide: CopilotPage, useValue: { supervisedEnabled } },
      { provide: CopilotService, useValue: copilot },
      {
        provide: TalkLines,
        useValue: { back$: NEVER, to: (_agent: string, own: object) => ({ ...line, ...own }) },
      },
    ],
  });
  const chat = TestBed.inject(CopilotChat);
  // Opens 'a', the first session found, without waiting for its history, which is still open when
  // this returns.
  await chat.loadSessions();
  return {
    chat,
    supervisedEnabled,
    texts: () => chat.messages().map(({ role, text }) => `${role}: ${text}`),
    answerHistory: async (id: string, text: string) => {
      // Throws if the talk hasn't begun to read its history.
      histories.get(id)!([said(text)]);
      // A timer runs after the promise callbacks already queued, so the chat has taken in the
      // answer by then.
      await new Promise((resolve) => setTimeout(resolve));
    },
    reply: async (text: string) => {
      sent.resolve({ _id: 'q', text: 'Really?', role: 'user', createdAt: '', agentResponse: { text } });
      await new Promise((resolve) => setTimeout(resolve));
    },
  };
}

it('keeps to the talk that was chosen last, whichever answer comes first', async () => {
  const { chat, texts, answerHistory } = await openChat();
  void chat.loadSession('b');
  await answerHistory('b', 'of b');
  await answerHistory('a', 'of a');
  expect(chat.session()?._id).toBe('b');
  expect(texts()).toEqual(['assistant: of b']);
});

it('lets the user write in another talk while an answer is awaited', async () => {
  const { chat, texts, answerHistory, reply } = await openChat();
  await answerHistory('a', 'Hello');
  chat.promptInput.set('And what if');
  // The question goes out at once, and the draft comes back into the box.
  chat.onRecommendationClick('Really?');
  expect(chat.promptInput()).toBe('And what if');
  void chat.loadSession('b');
  await answerHistory('b', 'of b');
  await reply('Yes.');
  expect(chat.isBusy()).toBe(false);
  expect(texts()).toEqual(['assistant: of b']);
  void chat.loadSession('a');
  // No history is answered again: the talk of 'a' was kept and took in the reply while 'b' was
  // open.
  expect(texts()).toEqual(['assistant: Hello', 'user: Really?', 'assistant: Yes.']);
});

it('holds the last of the questions that were asked while the copilot was off, until it is sent', async () => {
  const { chat, supervisedEnabled, texts, answerHistory } = await openChat();
  await answerHistory('a', 'Hello');
  supervisedEnabled.set(false);
  // Nothing can be sent now, so each question takes the place of the one before.
  for (const question of chat.defaultSuggestions) chat.ask(question);
  const last = chat.defaultSuggestions.at(-1)!;
  expect(chat.promptInput()).toBe(last);
  supervisedEnabled.set(true);
  // What stands in the box is the waiting question and no draft, so the box ends up empty.
  chat.ask(last);
  expect([chat.promptInput(), texts()]).toEqual(['', ['assistant: Hello', `user: ${last}`]]);
});

it('opens the next talk when the open one is deleted', async () => {
  const { chat } = await openChat();
  // Not awaited, since it goes on to load 'b', whose history nobody answers here.
  void chat.deleteSession('a', new Event('click'));
  await expect.poll(() => chat.session()?._id).toBe('b');
  await chat.deleteSession('b', new Event('click'));
  expect([chat.session(), chat.messages()]).toEqual([null, []]);
});
