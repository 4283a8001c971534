import { toSignal } from '@angular/core/rxjs-interop';
import { filter, type Observable } from 'rxjs';
import type { Page } from '../core/backend/backend.service';
import { messageOf, reasonOf } from '../core/backend/failure';
import { CurrentValue } from '../core/store/current-value';
import { recordsOf } from '../core/store/queries';
import { SessionStore } from '../core/store/session-store';
import type { BacktestRun, HyperoptRun, RunOptions, RunOverrides } from '../records/run';

/** What backtests and hyperopts have in common: lists of runs, and changes that the server announces. */
export abstract class RunStore<R extends BacktestRun | HyperoptRun> extends SessionStore {
  /** For the log: the service and what it finds. */
  protected abstract readonly names: { service: string; runs: string };

  private readonly found = new CurrentValue<R[]>();
  /** The list that `getAll` loaded last, of whichever strategy. */
  readonly runs$ = this.found.value$.pipe(filter((runs) => runs !== null));
  private readonly reason = new CurrentValue<string>();
  /** Why it could not be read, if so. */
  readonly failure = toSignal(this.reason.value$);

  /** Loads a strategy's runs, newest first, and publishes them; after a failure, none. */
  async getAll(strategyId: string): Promise<Observable<R[]>> {
    const { service, runs } = this.names;
    const [publish, explain] = [this.found.expect(), this.reason.expect()];
    try {
      const list = await this.findByStrategyId(strategyId);
      this.logger.info(`✅ ${service}.getAll: Found`, list.length, `${runs} for strategy`, strategyId);
      publish(list);
      explain('');
    } catch (error) {
      this.logger.error(`❌ ${service}.getAll: Error loading ${runs} for strategy ${strategyId}:`, error);
      publish([]);
      explain(messageOf(error));
    }
    return this.runs$;
  }

  /** The newest runs of all strategies without a report, failed ones included. */
  getUnfinishedExecutions(): Promise<Page<R>> {
    const query = { $limit: 10, $sort: { createdAt: -1 }, status: { $ne: 'SUCCEEDED' } };
    return this.queries.service(this.path).find<Page<R>>({ query });
  }

  /** Nothing where there is no such run, as after it was deleted. */
  async getById(id: string): Promise<R | undefined> {
    try {
      return await this.queries.service(this.path).get<R>(id);
    } catch (error) {
      if (reasonOf(error).code === 404) return undefined;
      throw error;
    }
  }

  async delete(id: string): Promise<R> {
    const run = await this.queries.service(this.path).remove<R>(id);
    void this.queries.invalidate(this.path); // nothing is announced of a run that was gone already
    return run;
  }

  abstract start(
    traderId: string,
    exchangeId: string,
    strategyId: string,
    overrides: RunOverrides,
    options: RunOptions,
    start: Date,
    end: Date,
  ): Promise<R>;

  /** A strategy's runs, newest first; those of all strategies without an id. */
  async findByStrategyId(strategyId: string): Promise<R[]> {
    const query = { $sort: { createdAt: -1 }, strategyId };
    return recordsOf(await this.queries.service(this.path).find<Page<R> | R[]>({ query }));
  }
}
