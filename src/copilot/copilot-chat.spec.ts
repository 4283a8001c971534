import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { expect, it } from 'vitest';
import type { ConversationMessage } from '../records/agent';
import { CopilotChat } from './copilot-chat';
import { CopilotPage } from './copilot-page';
import type { CopilotMessage, SentMessage } from '../records/copilot';
import { CopilotService } from './copilot.service';

/** A chat with two earlier talks, whose answers come when the test says so. */
async function openChat() {
  const histories = new Map<string, (messages: CopilotMessage[]) => void>();
  const sent = Promise.withResolvers<Partial<SentMessage>>();
  const said = new Subject<ConversationMessage>();
  const sessions = ['a', 'b'].map((_id) => ({
    _id,
    sessionId: `talk-${_id}`,
    agentId: 'copilot',
    prompt: _id,
  }));
  const copilot: Partial<Record<keyof CopilotService, unknown>> = {
    findSessions: async () => sessions,
    loadConversations: (id: string) => new Promise((resolve) => histories.set(id, resolve)),
    sendMessage: () => sent.promise,
    removeSession: async () => undefined,
    watch$: () => said,
  };
  TestBed.configureTestingModule({
    providers: [
      CopilotChat,
      { provide: CopilotPage, useValue: { supervisedEnabled: signal(true) } },
      { provide: CopilotService, useValue: copilot },
    ],
  });
  const chat = TestBed.inject(CopilotChat);
  await chat.loadSessions();
  return {
    chat,
    texts: () => chat.messages().map(({ role, text }) => `${role}: ${text}`),
    answerHistory: async (id: string, text: string) => {
      histories.get(id)!([{ role: 'assistant', text }]);
      await Promise.resolve().then(() => undefined);
    },
    reply: async (agentResponse: { text: string }) => {
      sent.resolve({ agentResponse });
      await sent.promise;
      await Promise.resolve();
    },
    hear: (type: ConversationMessage['type'], text: string, role = 'assistant') =>
      said.next({ _id: '1', sessionId: 'talk-a', agentId: 'copilot', role, type, text, createdAt: '' }),
    ask: (question: string) => {
      chat.promptInput.set(question);
      void chat.handleSend();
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

it('shows an answer once that comes in two ways, and the same answer to the next question again', async () => {
  const { chat, texts, answerHistory, hear, reply, ask } = await openChat();
  await answerHistory('a', 'Hello');
  ask('Really?');
  expect(chat.isBusy()).toBe(true);
  hear('user_message', 'Really?', 'user');
  hear('thinking', 'Yes.');
  expect(chat.isBusy()).toBe(true);
  hear('final_response', 'Yes.');
  expect(chat.isBusy()).toBe(false);
  await reply({ text: 'Yes.' });
  ask('Sure?');
  hear('final_response', 'Yes.');
  expect(texts()).toEqual([
    'assistant: Hello',
    'user: Really?',
    'thinking: Yes.',
    'assistant: Yes.',
    'user: Sure?',
    'assistant: Yes.',
  ]);
});

it('lets the user write in another talk while an answer is awaited', async () => {
  const { chat, texts, answerHistory, reply, ask } = await openChat();
  await answerHistory('a', 'Hello');
  ask('Really?');
  void chat.loadSession('b');
  await answerHistory('b', 'of b');
  await reply({ text: 'Yes.' });
  expect(chat.isBusy()).toBe(false);
  expect(texts()).toEqual(['assistant: of b']);
});

it('opens the next talk when the open one is deleted', async () => {
  const { chat } = await openChat();
  void chat.deleteSession('a', new Event('click'));
  await expect.poll(() => chat.session()?._id).toBe('b');
  await chat.deleteSession('b', new Event('click'));
  expect([chat.session(), chat.messages()]).toEqual([null, []]);
});
