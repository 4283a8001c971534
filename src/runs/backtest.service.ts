/*
 * Starts backtests by creating a record under one path, with the store it extends supplying the
 * record access and the stream of runs.
 */
import { Service } from '@angular/core';
import { RunStore } from './run-store';
import type { BacktestRun, RunOptions, RunOverrides } from '../records/run';

/** Replays of a strategy on past candles. */
@Service()
export class BacktestService extends RunStore<BacktestRun> {
  /**
   * Set after the base constructor has run, so that constructor can't read it yet.
   */
  protected readonly path = 'strategies/backtest';
  protected readonly names = { service: 'BacktestService', runs: 'backtests' };

  readonly backtests$ = this.runs$;

  start(
    traderId: string,
    exchangeId: string,
    strategyId: string,
    overrides: RunOverrides,
    options: RunOptions,
    start: Date,
    end: Date,
  ): Promise<BacktestRun> {
    // The property names are what is sent, so renaming a parameter changes the request.
    const request = { traderId, exchangeId, strategyId, overrides, options, start, end };
    return this.records.create(this.path, request, 'backtest', { done: 'started' });
  }
}
