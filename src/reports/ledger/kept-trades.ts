import type { Page } from '../../core/backend/backend.service';
import type { Query } from '../../core/backend/query.service';
import { formatDateIn } from '../../core/timezone/format-date';
import type { LedgerTrade } from '../../records/ledger-trade';

/** The service may let the oldest simulated trades go: then it says since when all of them are there. */
export type KeptTrades = Page<LedgerTrade> & { simulatedSince?: string };

/** What an answer lacks of the trades that were asked for; empty where it is whole. */
export function gapIn(
  { simulatedSince: since }: Partial<KeptTrades> = {},
  query: Query,
  timezone: string,
): string {
  const { open_date, dry_run } = query as { open_date?: { $gte: string }; dry_run?: unknown };
  const areReal = typeof dry_run === 'object';
  if (!since || areReal || (open_date && open_date.$gte >= since)) return '';
  const date = formatDateIn(timezone, since, 'dd/MM/yyyy, HH:mm');
  return `Simulated trades are complete from ${date} on. Older ones are no longer listed, but may still count in the figures of your traders.`;
}
