import { duration } from '../../core/figures';
import { currentTime } from '../../kit/clock/current-time';

/** The two largest units of a span: "2d 5h", "3h 12m", "7m". */
export function formatSpan(milliseconds: number): string {
  return duration(milliseconds / 1000, 'dhm');
}

/** How long a lock still holds. */
export function formatLockDuration(end: number | string, now = currentTime()): string {
  const left = new Date(end).getTime() - now;
  return left > 0 ? formatSpan(left) : 'Expired';
}

export function formatTradeDuration(opened: number | string, now = currentTime()): string {
  return formatSpan(Math.max(0, now - new Date(opened).getTime()));
}

export function formatTradeDurationClosed(opened?: number | string, closed?: number | string): string {
  const span = new Date(closed ?? NaN).getTime() - new Date(opened ?? NaN).getTime();
  return Number.isNaN(span) ? '—' : formatSpan(span);
}
