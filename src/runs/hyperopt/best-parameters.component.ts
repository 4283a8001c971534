/*
 * Arranges the result of a search as titled sections of label and text, along with the ROI table
 * and the number of days tested. All of it is computed from the one run that comes in, so a new
 * run object brings everything up to date. Values pass through a formatter for plain text or
 * percent on their way to the template.
 */
import { Component, computed, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { share } from '../../core/figures';
import type { HyperoptRun } from '../../records/run';

/**
 * Takes unknown because the values found are of mixed types, such as numbers and booleans.
 */
type Format = (value: unknown) => string;

const plain: Format = (value) => `${value}`;
/**
 * Number also takes a fraction stored as text, "0.05" as 0.05, before share formats it.
 */
const percent: Format = (value) => share(Number(value));

/** The parameters with which a strategy did best in a search. */
@Component({
  selector: 'best-parameters',
  imports: [MatIcon],
  templateUrl: './best-parameters.component.html',
})
export class BestParametersComponent {
  readonly run = input.required<HyperoptRun>();

  /**
   * Undefined as long as the run has no results or no metrics.
   */
  protected readonly days = computed(() => this.run().results?.results_metrics?.backtest_days);
  protected readonly sections = computed(() => {
    const { overrides, results } = this.run();
    // While there are no details each group is undefined, and the sections still appear, with
    // empty values.
    const { buy, sell, stoploss, trailing } = results?.params_details ?? {};
    return [
      { title: 'Optimal Parameters for Buying', rows: [row('RSI', buy?.['rsi_buy'])] },
      {
        title: 'Optimal Parameters for Selling',
        rows: [
          row('RSI', sell?.['rsi_sell']),
          row('Sell on Profit Only', sell?.['use_exit_profit_only']),
          row('Sell on Profit Offset', sell?.['use_exit_profit_offset']),
        ],
      },
      { title: 'Results from Execution', rows: [row('Max Open Trades', overrides?.max_open_trades)] },
      {
        title: 'Stoploss',
        rows: [
          row('Stoploss', stoploss?.['stoploss'], percent),
          row('Trailing', trailing?.['trailing_stop']),
          row('Trailing Positive', trailing?.['trailing_stop_positive'], percent),
          row('Trailing Positive Offset', trailing?.['trailing_stop_positive_offset'], percent),
          row('Trailing Only Offset is Reached', trailing?.['trailing_only_offset_is_reached']),
        ],
      },
    ];
  });
  /** By the minutes as text, as the engine lists them. */
  protected readonly roi = computed(() =>
    Object.entries(this.run().results?.params_details?.roi ?? {})
      .sort(([a], [b]) => (a < b ? -1 : 1))
      .map(([minutes, profit]) => ({ minutes, profit: percent(profit) })),
  );
}

/**
 * Undefined is caught before formatting, as it would otherwise read "undefined" or turn into NaN.
 * The test is for undefined alone, so a trailing stop of false still shows as "false" and 0 as
 * "0".
 */
function row(label: string, value: unknown, format = plain) {
  return { label, value: value === undefined ? '' : format(value) };
}
