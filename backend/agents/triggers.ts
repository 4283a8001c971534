import { randomUUID } from 'node:crypto';
import { setImmediate as nextTurn } from 'node:timers/promises';
import type { Agent, ConversationMessage } from '../../src/records/agent.ts';
import type { TriggerCondition } from '../../src/records/trigger.ts';
import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { numberOf } from '../core/reading.ts';
import { Mutex } from '../core/limits/mutex.ts';
import { counted } from '../core/words.ts';
import { sendMessage } from '../messages/messages.ts';
import type { StoredTrader } from '../traders/traders.ts';
import { takeNames } from '../language/names.ts';
import type { Occasion } from './answers.ts';
import { watchEvents, type EventData } from './events.ts';

/** How many events may wait for an account's agents; those beyond pass unheeded. */
const MOST_WAITING = 20;

/**
 * Has autonomous agents act on what their triggers wait for. Each trigger has a chat of its own, in which its prompt
 * is asked anew each time.
 */
export function triggersAtWork(
  backend: Backend,
  answer: (question: ConversationMessage & Stored, occasion: Occasion) => Promise<void>,
): void {
  const agents = backend.records('agents');
  const extensions = backend.records('extensions');
  const traders = backend.records('traders');
  const types = backend.records('events/types');
  const triggers = backend.records('events/triggers');
  const sessions = backend.records('agents/sessions');
  const messages = backend.records('agents/sessions/conversations');
  const mutex = new Mutex();
  const waiting = new Map<string, number>();

  watchEvents(backend, (event, data, told, account, traderId) => {
    const type = [...types.all()].find((one) => `${one.service}.${one.event}` === event)!;
    for (const agent of agents.all(account)) {
      if (!agent.autonomously) continue;
      for (const id of new Set(agent.triggers)) {
        const trigger = triggers.one(id, agent.userId);
        if (!trigger?.enabled || trigger.eventTypeId !== type._id) continue;
        if (!trigger.conditions.every((one) => holds(one, data))) continue;
        const trader = mayStop(agent) ? traders.one(traderId, agent.userId) : undefined;
        // At once, however many events wait for an answer.
        const done = trader && isOrderToStop(trigger.prompt, trader) ? stop(trader) : undefined;
        queue(agent.userId!, () => act(agent._id, id, told, done));
      }
    }
  });

  function mayStop({ actions = [] }: Agent): boolean {
    return actions.some((id) => {
      const { type, name } = extensions.one(id) ?? {};
      return type === 'actions' && name === 'Stop Trader';
    });
  }

  /** Resolves with what has come of it, in words. */
  async function stop({ _id, userId, name }: StoredTrader): Promise<string> {
    await nextTurn(); // whoever writes this trader at the moment comes first
    if (!traders.one(_id)?.running) return `${name} has stopped already.`;
    try {
      await traders.patch(_id, { running: false });
    } catch (error) {
      backend.settings.log(`an agent could not stop ${_id}: ${(error as Error).stack}`);
      return `Your agent could not stop ${name}: ${(error as Error).message}`;
    }
    const open = backend.records('trades').where({ traderId: _id, is_open: true }, userId).length;
    const left = open ? ` Nobody looks after its ${counted(open, 'open trade')} now.` : '';
    return `Your agent has stopped ${name}.${left}`;
  }

  /** One after the other, so that their chats can be read. */
  function queue(userId: string, work: () => Promise<void>): void {
    const ahead = waiting.get(userId) ?? 0;
    if (ahead >= MOST_WAITING) return;
    waiting.set(userId, ahead + 1);
    void mutex
      .run(userId, work)
      .catch((error: Error) => backend.settings.log(`an agent of ${userId} failed: ${error.stack}`))
      .finally(() => waiting.set(userId, waiting.get(userId)! - 1));
  }

  async function act(
    agentId: string,
    triggerId: string,
    event: string,
    doing?: Promise<string>,
  ): Promise<void> {
    const done = await doing;
    const [agent, trigger] = [agents.one(agentId), triggers.one(triggerId)];
    // Its user may have stopped it while this waited.
    if (!agent || !isWokenBy(agent, triggerId) || !trigger?.enabled) return;
    const userId = trigger.userId!;
    if (!backend.quotas.hasRoom(userId)) return; // events come by themselves, and each prompt is kept anew
    const own = { agentId, name: `trigger:${triggerId}`, status: 'ACTIVE' } as const;
    const { _id, sessionId, metadata } =
      sessions.where(own, userId)[0] ??
      (await sessions.create({ ...own, userId, sessionId: randomUUID(), metadata: {} }));
    const text = `${trigger.prompt}\n\n${event}`;
    await sessions.patch(_id, { metadata: { ...metadata, lastMessage: text } });
    await answer(
      await messages.create({ userId, sessionId, agentId, text, role: 'user', type: 'user_message' }),
      { prompt: trigger.prompt, event, done },
    );
    if (!sessions.one(_id)) return; // deleted meanwhile, perhaps with its agent
    await sendMessage(backend, userId, 'system', {
      title: `${agent.name}: ${trigger.name}`,
      description: `${event} ${done ?? 'Your agent has looked into it, and has changed nothing.'}`,
      icon: 'heroicons_outline:bolt',
      link: `/agents/${agentId}#${sessionId}`,
    });
  }
}

function isWokenBy({ autonomously, triggers }: Agent, triggerId: string): boolean {
  return autonomously && !!triggers?.includes(triggerId);
}

/** Nothing vaguer than the bare order counts: after it, nobody looks after the trader's open trades. */
function isOrderToStop(prompt: string, trader: { name: string }): boolean {
  const { rest } = takeNames(prompt, [trader]);
  return /^\W*(?:please )?stop ["'“]?(?:it|(?:this|the) (?:trader|bot))["'”]?(?:,? (?:at once|now|immediately|right away|please))*\W*$/i.test(
    rest,
  );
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
