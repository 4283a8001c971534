import type { Trader } from '../../records/trader';

/** A bot as the console reads it: its pod stands under a short name. */
export interface ManagedTrader extends Omit<Trader, 'strategy'> {
  pod?: { status?: string; State?: { Status?: string } };
  /** Where the pod runs. */
  host?: string;
  strategy?: Trader['strategy'] & { configured?: boolean };
}

/** Bots carry all their trades; two hundred of them would be many megabytes, each time that one reports. */
export const SHOWN_FIELDS = [
  'name',
  'userId',
  'initial_state',
  'dry_run',
  'which',
  'exchange',
  'strategy',
  'pod',
  'host',
  'stake_currency',
  'stake_amount',
  'max_open_trades',
  'createdAt',
  'updatedAt',
];

export type StateFilter = 'all' | 'running' | 'stopped' | 'live' | 'dry_run';

export function isRunning({ initial_state, pod }: ManagedTrader): boolean {
  return initial_state === 'running' || !!pod;
}

const FILTERS: Record<StateFilter, (trader: ManagedTrader) => boolean> = {
  all: () => true,
  running: isRunning,
  stopped: (trader) => !isRunning(trader),
  live: ({ dry_run }) => !dry_run,
  dry_run: ({ dry_run }) => !!dry_run,
};

export function filterTraders(
  traders: readonly ManagedTrader[],
  search: string,
  filter: StateFilter,
): ManagedTrader[] {
  const text = search.trim().toLowerCase();
  return traders
    .filter(({ name, _id, which }) => [name, _id, which].some((field) => field?.toLowerCase().includes(text)))
    .filter(FILTERS[filter]);
}
