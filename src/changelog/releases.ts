import { currentTime } from '../kit/clock/current-time';
import { DAY } from '../records/time';

/** How long ago a release came out, in whole days, months of 30 or years of 365 days. */
export function timeSince(releaseDate: string | undefined, now = currentTime()): string {
  const date = new Date(releaseDate || NaN).getTime();
  if (Number.isNaN(date)) return 'N/A';
  const days = Math.ceil(Math.abs(now - date) / DAY);
  if (!days) return 'Today';
  if (days < 30) return ago(days, 'day');
  return days < 365 ? ago(Math.floor(days / 30), 'month') : ago(Math.floor(days / 365), 'year');
}

function ago(count: number, unit: string): string {
  return `${count} ${unit}${count === 1 ? '' : 's'} ago`;
}

const RELEASE_COLOURS: Record<string, string> = {
  major: 'bg-loss-soft text-loss',
  minor: 'bg-info-soft text-info',
  patch: 'bg-profit-soft text-profit',
};

export function releaseColour(releaseType: string): string {
  return RELEASE_COLOURS[releaseType] ?? 'text-secondary';
}

/** By what the name of a section holds; the first one that fits counts. */
const SECTION_COLOURS: [RegExp, string][] = [
  [/feat|added/, 'bg-profit-soft text-profit'],
  [/fix|bug/, 'bg-loss-soft text-loss'],
  [/break/, 'bg-violet-soft text-violet'],
  [/doc/, 'bg-info-soft text-info'],
  [/style|refactor|perf/, 'bg-warning-soft text-warning'],
  [/test|ci|build/, 'bg-violet-soft text-info'],
];

export function sectionColour(type: string): string {
  const name = type.toLowerCase();
  return SECTION_COLOURS.find(([pattern]) => pattern.test(name))?.[1] ?? 'text-secondary';
}
