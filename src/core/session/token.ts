/** Where the session's token is kept; the real-time client uses the same entry. */
export const TOKEN_KEY = 'accessToken';

export interface TokenPayload {
  /** Id of the user. */
  sub?: string;
  /** Seconds since 1970. */
  exp?: number;
  /** When it was made, likewise. */
  iat?: number;
}

/** The payload of a JSON Web Token, or nothing when the text can't be read as one. */
export function readToken(token: string): TokenPayload | undefined {
  const parts = token.split('.');
  if (parts.length !== 3) return undefined;
  try {
    const bytes = Uint8Array.from(atob(parts[1].replace(/-/g, '+').replace(/_/g, '/')), (char) =>
      char.charCodeAt(0),
    );
    const payload: unknown = JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(bytes));
    return typeof payload === 'object' && payload !== null ? payload : undefined;
  } catch {
    return undefined;
  }
}

/** A device's clock may be behind by so much: else it would take the end of a session for something worse. */
const SPARE = 60_000;

/** Whether a session goes on. A token without an expiry counts as expired. */
export function isCurrent(payload: TokenPayload | undefined, spare = SPARE): payload is TokenPayload {
  return (payload?.exp ?? 0) * 1000 > Date.now() + spare;
}

/** Whether a token is kept that can still be good. */
export function hasSession(): boolean {
  return isCurrent(readToken(localStorage.getItem(TOKEN_KEY) ?? ''));
}
