import { isMoney } from '../../core/currency/format-money';
import { formatDateIn, formatDay } from '../../core/timezone/format-date';
import type { Day } from '../../records/calendar';
import type { BalancePoint, PerformancePoint, Trader } from '../../records/trader';

/** What values of a series count; each kind has a scale of its own. */
export type Unit = 'count' | 'percent' | 'fiat' | 'coins';

export interface Series {
  name: string;
  type: 'line' | 'column';
  unit: Unit;
  /** Of amounts that aren't in the stake currency. */
  currency?: string;
  /** Whole amounts have no decimals. */
  isRounded?: boolean;
  /** Stays in the background, at the foot of the chart: the others say more. */
  isQuiet?: boolean;
  data: number[];
}

export interface ChartData {
  /** One for each value of every series. */
  labels: string[];
  series: Series[];
}

const WEEK = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'];

/** Trades and profit of the last days. */
export function weeklyReport({ data = [], ...currencies }: NonNullable<Trader['daily']> = {}): ChartData {
  if (!data.length) {
    const zeros = WEEK.map(() => 0);
    return {
      labels: WEEK,
      series: [
        { name: 'Trades', type: 'line', unit: 'count', data: zeros },
        { name: 'Profit', type: 'column', unit: 'fiat', data: zeros },
      ],
    };
  }
  const { stake_currency: stake = 'BTC', fiat_display_currency: fiat = 'USD' } = currencies;
  // Whole dollars are easy to read, but a few cents aren't nothing, and no bot makes whole bitcoins.
  const rounded = (amount: number) => (isMoney(fiat) && Math.round(amount)) || amount || 0;
  const days = data.filter(({ date }) => !!date).sort((one, other) => one.date.localeCompare(other.date));
  return {
    labels: days.map(({ date }) => formatDay(date.slice(0, 10) as Day, 'EEE')),
    series: [
      {
        name: `Trades (${stake})`,
        type: 'line',
        unit: 'count',
        data: days.map(({ trade_count }) => Number(trade_count) || 0),
      },
      {
        name: `Profit (${fiat})`,
        type: 'column',
        unit: 'fiat',
        currency: fiat,
        isRounded: true,
        data: days.map(({ fiat_value }) => rounded(fiat_value)),
      },
    ],
  };
}

/** How the trader stood at each hour of the last day. */
export function hourlyPerformance(points: readonly PerformancePoint[], timezone: string): ChartData {
  const valuesOf = (field: Exclude<keyof PerformancePoint, 'timestamp'>) =>
    points.map((point) => point[field] ?? 0);
  return {
    labels: timesOf(points, timezone),
    series: [
      { name: 'Trade Count', type: 'column', unit: 'count', data: valuesOf('trade_count') },
      { name: 'Profit All %', type: 'column', unit: 'percent', data: valuesOf('profit_all_percent') },
      { name: 'Profit Closed %', type: 'line', unit: 'percent', data: valuesOf('profit_closed_percent') },
      { name: 'Winning Trades', type: 'line', unit: 'count', data: valuesOf('winning_trades') },
      { name: 'Losing Trades', type: 'line', unit: 'count', data: valuesOf('losing_trades') },
    ],
  };
}

/** What the trader had at each hour of the last day, and how that compares with the first one. */
export function balanceHistory(points: readonly BalancePoint[], timezone: string): ChartData {
  const valuesOf = (field: 'total' | 'total_bot' | 'value' | 'value_bot') =>
    points.map((point) => point[field] ?? 0);
  const [first] = points;
  const named = (name: string, currency: string) => (first ? `${name} (${currency})` : name);
  const stake = first?.stake ?? 'USDT';
  const fiat = first?.symbol ?? 'USD';
  const base = first?.total || 1;
  const change = valuesOf('total').map((total) => (base > 0 ? ((total - base) / base) * 100 : 0));
  return {
    labels: timesOf(points, timezone),
    series: [
      { name: named('Total Value', stake), type: 'line', unit: 'coins', data: valuesOf('total') },
      { name: named('Bot Value', stake), type: 'line', unit: 'coins', data: valuesOf('total_bot') },
      {
        name: named('Total Fiat Value', fiat),
        type: 'line',
        unit: 'fiat',
        currency: fiat,
        data: valuesOf('value'),
      },
      {
        name: named('Bot Fiat Value', fiat),
        type: 'line',
        unit: 'fiat',
        currency: fiat,
        data: valuesOf('value_bot'),
      },
      { name: 'Starting Capital %', type: 'column', unit: 'percent', isQuiet: true, data: change },
    ],
  };
}

/** One for each kind of values. */
export interface Scale {
  unit: Unit;
  /** Of all its series, and a zero where it has to begin with that. */
  values: number[];
  /** Given where something was lost, so that all scales have their zero at the same height; and to quiet series. */
  ends?: { min: number; max: number };
}

export function scalesOf(series: readonly Series[]): Scale[] {
  const kinds = [...new Set(series.map(({ unit }) => unit))].map((unit) => {
    const own = series.filter((one) => one.unit === unit);
    // A balance moves little: from 0 on, its line would be flat.
    const isFree = unit !== 'count' && own.every(({ type }) => type === 'line');
    const isQuiet = own.every((one) => one.isQuiet);
    const values = [...(isFree ? [] : [0]), ...own.flatMap(({ data }) => data)];
    return { unit, values, isFree, isQuiet, low: Math.min(0, ...values), high: Math.max(0, ...values) };
  });
  const shares = kinds.map(({ isFree, low, high }) => (isFree || low === high ? 0 : -low / (high - low)));
  // What lies above zero needs room as well, even where nothing was gained.
  const below = Math.min(0.75, Math.max(0, ...shares));
  return kinds.map(({ unit, values, isFree, isQuiet, low, high }) => {
    if (isQuiet) return { unit, values, ends: { min: low, max: low + 5 * (high - low || 1) } };
    if (!below || isFree) return { unit, values };
    // A tenth stays free at the top, where the highest value is written.
    const height = Math.max(high / (0.9 - below), (-1.1 * low) / below) || 1;
    return { unit, values, ends: { min: -below * height, max: (1 - below) * height } };
  });
}

function timesOf(points: readonly { timestamp: string }[], timezone: string): string[] {
  return points.map(({ timestamp }) => formatDateIn(timezone, timestamp, 'HH:mm'));
}
