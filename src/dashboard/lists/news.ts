import { currentTime } from '../../kit/clock/current-time';

/** The age of a story in its largest unit: "59m ago", "3h ago", "1d ago". */
export function formatRelativeTime(date: string | number | Date, now = currentTime()): string {
  const minutes = Math.floor((now - new Date(date).getTime()) / 60_000);
  if (Number.isNaN(minutes)) return '';
  const hours = Math.floor(minutes / 60);
  if (hours < 1) return `${minutes}m ago`;
  return hours < 24 ? `${hours}h ago` : `${Math.floor(hours / 24)}d ago`;
}
