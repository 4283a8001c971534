import { remembered } from '../../kit/storage/remembered';
import { stakeFor, type ExchangeAccount } from '../../records/exchange';
import type { ResearchOptions } from '../../records/research';
import type { RunOverrides } from '../../records/run';
import type { Trader } from '../../records/trader';
import { valuesFor, type PerCurrencySettings } from '../../runs';

/** What runs trade with; an emptied field is null. */
export interface SettingsOverrides {
  timeframe: string[];
  stake_currency: string;
  stake_amount: number | null;
  max_open_trades: number | null;
  dry_run_wallet: number | null;
}

export interface SettingsOptions {
  protections: boolean;
  /** Position stacking. */
  eps: boolean;
  strategyCount: number | null;
  days: number | null;
  maxRounds: number | null;
  /** In percent. */
  minReturnPct: number | null;
}

export const AVAILABLE_TIMEFRAMES = [
  ...['1m', '5m', '15m', '30m', '1h', '2h', '4h', '6h', '8h', '12h', '1d', '3d', '1w'],
];

const OVERRIDES: SettingsOverrides = {
  timeframe: ['5m'],
  stake_currency: 'USDT',
  stake_amount: null,
  max_open_trades: null,
  dry_run_wallet: null,
};
const OPTIONS: SettingsOptions = {
  protections: false,
  eps: false,
  strategyCount: 3,
  days: 7,
  maxRounds: 3,
  minReturnPct: 1,
};

/** What was stored, over the defaults; what can't be read counts as not stored. */
export function readOverrides(): SettingsOverrides {
  const stored = remembered('research.settingsOverrides');
  const timeframe = stored['timeframe'] ?? OVERRIDES.timeframe;
  return { ...OVERRIDES, ...stored, timeframe: listOf(timeframe) ?? OVERRIDES.timeframe };
}

export function readOptions(): SettingsOptions {
  return { ...OPTIONS, ...remembered('research.settingsOptions') };
}

/** The memory with what is set for the current currency. */
export function memoryWith(memory: PerCurrencySettings, overrides: SettingsOverrides): PerCurrencySettings {
  const { stake_currency: currency, ...values } = overrides;
  return currency ? { ...memory, [currency]: values } : memory;
}

export function withCurrency(
  overrides: SettingsOverrides,
  currency: string,
  memory: PerCurrencySettings,
): SettingsOverrides {
  const entry = memory[currency];
  const { epochs: _, ...values } = valuesFor(currency, entry, { ...overrides, epochs: null });
  return { ...values, stake_currency: currency, timeframe: listOf(entry?.timeframe) ?? overrides.timeframe };
}

/**
 * The first trader of a visit fills what is still empty. Its amounts are in its own currency: in another one, the
 * usual amounts stand instead.
 */
export function withFirstTrader(
  overrides: SettingsOverrides,
  trader: Partial<Trader>,
  memory: PerCurrencySettings,
): SettingsOverrides {
  const currency = overrides.stake_currency || trader.stake_currency || OVERRIDES.stake_currency;
  const isSame = !trader.stake_currency || trader.stake_currency.toUpperCase() === currency.toUpperCase();
  const given = isSame ? amountsOf(trader) : withCurrency(overrides, currency, memory);
  return {
    stake_currency: currency,
    timeframe: overrides.timeframe.length
      ? overrides.timeframe
      : (listOf(trader.timeframe) ?? OVERRIDES.timeframe),
    stake_amount: overrides.stake_amount ?? given.stake_amount,
    max_open_trades: overrides.max_open_trades ?? amountsOf(trader).max_open_trades,
    dry_run_wallet: overrides.dry_run_wallet ?? given.dry_run_wallet,
  };
}

/** Whoever chooses another trader wants its values. */
export function withTrader(
  overrides: SettingsOverrides,
  trader: Partial<Trader>,
  memory: PerCurrencySettings,
): SettingsOverrides {
  const currency = trader.stake_currency || overrides.stake_currency;
  const current =
    currency === overrides.stake_currency ? overrides : withCurrency(overrides, currency, memory);
  const given = amountsOf(trader);
  return {
    stake_currency: currency,
    timeframe: listOf(trader.timeframe) ?? current.timeframe,
    stake_amount: given.stake_amount ?? current.stake_amount,
    max_open_trades: given.max_open_trades ?? current.max_open_trades,
    dry_run_wallet: given.dry_run_wallet ?? current.dry_run_wallet,
  };
}

/** What a new session is asked with: emptied fields are left to the service. */
export function researchOptions(options: SettingsOptions, overrides: SettingsOverrides): ResearchOptions {
  const { strategyCount, days, maxRounds, minReturnPct } = options;
  const { timeframe, stake_currency, stake_amount, dry_run_wallet, max_open_trades } = overrides;
  return {
    ...({ strategyCount, days, maxRounds, minReturnPct } as ResearchOptions),
    ...(timeframe.length && { timeframe: timeframe.join(',') }),
    ...(stake_currency && { stakeCurrency: stake_currency }),
    ...(stake_amount !== null && { stakeAmount: stake_amount }),
    ...(dry_run_wallet !== null && { dryRunWallet: dry_run_wallet }),
    ...(max_open_trades !== null && { maxOpenTrades: max_open_trades }),
  };
}

/** What a search is asked with: in another currency than the chosen one, the amounts are left to the service. */
export function searchOverrides(
  { timeframe: _, stake_currency, max_open_trades, ...amounts }: SettingsOverrides,
  exchange: Pick<ExchangeAccount, 'whitelist'> = {},
): RunOverrides {
  const currency = stakeFor(exchange, stake_currency);
  const given = { max_open_trades, stake_currency: currency, ...(currency === stake_currency && amounts) };
  return Object.fromEntries(Object.entries(given).filter(([, value]) => value !== null));
}

/** Traders may hold texts, and "unlimited" as stake, which is no amount. */
function amountsOf(trader: Partial<Trader>) {
  const amount = (value: unknown) => {
    const number = value === '' || value === null ? NaN : Number(value);
    return Number.isFinite(number) ? number : null;
  };
  return {
    stake_amount: amount(trader.stake_amount),
    max_open_trades: amount(trader.max_open_trades),
    dry_run_wallet: amount(trader.dry_run_wallet),
  };
}

function listOf(value: unknown): string[] | undefined {
  const list = Array.isArray(value) ? value.map(String) : typeof value === 'string' && value ? [value] : [];
  return list.length ? list : undefined;
}
