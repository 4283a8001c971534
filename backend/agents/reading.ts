/*
 * Checks what callers send for agents, triggers, sessions and messages, and builds a new object
 * from the fields it knows, so that others are dropped. For agents, triggers and sessions a change
 * returns only the fields that were sent, while a creation also demands the required ones and
 * fills in defaults. Bad input ends the call through `refuse` or an error, and the code after such
 * a check relies on that.
 */
import { randomUUID } from 'node:crypto';
import errors from '@feathersjs/errors';
import { BLANK_AGENT, type Agent, type AgentSession } from '../../src/records/agent.ts';
import type { EventType, Trigger } from '../../src/records/trigger.ts';
import type { Collection, Stored } from '../core/collection.ts';
import { isRecord } from '../core/query.ts';
import { nameOf, refuse, textOf } from '../core/reading.ts';
import { only, type Call, type Data } from '../core/rights.ts';

const LONGEST_MESSAGE = 20_000;
/** Each message repeats them. */
const LONGEST_ID = 100;
/**
 * `readAgent` turns these into strings, whatever type they arrive in.
 */
const AGENT_TEXTS = ['name', 'role', 'description', 'instruction'];

/**
 * Fields that are undefined are skipped rather than emptied, so a change leaves the others as they
 * were.
 */
export function readAgent(data: Data, { method }: Call<Agent>): Data {
  const read: Data = {};
  for (const field of AGENT_TEXTS) if (data[field] !== undefined) read[field] = String(data[field]);
  if (read['name']) nameOf(read['name'], 'The agent');
  for (const field of ['memory', 'coding', 'autonomously'])
    if (data[field] !== undefined) read[field] = data[field] === true;
  for (const field of ['actions', 'triggers']) {
    const ids = data[field];
    if (ids === undefined) continue;
    // Checks the form only: whether the ids belong to existing records isn't looked up here.
    if (!Array.isArray(ids) || !ids.every((id) => typeof id === 'string'))
      refuse(`${field} must be a list of ids`);
    read[field] = ids;
  }
  const { collaboration } = data;
  if (collaboration !== undefined) {
    // Anything but a record yields no agents and is refused by the next check. `enabled` must be
    // exactly `true`; if it is left out, it becomes false.
    const { enabled, agents } = isRecord(collaboration) ? collaboration : {};
    if (!Array.isArray(agents) || !agents.every(isRecord)) refuse('collaboration must name its agents');
    read['collaboration'] = { enabled: enabled === true, agents };
  }
  if (method !== 'create') return read;
  if (!read['name']) refuse('The agent needs a name');
  // What was sent comes last and so wins over the blank agent's values.
  return { ...BLANK_AGENT, ...read };
}

export function readTrigger(
  data: Data,
  { method }: Call<Trigger>,
  types: Collection<EventType & Stored>,
): Data {
  // Picks the fields that a caller may set; the two rule fields below are not among them.
  const fields = only('name', 'description', 'prompt', 'eventTypeId', 'enabled', 'conditions')(data);
  for (const field of ['name', 'description', 'prompt'])
    if (fields[field] !== undefined && typeof fields[field] !== 'string') refuse(`${field} must be a text`);
  if (fields['name']) nameOf(fields['name'], 'The trigger');
  if (fields['conditions'] !== undefined && !areConditions(fields['conditions']))
    refuse('conditions must be a list of plain fields');
  if (method !== 'create') return fields;
  if (!fields['name'] || !fields['prompt']) refuse('A trigger needs a name and a prompt');
  if (!types.one(String(fields['eventTypeId']))) refuse('This kind of event does not exist');
  // One short random name serves both fields, so the second always ends with the first.
  const rule = `trigger-${randomUUID().slice(0, 8)}`;
  return {
    enabled: true,
    conditions: [],
    ...fields,
    eventBridgeRuleName: rule,
    eventBridgeRuleArn: `arn:local:events:rule/${rule}`,
  };
}

/**
 * An empty list passes. `{ operator: 'is', value: 5 }` does too, but not with a null, a list or a
 * record as its value, since `typeof` calls each of them an object.
 */
function areConditions(value: unknown): boolean {
  const isPlain = (one: unknown) =>
    isRecord(one) &&
    typeof one['operator'] === 'string' &&
    Object.values(one).every((part) => typeof part !== 'object');
  return Array.isArray(value) && value.every(isPlain);
}

/** `existing` is the caller's session of the same id. */
export function readSession(data: Data, { method }: Call<AgentSession>, existing?: AgentSession): Data {
  // Values become strings, so `{ visits: 3 }` is kept as `{ visits: '3' }`. Metadata that is no
  // record is ignored, not refused.
  const metadata = isRecord(data['metadata'])
    ? Object.fromEntries(Object.entries(data['metadata']).map(([key, value]) => [key, String(value)]))
    : undefined;
  // Staff search all sessions at once: one odd name would keep them from it.
  for (const field of ['status', 'name', 'prompt'])
    if (data[field] !== undefined && typeof data[field] !== 'string') refuse(`${field} must be a text`);
  // The prompt isn't among these, so it can be given only when the session is created.
  const fields = { ...only('status', 'name')(data), ...(metadata && { metadata }) };
  if (method !== 'create') return fields;
  // The caller may choose the id. A random one is made only if it is undefined; an empty one is
  // refused below.
  const { agentId, prompt, sessionId = randomUUID() } = data;
  if (typeof agentId !== 'string' || typeof sessionId !== 'string' || !sessionId)
    refuse('A session needs an agent');
  if (agentId.length > LONGEST_ID || sessionId.length > LONGEST_ID)
    refuse(`An id may have ${LONGEST_ID} characters at most`);
  if (existing) throw new errors.Conflict('This session exists already');
  // An empty prompt is left out altogether instead of being stored as an empty text.
  return { metadata: {}, status: 'ACTIVE', ...fields, sessionId, agentId, ...(prompt ? { prompt } : {}) };
}

export function readMessage(data: Data, session: AgentSession | undefined): Data {
  const { sessionId, agentId } = data;
  const text = textOf(data['text'], { missing: 'The message is empty', most: LONGEST_MESSAGE });
  if (!session) throw new errors.NotFound('This session does not exist any more');
  // The agent may be left out, but one that is sent must match the session's.
  if (agentId !== undefined && agentId !== session.agentId) refuse('This session belongs to another agent');
  // Role and type are fixed and the agent is taken from the session, so nothing that a caller
  // sends for them gets through.
  return { text, role: 'user', type: 'user_message', sessionId, agentId: session.agentId };
}
