import { currentTime } from '../../kit/clock/current-time';
import { clockTime, timeWhen } from '../../records/calendar';
import { DAY } from '../../records/time';

export type Scope = 'read' | 'write' | 'admin';

/** A key with which a program acts for the user. */
export interface ApiKey {
  _id: string;
  userId: string;
  name: string;
  scopes: Scope[];
  active: boolean;
  expiresAt?: string;
  lastUsedAt?: string;
  /** The key itself, in the answer that makes it and nowhere else. */
  raw?: string;
}

declare module '../../records/paths' {
  interface Paths {
    keys: ApiKey;
  }
}

export type NewApiKey = Pick<ApiKey, 'name' | 'scopes' | 'expiresAt'>;

export const EXPIRATIONS = [
  { days: null, label: 'No expiry' },
  { days: 30, label: '30 days' },
  { days: 90, label: '90 days' },
  { days: 365, label: '365 days' },
];

/** The scopes after one of them was pressed, in the order of choosing; the last one stays. */
export function withScopeToggled(scopes: Scope[], scope: Scope): Scope[] {
  if (!scopes.includes(scope)) return [...scopes, scope];
  return scopes.length > 1 ? scopes.filter((other) => other !== scope) : scopes;
}

/** The same time of day some days later, on the clock of that zone. */
export function expiryAfter(days: number, timezone: string, now = Date.now()): string {
  return new Date(timeWhen(clockTime(now, timezone) + days * DAY, timezone)).toISOString();
}

export function isExpired({ expiresAt }: Pick<ApiKey, 'expiresAt'>): boolean {
  return !!expiresAt && new Date(expiresAt).getTime() < currentTime();
}
