import { wholeDays } from '../../src/records/calendar.ts';
import type { ExchangeAccount } from '../../src/records/exchange.ts';
import type { BacktestRun, HyperoptRun, RunOptions, RunOverrides } from '../../src/records/run.ts';
import { valuesIn, type Strategy } from '../../src/records/strategy.ts';
import type { Trader } from '../../src/records/trader.ts';
import { newId } from '../core/ids.ts';
import { isRecord } from '../core/query.ts';
import { isEmpty, numberOf, refuse } from '../core/reading.ts';
import type { Data } from '../core/rights.ts';
import { settingsOf } from '../traders/traders.ts';
import { RunError } from '../world/engine/apart.ts';
import { warmUpOf } from '../world/engine/history.ts';
import type { Job } from '../world/engine/job.ts';
import { followed } from '../world/engine/replay.ts';
import { hasRules, NO_BUY_RULES } from '../world/engine/rules.ts';
import { evenShare, nextStake, USUAL_FEE } from '../world/engine/stakes.ts';
import { TIMEFRAMES } from '../world/market.ts';
import { storedCandles, type Wish } from './candles.ts';

export type Kind = 'backtest' | 'hyperopt';
export type Run = (BacktestRun | HyperoptRun) & {
  userId: string;
  /** The research session that asked for it. */
  researchId?: string;
  /** What the strategy said when the run was asked for; its owner may change or delete it afterwards. */
  tested?: Partial<Strategy>;
};

/** The strategy with the rules that the run was asked to test. */
export function asTested(strategy: Strategy, { tested }: Pick<Run, 'tested'>): Strategy {
  return { ...strategy, ...tested };
}

/** The records that a run is made of; all of them belong to its owner. */
export interface RunParts {
  strategy: Strategy;
  exchange: ExchangeAccount;
  /** Gives what the request leaves open. */
  trader: Trader | undefined;
}

const MOST_EPOCHS = 10_000;
const USUAL = { epochs: 100, wallet: 1000 };
/** What a user may set instead of the trader's numbers. None is taken for another: a stake of 0 is no wish for the usual one. */
const NUMBERS = {
  max_open_trades: { fits: Number.isInteger, rule: 'The number of open trades must be a whole number' },
  dry_run_wallet: { fits: (value: number) => value > 0, rule: 'The balance must be a number above 0' },
  stake_amount: { fits: (value: number) => value > 0, rule: 'The stake must be a number above 0' },
  // In percent; a larger one would end a test with less than nothing.
  fee: { fits: (value: number) => value >= 0 && value <= 100, rule: 'The fee must be from 0 to 100%' },
};

/** The record of a run that was just asked for; refuses what can't become one. */
export function readRequest(kind: Kind, data: Data, { strategy, exchange, trader }: RunParts): Partial<Run> {
  const [start, end] = [readDate(data['start'], 'start'), readDate(data['end'], 'end')];
  if (start > end) refuse('The start of the time range lies after its end');
  if (start > Date.now()) refuse('The time range lies in the future');
  const interval = strategy.interval;
  const overrides = { ...(interval && { interval }), ...readOverrides(data['overrides']) };
  const run: Partial<Run> = {
    traderId: trader?._id ?? '',
    exchangeId: exchange._id,
    strategyId: strategy._id,
    strategyName: strategy.name,
    overrides,
    tested: { ...valuesIn(strategy), interval: overrides.interval },
    options: readOptions(data['options']),
    start: new Date(start).toISOString(),
    end: new Date(end).toISOString(),
    jobId: newId(),
    provider: 'batch',
    status: 'SUBMITTED',
    progress: 0,
    attempts: 0,
  };
  if (kind === 'backtest') return run;
  const epochs = Math.round(Number(data['epochs'])) || USUAL.epochs;
  if (epochs < 1 || epochs > MOST_EPOCHS) refuse(`A search takes from 1 to ${MOST_EPOCHS} epochs`);
  return { ...run, epochs, function: 'SharpeHyperOptLoss' };
}

function readDate(value: unknown, name: string): number {
  const time = typeof value === 'string' || typeof value === 'number' ? new Date(value).getTime() : NaN;
  if (Number.isNaN(time)) refuse(`The time range needs a valid ${name}`);
  return time;
}

/** An emptied field comes as null or as empty text and counts as not given. */
function readOverrides(sent: unknown): RunOverrides {
  const values = isRecord(sent) ? sent : {};
  const overrides: RunOverrides = {};
  for (const [name, { fits, rule }] of Object.entries(NUMBERS)) {
    if (isEmpty(values[name])) continue;
    overrides[name as keyof typeof NUMBERS] = numberOf(values[name], fits) ?? refuse(rule);
  }
  const { interval, stake_currency: currency } = values;
  if (interval) {
    if (!Object.hasOwn(TIMEFRAMES, String(interval))) refuse('There are no candles of this interval');
    overrides.interval = String(interval);
  }
  if (currency) overrides.stake_currency = stakeCurrencyOf(currency);
  return overrides;
}

export function stakeCurrencyOf(value: unknown): string {
  return /^\w{2,12}$/.test(String(value)) ? String(value) : refuse('The stake currency is not valid');
}

function readOptions(sent: unknown): RunOptions {
  const { protections, eps } = isRecord(sent) ? sent : {};
  return { protections: Boolean(protections), eps: Boolean(eps) };
}

export function wishOf(run: Run, { strategy, trader }: Pick<RunParts, 'strategy' | 'trader'>): Wish {
  const { interval, stake_currency } = run.overrides;
  return {
    ...wholeDays(run),
    timeframe: interval ?? asTested(strategy, run).interval,
    currency: stake_currency ?? trader?.stake_currency ?? 'USDT',
    trader,
  };
}

/** What the engine computes for a run. Refuses, in words for the run's owner, what it can't compute. */
export function jobOf(run: Run, { strategy: present, exchange, trader }: RunParts): Job {
  const { overrides, options } = run;
  const strategy = valuesIn(asTested(present, run));
  if (!hasRules(strategy.buywhen)) throw new RunError(NO_BUY_RULES);

  const wish = wishOf(run, { strategy: present, trader });
  const stakeCurrency = wish.currency;
  const settings = trader && settingsOf(trader);
  const maxOpenTrades = overrides.max_open_trades ?? settings?.max_open_trades ?? strategy.max_open_trades;
  if (!maxOpenTrades)
    throw new RunError('With "Max Open Trades" at 0, nothing can be bought. Please choose at least 1.');
  // A trader's amounts are in its own currency.
  const paying = trader?.stake_currency === stakeCurrency ? trader : undefined;
  const wallet = overrides.dry_run_wallet || Number(paying?.dry_run_wallet) || USUAL.wallet;
  const tradable = settings ? settings.tradable_balance_ratio / 100 : 1;
  const fee = overrides.fee === undefined ? USUAL_FEE : overrides.fee / 100;
  // A trader may stake "unlimited".
  const purse = { capital: wallet, tradable, fee };
  const fixed = overrides.stake_amount || Number(paying?.stake_amount);
  const stake = fixed || evenShare(purse, maxOpenTrades);
  if (!nextStake({ ...purse, stake }, wallet))
    throw new RunError(
      `With a balance of ${wallet} ${stakeCurrency}, nothing can be bought for ${stake} ${stakeCurrency} a trade. ` +
        'Please choose a smaller stake or a larger balance.',
    );
  return {
    strategy: followed(strategy),
    stakeCurrency,
    warmUp: warmUpOf(strategy),
    wallet,
    tradable,
    stake,
    shared: !fixed,
    maxOpenTrades,
    fee,
    stacking: Boolean(options.eps),
    protections: Boolean(options.protections),
    byPerformance: !!settings?.plugins.sortByPerformance,
    ...storedCandles(exchange, wish),
    ...('epochs' in run && { search: { epochs: run.epochs, seed: run._id } }),
  };
}
