import type { ResearchStrategy } from '../../src/records/research.ts';
import type { Backend, KeptService } from '../core/backend.ts';
import type { CollectionParams } from '../core/collection.ts';
import type { StoredStrategy } from '../strategies/strategies.ts';
import type { Said } from './research.ts';
import { asOfNow, type StoredSession } from './session.ts';

/** Was deleted while somebody worked on it. */
export class Gone extends Error {}

/** A session that somebody works on. */
export class OpenSession {
  private readonly backend: Backend;
  private readonly sessions: KeptService<StoredSession>;
  readonly id: string;
  private changes: Promise<void> = Promise.resolve();

  constructor(backend: Backend, id: string) {
    this.backend = backend;
    this.sessions = backend.records('strategies/research');
    this.id = id;
  }

  /** Nothing once it was deleted. */
  get stored(): StoredSession | undefined {
    return this.sessions.one(this.id);
  }

  get kept(): StoredSession {
    if (!this.stored) throw new Gone();
    return this.stored;
  }

  /** With its strategies as their user has them by now. */
  get now(): StoredSession {
    return { ...this.kept, ...asOfNow(this.backend, this.kept) };
  }

  /** Changes the session, and says something in its talk. */
  async tell(change: Partial<StoredSession>, said: Said = {}): Promise<void> {
    const params: CollectionParams & { said: Said } = { said };
    await this.sessions.patch(this.kept._id, change, params);
  }

  change(strategyId: string, change: Partial<ResearchStrategy>): Promise<void> {
    return this.changeList((strategies) =>
      strategies.map((one) => (one.strategyId === strategyId ? { ...one, ...change } : one)),
    );
  }

  /** Tests end side by side; their changes follow each other, so that none takes another one back. */
  changeList(changed: (strategies: ResearchStrategy[]) => ResearchStrategy[]): Promise<void> {
    const done = this.changes.then(() => this.tell({ strategies: changed(this.kept.strategies) }));
    this.changes = done.catch(() => undefined);
    return done;
  }

  strategies(): StoredStrategy[] {
    return this.now.strategies.flatMap(
      ({ strategyId }) => this.backend.records('strategies').one(strategyId) ?? [],
    );
  }
}
