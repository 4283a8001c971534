import { addend } from '../../../core/figures';
import type { DownloadedData, DownloadedRange } from '../../../records/exchange';
import { DAY } from '../../../records/time';

const UNITS = ['b', 'kb', 'mb', 'gb', 'tb'];

/** What is stored of one pair, in all timeframes together. */
export interface PairDetail {
  key: string;
  totalSize: string;
  from?: string;
  to?: string;
  timeframes: string[];
}

/** Older inventories only know the size of each pair. */
export function getPairDetails({ pairs, sizes = [] }: DownloadedData = {}): PairDetail[] {
  if (!pairs) return sizes.map(({ key, value }) => ({ key, totalSize: value, timeframes: [] }));
  const ranges = Map.groupBy(
    Object.entries(pairs).flatMap(([timeframe, list]) => list.map((range) => ({ ...range, timeframe }))),
    ({ key }) => key,
  );
  return Array.from(ranges, ([key, stored]) => ({
    key,
    totalSize: `${(sizeOf(stored) / 1024 ** 2).toFixed(2)} mb`,
    from: stored.map(({ from }) => from).reduce((first, from) => (from < first ? from : first)),
    to: stored.map(({ to }) => to).reduce((last, to) => (to > last ? to : last)),
    timeframes: [...new Set(stored.map(({ timeframe }) => timeframe))],
  }));
}

/** Whole days between the first and the last candle that are stored. */
export function getDataCoverageDays(details: PairDetail[]): number {
  const from = details.flatMap((pair) => (pair.from ? [Date.parse(pair.from)] : []));
  const to = details.flatMap((pair) => (pair.to ? [Date.parse(pair.to)] : []));
  return from.length && to.length ? Math.round((Math.max(...to) - Math.min(...from)) / DAY) : 0;
}

/** Says a size in the largest unit that suits it. */
export function getTotalDownloadSize({ size }: DownloadedData = {}): string {
  const bytes = bytesOf(size);
  if (!bytes) return '0 MB';
  if (bytes < 1024) return `${bytes} B`;
  const unit = Math.min(3, Math.floor(Math.log2(bytes) / 10));
  return `${(bytes / 1024 ** unit).toFixed(1)} ${UNITS[unit].toUpperCase()}`;
}

/** Sizes come as "12.5 mb" or as a number of bytes. */
export function bytesOf(size: string | number = 0): number {
  const [, amount, unit = 'b'] = /^\s*(\d+(?:\.\d+)?)\s*([kmgt]?b)?\s*$/i.exec(String(size)) ?? [];
  return amount ? Number(amount) * 1024 ** UNITS.indexOf(unit.toLowerCase()) : 0;
}

/** How long a range is, in words; what has begun of a day doesn't count. */
export function lengthOf({ from, to }: Pick<DownloadedRange, 'from' | 'to'>): string {
  const days = Math.floor((Date.parse(to) - Date.parse(from)) / DAY);
  return `${days} ${days > 1 ? 'days' : 'day'}`;
}

function sizeOf(ranges: DownloadedRange[]): number {
  return ranges.reduce((sum, { size }) => sum + addend(size), 0);
}
