import type { TokenUsage, UserEvent } from '../../src/records/manage.ts';
import type { Backend, Context } from '../core/backend.ts';
import { Collection, type Stored } from '../core/collection.ts';
import { usageOfMessage, usageOfSnapshot, usageOfTask } from './usage.ts';

declare module '../core/records.ts' {
  interface Records {
    events: UserEvent & Stored;
    tokens: TokenUsage & Stored;
  }
}

/** Of each user's changes; the console shows the newest twenty. */
const MOST_EVENTS = 100;
/** The console counts the newest five hundred. */
const MOST_CALLS = 1000;

const CHANGES = { create: 'created', patch: 'patched', remove: 'removed' };

/** What only staff sees: what users have changed, and what the AI models have used. */
export function manage(backend: Backend): void {
  const events = backend.collection('events', { readers: 'staff' });
  const tokens = backend.collection('tokens', { readers: 'staff' });
  const messages = backend.records('agents/sessions/conversations');
  const snapshots = backend.records('snapshot');
  const tasks = backend.records('tasks');

  tokens.fill(() =>
    [
      ...[...messages.all()].map(usageOfMessage),
      ...[...snapshots.all()].map(usageOfSnapshot),
      ...[...tasks.all()].map(usageOfTask),
    ]
      .filter((usage) => usage !== undefined)
      .sort((one, other) => one.createdAt.localeCompare(other.createdAt))
      .slice(-MOST_CALLS),
  );
  messages.on('created', (message) => count(usageOfMessage(message)));
  snapshots.on('created', (snapshot) => count(usageOfSnapshot(snapshot)));
  tasks.on('created', (task) => count(usageOfTask(task)));

  const after = Object.fromEntries(Object.keys(CHANGES).map((method) => [method, [note]]));
  backend.app.hooks({ after });

  function count(usage: Partial<TokenUsage> | undefined): void {
    if (usage) void keep(tokens, usage, MOST_CALLS);
  }

  /** Only what somebody changes from outside; what the server does by itself is nobody's act. */
  async function note({ params, path, method, result, service }: Context): Promise<void> {
    const userId = params['account']?._id;
    if (!params.provider || !userId || !(service instanceof Collection)) return;
    const event = CHANGES[method as keyof typeof CHANGES];
    // A change of many records at once is one act.
    const resourceId = Array.isArray(result) ? undefined : result?._id;
    await keep(events, { userId, event, service: path, resourceId }, MOST_EVENTS, userId);
  }
}

/** Adds a record, and drops the oldest ones beyond so many. */
async function keep<T extends Stored>(
  records: Collection<T>,
  data: Partial<T>,
  most: number,
  owner?: string,
): Promise<void> {
  await records.create(data);
  const old = [...records.all(owner)].slice(0, -most).map(({ _id }) => _id);
  // By a query, since another write at the same time may have dropped them already.
  if (old.length) await records.remove(null, { query: { _id: { $in: old } }, scope: owner });
}
