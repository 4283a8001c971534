import { remember, remembered } from '../../kit/storage/remembered';
import type { Trader } from '../../records/trader';

/** What a user last entered for a stake currency; an emptied field is null. */
export interface CurrencySettings {
  stake_amount: number | null;
  max_open_trades: number | null;
  dry_run_wallet: number | null;
  epochs: number | null;
}

/** The research workspace also remembers candle intervals. */
type Entry = Partial<CurrencySettings> & { timeframe?: string | string[] };
export type PerCurrencySettings = Record<string, Entry | undefined>;

/** Shared with the research workspace. */
const KEY = 'research.settingsPerCurrency';
const STABLE = ['USDT', 'USDC', 'BUSD', 'DAI', 'TUSD', 'EUR', 'USD'];

export function readCurrencySettings(): PerCurrencySettings {
  return remembered(KEY) as PerCurrencySettings;
}

export function writeCurrencySettings(settings: PerCurrencySettings): void {
  remember(KEY, settings);
}

const isStable = (currency: string) => STABLE.includes(currency.toUpperCase());
const usualStake = (currency: string) => (isStable(currency) ? 100 : 0.025);

/** What a search stakes in a trader's currency: its own stake where that is a coin, as 100 bitcoin are no usual one. */
export function stakeOf({ stake_amount: stake }: Pick<Trader, 'stake_amount'>, currency: string): number {
  // Some traders stake "unlimited": that is no amount.
  return (!isStable(currency) && Number(stake)) || usualStake(currency);
}

/** What to fill in when the user changes to a currency, from its entry and what the form holds. */
export function valuesFor(
  currency: string,
  entry: Partial<CurrencySettings> = {},
  { max_open_trades, epochs }: CurrencySettings,
): CurrencySettings {
  return {
    stake_amount: entry.stake_amount ?? usualStake(currency),
    max_open_trades: entry.max_open_trades || max_open_trades,
    dry_run_wallet: entry.dry_run_wallet ?? (isStable(currency) ? 1000 : 1),
    epochs: entry.epochs ?? epochs,
  };
}
