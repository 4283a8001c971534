import type { BacktestResults } from '../../records/run';
import { DAY } from '../../records/time';
import { readReport } from './read-report';
import { partColour, type RingPart } from './ring-chart';

export interface Outcomes {
  trades: RingPart[];
  days: RingPart[];
  /** Why trades were closed. */
  reasons: RingPart[];
  /** The profit of each day. */
  profits: [day: string | number, profit: number][];
}

/**
 * What the charts of a run show. Without a report they keep their shape, with equal parts for the usual reasons, and a
 * flat line of 30 days.
 */
export function outcomesOf(report?: BacktestResults, usual = ['Sell signal', 'Stoploss']): Outcomes {
  if (!report) {
    return {
      trades: threeParts(['Win', 'Draw', 'Loss'], 33.3, 33.3, 33.3),
      days: threeParts(['Winning', 'Draw', 'Losing'], 10, 10, 10),
      reasons: usual.map((name, place) => ({
        name,
        value: 100 / usual.length,
        colour: partColour(place),
      })),
      profits: Array.from({ length: 30 }, (_, day) => [Date.now() - (30 - day) * DAY, 0]),
    };
  }
  const { wins, draws, losses, winningDays, drawDays, losingDays, exits = [] } = readReport(report);
  return {
    trades: threeParts(['Win', 'Draw', 'Loss'], wins, draws, losses),
    days: threeParts(['Winning', 'Draw', 'Losing'], winningDays, drawDays, losingDays),
    reasons: exits.map(({ reason, trades }, place) => ({
      name: reason,
      value: trades,
      colour: partColour(place),
    })),
    profits: report.daily_profit ?? [],
  };
}

const COLOURS = ['chart-profit', 'chart-quiet', 'chart-loss'];

function threeParts(names: string[], ...values: (number | undefined)[]): RingPart[] {
  return names.map((name, place) => ({ name, value: values[place] ?? 0, colour: COLOURS[place] }));
}
