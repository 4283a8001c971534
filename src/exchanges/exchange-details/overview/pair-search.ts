import type { PairRef } from '../../../records/exchange';

/** The pairs whose text begins as typed, whatever the case and the blanks. */
export function pairsBeginningWith(text: string, pairs: Record<string, unknown> = {}): string[] {
  const typed = plain(text);
  return typed ? Object.keys(pairs).filter((pair) => plain(pair).startsWith(typed)) : [];
}

/** What lacks its second side is left to the server to refuse. */
export function readPair(text: string): PairRef {
  const [left, right = ''] = text.split('/');
  return { left, right };
}

function plain(text: string): string {
  return text.replace(/\s/g, '').toLowerCase();
}
