/*
 * Starts searches by creating a record under one path, and cancels them by patching that record;
 * the stream of runs comes from the store it extends.
 */
import { Service } from '@angular/core';
import { RunStore } from './run-store';
import type { HyperoptRun, RunOptions, RunOverrides } from '../records/run';

/**
 * Stands in when epochs is missing, null or 0.
 */
const EPOCHS = 100;

/** Searches for a strategy's best parameters. */
@Service()
export class HyperoptService extends RunStore<HyperoptRun> {
  protected readonly path = 'strategies/hyperopt';
  protected readonly names = { service: 'HyperoptService', runs: 'hyperopts' };

  readonly hyperopts$ = this.runs$;

  /**
   * Epochs are taken out of the overrides and sent beside them: { epochs: 40, max_open_trades: 2 }
   * becomes epochs 40 and overrides { max_open_trades: 2 }.
   */
  start(
    traderId: string,
    exchangeId: string,
    strategyId: string,
    { epochs, ...overrides }: RunOverrides = {},
    options: RunOptions,
    start: Date,
    end: Date,
  ): Promise<HyperoptRun> {
    const request = {
      traderId,
      exchangeId,
      strategyId,
      overrides,
      options,
      epochs: epochs || EPOCHS,
      function: 'SharpeHyperOptLoss',
      start,
      end,
    };
    return this.records.create(this.path, request, 'hyperopt', { done: 'started' });
  }

  /** Ends a run for good. */
  cancel(id: string): Promise<HyperoptRun> {
    // A cancelled run gets the status of a failed one, so the status alone can't tell them apart.
    return this.queries.service(this.path).patch(id, { status: 'FAILED' });
  }
}
