/*
 * Turns an exchange account's record of downloads into one flat item for the storage screens, and
 * says how such items are shown, sorted and filtered. Sizes are kept twice, as text to show and as
 * bytes to add and compare. The item's totals are sums over its intervals, and its series are
 * listed apart for the details. The columns and the filter test read only finished items, so they
 * never deal with the nested record.
 */
import { addend } from '../../core/figures';
import { formatDay } from '../../core/timezone/format-date';
import type { Column } from '../../kit/table/column';
import { daysOf } from '../../records/calendar';
import type { ExchangeAccount } from '../../records/exchange';
import { DAY } from '../../records/time';

export interface StoredSeries {
  key: string;
  /**
   * Rounded text to show; sorting goes by the bytes, as "10 MB" would come before "2 KB" as text.
   */
  size: string;
  sizeBytes: number;
  interval: string;
  from: string;
  to: string;
}

interface IntervalSize {
  interval: string;
  size: string;
  sizeBytes: number;
  /** How many series it has. */
  count: number;
}

/** What is stored for one exchange account. */
export interface StorageItem {
  _id: string;
  exchangeName: string;
  connected: boolean;
  totalSize: string;
  totalSizeBytes: number;
  /** Counts a pair once for each interval. */
  pairCount: number;
  intervalCount: number;
  /**
   * Null if the record has no time of an update; such an item passes every age filter.
   */
  lastUpdated: Date | null;
  pairs: StoredSeries[];
  /** The largest interval first. */
  storageBreakdown: IntervalSize[];
  avatar?: string;
  /**
   * Falls back to the account's name in lower case, and is searched along with that name.
   */
  which: string;
}

type StorageColumn = Column<StorageItem>;

/**
 * This column and the next two are constants so that a screen can refer to the very objects that
 * stand in the list below.
 */
export const ACCOUNT: StorageColumn = { title: 'Exchange', sort: (item) => item.exchangeName };
export const BREAKDOWN: StorageColumn = { title: 'Breakdown' };
export const ACTIONS: StorageColumn = { title: 'Actions', actions: true };

/**
 * The caller brings the date format, which depends on the user's time zone.
 */
export function columnsOf(date: (time: Date) => string): StorageColumn[] {
  return [
    ACCOUNT,
    {
      title: 'Status',
      text: ({ connected }) => (connected ? 'Connected' : 'Disconnected'),
      tone: ({ connected }) => `badge ${connected ? 'bg-profit-soft text-profit' : 'bg-loss-soft text-loss'}`,
      sort: ({ connected }) => Number(connected),
    },
    {
      title: 'Storage Size',
      text: (item) => item.totalSize,
      below: (item) => `${item.intervalCount} int.`,
      sort: (item) => item.totalSizeBytes,
      end: true,
    },
    { title: 'Pairs', text: (item) => item.pairCount, sort: (item) => item.pairCount, end: true },
    BREAKDOWN,
    {
      title: 'Last Updated',
      text: ({ lastUpdated }) => lastUpdated && date(lastUpdated),
      // Without an update the item sorts as the oldest.
      sort: ({ lastUpdated }) => lastUpdated?.getTime() ?? 0,
    },
    ACTIONS,
  ];
}

/**
 * Gives the first and the last day, which the columns pick by index. If either end is missing the
 * list is empty, and both cells stay blank.
 */
const daysIn = (series: StoredSeries) =>
  series.from && series.to ? daysOf(series).map((day) => formatDay(day, 'MMM d, y')) : [];

export const SERIES_COLUMNS: Column<StoredSeries>[] = [
  { title: 'Pair', text: ({ key }) => key, sort: ({ key }) => key },
  { title: 'Interval', text: ({ interval }) => interval, sort: ({ interval }) => interval },
  { title: 'From', text: (series) => daysIn(series)[0], sort: ({ from }) => from },
  { title: 'To', text: (series) => daysIn(series)[1], sort: ({ to }) => to },
  { title: 'Size', text: ({ size }) => size, sort: ({ sizeBytes }) => sizeBytes, end: true },
];

export interface StorageFilters {
  search: string;
  status: string;
  size: string;
  exchange: string;
  age: string;
}

const UNITS = ['B', 'KB', 'MB', 'GB', 'TB'];
const MB = 1024 * 1024;

/**
 * Takes megabytes of 1024 * 1024 bytes. The limits meet without a gap: exactly 1000 is medium,
 * anything above it is large. A key that isn't here sets no limit.
 */
const SIZES: Partial<Record<string, (megabytes: number) => boolean>> = {
  small: (megabytes) => megabytes < 100,
  medium: (megabytes) => megabytes >= 100 && megabytes <= 1000,
  large: (megabytes) => megabytes > 1000,
};
/**
 * Takes whole days. The spans overlap, so what was updated today is also within the week and the
 * month; "older" begins at day 31.
 */
const AGES: Partial<Record<string, (days: number) => boolean>> = {
  today: (days) => days === 0,
  week: (days) => days <= 7,
  month: (days) => days <= 30,
  older: (days) => days > 30,
};

export function storageItemOf(account: ExchangeAccount): StorageItem {
  const { _id, name = '', connected = false, avatar, which, downloaded } = account;
  const intervals = Object.entries(downloaded?.pairs ?? {});
  // Flattens the series from under their intervals and notes the interval on each, which would
  // otherwise be lost.
  const pairs = intervals.flatMap(([interval, series]) =>
    series.map(({ key, size = 0, from, to }) => ({
      key,
      size: formatSize(size),
      sizeBytes: size,
      interval,
      from,
      to,
    })),
  );
  const breakdown = intervals.map(([interval, series]) => {
    // A record may lack a size, so each one is made fit for adding first.
    const sizeBytes = series.reduce((sum, { size }) => sum + addend(size), 0);
    return { interval, size: formatSize(sizeBytes), sizeBytes, count: series.length };
  });
  // Summed from the intervals, so the breakdown accounts for the whole total.
  const totalSizeBytes = breakdown.reduce((sum, { sizeBytes }) => sum + sizeBytes, 0);
  return {
    _id,
    exchangeName: name,
    connected,
    totalSize: formatSize(totalSizeBytes),
    totalSizeBytes,
    pairCount: pairs.length,
    intervalCount: intervals.length,
    lastUpdated: downloaded?.updatedAt ? new Date(downloaded.updatedAt) : null,
    pairs,
    storageBreakdown: breakdown.sort((a, b) => b.sizeBytes - a.sizeBytes),
    avatar,
    which: which || name.toLowerCase(),
  };
}

export function formatSize(bytes: number): string {
  // Zero has to leave early: its logarithm is minus infinity, which would give no valid unit.
  if (!bytes) return '0 B';
  // Each unit is 2^10 of the one before, so a tenth of the binary logarithm is its index: 1536
  // bytes give 1.06, hence KB and "1.5 KB". Whatever is larger still stays in TB.
  const unit = Math.min(UNITS.length - 1, Math.floor(Math.log2(bytes) / 10));
  // Turning the text back into a number drops trailing zeros, so 1.00 is written as 1.
  return `${Number((bytes / 1024 ** unit).toFixed(2))} ${UNITS[unit]}`;
}

export function passes(item: StorageItem, filters: StorageFilters, now = Date.now()): boolean {
  const { search, status, size, exchange, age } = filters;
  // The search looks at the pairs too, so one matching pair keeps the whole account.
  const texts = [item.exchangeName, item.which, ...item.pairs.map(({ key }) => key)];
  // What has never been updated has no age by which it could be left out.
  const days = item.lastUpdated ? Math.floor((now - item.lastUpdated.getTime()) / DAY) : undefined;
  // All filters must agree, and an empty one agrees with anything. A status other than "connected"
  // asks for the disconnected. An update that lies ahead of the clock gives negative days, which
  // are raised to 0 and count as today.
  return (
    texts.some((text) => text.toLowerCase().includes(search.toLowerCase())) &&
    (!status || (status === 'connected') === item.connected) &&
    (SIZES[size]?.(item.totalSizeBytes / MB) ?? true) &&
    (!exchange || exchange === item.exchangeName) &&
    (days === undefined || (AGES[age]?.(Math.max(0, days)) ?? true))
  );
}
