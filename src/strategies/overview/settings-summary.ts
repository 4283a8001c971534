/*
 * Turns a strategy record into eight rows of label, hint and ready-made text, in the fixed order
 * in which they are returned. It reads the record without changing it and puts a word or a dash
 * where a setting is missing, so whoever shows the rows needs no formatting of its own.
 */
import type { Strategy } from '../../records/strategy';

export interface Summary {
  label: string;
  hint: string;
  value: string;
}

/** The settings that decide most about a strategy, as its overview names them. */
export function summarize(strategy: Strategy): Summary[] {
  // Zero and missing are told apart where it matters: 0 startup candles stay "0", while a missing
  // count reads "30". A stoploss is tested for truth instead, so 0 shows the dash just as a
  // missing one does.
  const { exit_profit_offset, max_open_trades, startup_candle_count, stoploss } = strategy;
  return [
    {
      label: 'Stoploss',
      hint: 'Maximum loss percentage allowed before a trade is automatically closed.',
      value: `${stoploss ? percent(stoploss) : '—'}%`,
    },
    {
      label: 'Interval',
      hint: 'Candlestick timeframe used for technical analysis.',
      value: strategy.interval || '—',
    },
    {
      label: 'Sell Profit Only',
      hint: 'Only sell when the trade has reached a minimum profit threshold.',
      value: strategy.exit_profit_only ? `Yes (${exit_profit_offset ?? ''}%)` : 'No',
    },
    {
      label: 'Use Sell Signals',
      hint: 'Use sell signals produced by the strategy in addition to the minimal ROI.',
      value: yesNo(strategy.exit_sell_signal),
    },
    {
      label: 'Max Open Trades',
      hint: "Maximum number of trades the bot can have open simultaneously. A trader's own limit comes first.",
      value: max_open_trades === -1 ? 'Unlimited' : `${max_open_trades ?? '—'}`,
    },
    {
      label: 'Ignore ROI If Entry',
      hint: 'Do not exit a trade if the entry signal is still active, even if minimal ROI is reached.',
      value: yesNo(strategy.ignore_roi_if_entry_signal),
    },
    {
      label: 'Trailing Stop',
      hint: 'Dynamically adjusts the stoploss upward as the price increases to lock in profits.',
      value: yesNo(strategy.trailing?.trailing_stop),
    },
    {
      label: 'Startup Candles',
      hint: 'Number of historical candles required before the strategy starts generating signals.',
      value: `${startup_candle_count ?? 30}`,
    },
  ];
}

/**
 * A missing flag reads "No", the same as `false`.
 */
export function yesNo(value?: boolean): string {
  return value ? 'Yes' : 'No';
}

/** A ratio in percent, with as many digits as it needs. */
function percent(ratio: number): number {
  // `toFixed` rounds away the noise of binary fractions, and `Number` then drops the zeros it
  // padded: -0.075 becomes "-7.50" and then -7.5.
  return Number((ratio * 100).toFixed(2));
}
