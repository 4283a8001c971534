const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** The two largest units of a span: "2d 5h", "3h 12m", "7m". */
export function formatSpan(milliseconds: number): string {
  const [days, hours, minutes] = [
    Math.floor(milliseconds / DAY),
    Math.floor(milliseconds / HOUR) % 24,
    Math.floor(milliseconds / MINUTE) % 60,
  ];
  if (days > 0) return `${days}d ${hours}h`;
  return hours > 0 ? `${hours}h ${minutes}m` : `${minutes}m`;
}

/** How long a lock still holds. */
export function formatLockDuration(end: number | string, now = Date.now()): string {
  const left = new Date(end).getTime() - now;
  return left > 0 ? formatSpan(left) : 'Expired';
}

export function formatTradeDuration(opened: number | string, now = Date.now()): string {
  return formatSpan(Math.max(0, now - new Date(opened).getTime()));
}

export function formatTradeDurationClosed(opened?: number | string, closed?: number | string): string {
  const span = new Date(closed ?? NaN).getTime() - new Date(opened ?? NaN).getTime();
  return Number.isNaN(span) ? '—' : formatSpan(span);
}

/** Of seconds: "1h 2m", "2m 5s", "45s". */
export function formatDuration(seconds: number | undefined): string {
  if (!seconds) return '0s';
  const [hours, minutes, rest] = [
    Math.floor(seconds / 3600),
    Math.floor(seconds / 60) % 60,
    Math.floor(seconds) % 60,
  ];
  if (hours) return `${hours}h ${minutes}m`;
  return minutes ? `${minutes}m ${rest}s` : `${rest}s`;
}
