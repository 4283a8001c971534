import { randomUUID } from 'node:crypto';
import type { Agent, ConversationMessage } from '../../src/records/agent.ts';
import type { TriggerCondition } from '../../src/records/trigger.ts';
import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { numberOf } from '../core/reading.ts';
import { Turns } from '../core/turns.ts';
import { sendMessage } from '../messages/messages.ts';
import { watchEvents, type EventData } from './events.ts';

/** How many events may wait for an account's agents; those beyond pass unheeded. */
const MOST_WAITING = 20;

/**
 * Has autonomous agents act on what their triggers wait for. Each trigger has a chat of its own, in which its prompt
 * is asked anew each time.
 */
export function triggersAtWork(
  backend: Backend,
  answer: (question: ConversationMessage & Stored, request: string) => Promise<void>,
): void {
  const agents = backend.records('agents');
  const types = backend.records('events/types');
  const triggers = backend.records('events/triggers');
  const sessions = backend.records('agents/sessions');
  const messages = backend.records('agents/sessions/conversations');
  const turns = new Turns();
  const waiting = new Map<string, number>();

  watchEvents(backend, (event, data, told, account) => {
    const type = [...types.all()].find((one) => `${one.service}.${one.event}` === event)!;
    for (const { _id, userId, enabled, eventTypeId, conditions } of triggers.all(account)) {
      if (!enabled || eventTypeId !== type._id || !conditions.every((one) => holds(one, data))) continue;
      for (const agent of agents.all(userId))
        if (isWokenBy(agent, _id)) queue(userId!, () => act(agent._id, _id, told));
    }
  });

  /** One after the other, so that their chats can be read. */
  function queue(userId: string, work: () => Promise<void>): void {
    const ahead = waiting.get(userId) ?? 0;
    if (ahead >= MOST_WAITING) return;
    waiting.set(userId, ahead + 1);
    void turns
      .take(userId, work)
      .catch((error: Error) => backend.settings.log(`an agent of ${userId} failed: ${error.stack}`))
      .finally(() => waiting.set(userId, waiting.get(userId)! - 1));
  }

  async function act(agentId: string, triggerId: string, occasion: string): Promise<void> {
    const [agent, trigger] = [agents.one(agentId), triggers.one(triggerId)];
    // Its user may have stopped it while this waited.
    if (!agent || !isWokenBy(agent, triggerId) || !trigger?.enabled) return;
    const userId = trigger.userId!;
    if (!backend.shares.hasRoom(userId)) return; // events come by themselves, and each prompt is kept anew
    const own = { agentId, name: `trigger:${triggerId}`, status: 'ACTIVE' } as const;
    const { _id, sessionId, metadata } =
      sessions.where(own, userId)[0] ??
      (await sessions.create({ ...own, userId, sessionId: randomUUID(), metadata: {} }));
    const text = `${trigger.prompt}\n\n${occasion}`;
    await sessions.patch(_id, { metadata: { ...metadata, lastMessage: text } });
    await answer(
      await messages.create({ userId, sessionId, agentId, text, role: 'user', type: 'user_message' }),
      trigger.prompt,
    );
    if (!sessions.one(_id)) return; // deleted meanwhile, perhaps with its agent
    await sendMessage(backend, userId, 'system', {
      title: `${agent.name}: ${trigger.name}`,
      description: `${occasion} Your agent has looked into it.`,
      icon: 'heroicons_outline:bolt',
      link: `/agents/${agentId}#${sessionId}`,
    });
  }
}

function isWokenBy({ autonomously, triggers }: Agent, triggerId: string): boolean {
  return autonomously && !!triggers?.includes(triggerId);
}

/** Whether an event's data meets the condition. What the event doesn't tell is unlike anything. */
export function holds({ field, operator, value }: TriggerCondition, data: EventData): boolean {
  const found = data[field];
  if (found === undefined) return operator.startsWith('not_');
  const isSame = typeof found === 'number' ? found === numberOf(value) : String(found) === String(value);
  const difference = Number(found) - (numberOf(value) ?? NaN);
  const tests: Record<string, boolean> = {
    exists: true,
    equals: isSame,
    not_equals: !isSame,
    contains: String(found).includes(String(value)),
    not_contains: !String(found).includes(String(value)),
    greater_than: difference > 0,
    less_than: difference < 0,
    greater_than_or_equal: difference >= 0,
    less_than_or_equal: difference <= 0,
  };
  return tests[operator] ?? false;
}
