import { expect, it } from 'vitest';
import type { Random } from '../../core/random.ts';
import { exitReason } from './decisions.ts';

it.each([
  [false, 0, 99, 'exit_signal'],
  [true, 0, 99, undefined],
  [true, 0, 101, 'exit_signal'],
  [true, 2, 101, undefined],
  [true, 2, 103, 'exit_signal'],
])(
  'with "Sell Profit Only" %s and an offset of %s%%, a signal at %s ends in %s',
  (only, offset, price, reason) => {
    const always = { next: () => 0 } as Random;
    const exits = {
      stoploss: -0.5,
      minimal_roi: [],
      exit_sell_signal: true,
      exit_profit_only: only,
      exit_profit_offset: offset,
      trailing: {
        trailing_stop: false,
        trailing_stop_positive: 0,
        trailing_stop_positive_offset: 0,
        trailing_only_offset_is_reached: false,
      },
    };
    const position = { openRate: 100, openTime: 0, highest: 100 };
    expect(exitReason(position, price, { exits, time: 1, hours: 1, random: always })).toBe(reason);
  },
);
