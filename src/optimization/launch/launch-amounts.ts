import type { Trader } from '../../records/trader';

/** What a user last entered for a stake currency; an emptied field is null. */
export interface Amounts {
  dry_run_wallet: number | null;
  stake_amount: number | null;
  /** Of backtests only, in percent. */
  fee?: number | null;
}

export const CURRENCIES = ['USDT', 'USDC', 'BUSD', 'BTC', 'ETH', 'BNB'];

const STABLE = ['USDT', 'USDC', 'BUSD', 'USD', 'EUR', 'GBP', 'DAI'];
const USUAL = { stable: { wallet: 1000, stake: 100 }, other: { wallet: 0.1, stake: 0.01 } };
const OPEN_TRADES = 3;

function usualFor(currency: string): { wallet: number; stake: number } {
  return STABLE.includes(currency.toUpperCase()) ? USUAL.stable : USUAL.other;
}

/** What a run takes over from its trader; what the user once entered for the currency goes before. */
export function valuesOf(trader: Trader, saved: (currency: string) => Partial<Amounts> | undefined) {
  const currency = trader.stake_currency || 'USDT';
  const usual = usualFor(currency);
  return {
    max_open_trades: trader.max_open_trades || OPEN_TRADES,
    stake_currency: currency,
    ...(saved(currency) ?? {
      dry_run_wallet: Number(trader.dry_run_wallet) || usual.wallet,
      // Some traders stake "unlimited": that is no amount.
      stake_amount: Number(trader.stake_amount) || usual.stake,
    }),
  };
}

/**
 * What changes with the currency: amounts that nobody has typed, such as those of the trader, become the usual ones, and
 * in its own currency the trader's again.
 */
export function valuesFor(
  currency: string,
  { dry_run_wallet: wallet, stake_amount: stake }: Amounts,
  {
    saved,
    given,
  }: { saved?: Partial<Amounts> | undefined; given?: Partial<Amounts & { stake_currency: string }> },
): Partial<Amounts> {
  if (saved) return saved;
  const own = { wallet: given?.dry_run_wallet, stake: given?.stake_amount };
  const usual = currency === given?.stake_currency ? own : usualFor(currency);
  const untouched = (value: number | null, kind: 'wallet' | 'stake') =>
    !value || [USUAL.stable[kind], USUAL.other[kind], own[kind]].includes(value);
  return {
    dry_run_wallet: untouched(wallet, 'wallet') ? usual.wallet : wallet,
    stake_amount: untouched(stake, 'stake') ? usual.stake : stake,
  };
}
