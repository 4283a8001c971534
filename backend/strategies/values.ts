import type { Strategy } from '../../src/records/strategy.ts';

/** The user's own words, which a template leaves alone. */
type Own = Pick<Strategy, 'name'>;

/** What a template gives to a strategy. */
export type StrategyValues = Omit<
  Strategy,
  | keyof Own
  | '_id'
  | 'templateId'
  | 'file'
  | 'code'
  | 'configured'
  | 'connected'
  | 'createdAt'
  | 'updatedAt'
  | 'traders'
  | 'last'
>;

/** What the user edits. */
export type Edited = StrategyValues & Own;

/** Of a strategy that nobody has set up yet. */
export function blankValues(): StrategyValues {
  return {
    interval: '2h',
    stoploss: -0.1,
    minimal_roi: [],
    exit_sell_signal: true,
    exit_profit_only: false,
    exit_profit_offset: 0,
    ignore_roi_if_entry_signal: false,
    max_open_trades: -1,
    startup_candle_count: 30,
    can_short: false,
    trailing: {
      trailing_stop: false,
      trailing_stop_positive: 0,
      trailing_stop_positive_offset: 0,
      trailing_only_offset_is_reached: false,
    },
    protections: [],
    indicators: [],
    buywhen: { logic: 'AND', conditions: [] },
    sellwhen: { logic: 'AND', conditions: [] },
    order_types: {
      entry: 'Limit',
      exit: 'Limit',
      emergency_exit: 'Market',
      force_entry: 'Limit',
      force_exit: 'Market',
      stoploss: 'Market',
      stoploss_on_exchange: true,
    },
    timeinforce: 'GTC',
  };
}
