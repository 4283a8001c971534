import type { HyperoptResults } from '../../../src/records/run.ts';
import type { RuleGroup } from '../../../src/records/strategy.ts';
import { Random } from '../../core/random.ts';
import { isMoney } from '../market.ts';
import { replay, type TestedStrategy } from './replay.ts';
import type { History } from './history.ts';
import { reportOn, round, type ReportFrame } from './report.ts';
import { conditionsOf, levelOf } from './rules.ts';

/** Something that the search may turn, with where its value goes in a copy of the strategy. */
interface Parameter {
  group: 'buy' | 'sell' | 'protection' | 'roi' | 'stoploss' | 'trailing';
  name: string;
  usual: number;
  low: number;
  high: number;
  /** How many digits behind the point are worth trying. */
  digits: number;
  apply(strategy: TestedStrategy, value: number): void;
}

export interface Search {
  strategy: TestedStrategy;
  history: History;
  frame: ReportFrame;
  epochs: number;
  seed: string;
}

/** How many samples are really tried; the epochs asked for are spread over these. */
const SAMPLES = { most: 48, fewest: 12 };
/** With more candles than these, a search tries fewer samples rather than other candles. */
const USUAL_CANDLES = 600_000;
const FIRST_POINTS = 0.3;
/** A good figure from a handful of trades means nothing: so many are needed, compared with the first sample. */
const ENOUGH_TRADES = 0.4;

/**
 * Looks for parameters with a better Sharpe ratio: begins with the strategy as it is, draws points at
 * random, then mostly tries the neighbourhood of the best one. Yields each report that beats those before.
 */
export function* search({ strategy, history, frame, epochs, seed }: Search): Generator<HyperoptResults> {
  const parameters = parametersOf(strategy, frame.protections);
  const random = new Random(seed);
  const samples = Math.min(epochs, samplesFor(history));
  const usual = parameters.map((parameter) => parameter.usual);
  let best = { loss: Infinity, point: usual };
  let fewest = 0;

  for (let sample = 0; sample < samples; sample++) {
    const initial = sample < Math.max(1, samples * FIRST_POINTS);
    const drawn = sample > 0 && (initial || random.next() < 0.25);
    const point = parameters.map((parameter, index) => {
      const { low, high, digits } = parameter;
      if (drawn) return round(random.between(low, high), digits);
      if (sample === 0 || random.next() < 0.5) return best.point[index];
      const near = best.point[index] + random.normal() * 0.15 * (high - low);
      return round(Math.min(high, Math.max(low, near)), digits);
    });
    const candidate = structuredClone(strategy);
    parameters.forEach((parameter, index) => parameter.apply(candidate, point[index]));

    const outcome = replay(candidate, history, frame);
    const report = reportOn(outcome, { ...frame, stoploss: candidate.stoploss });
    if (sample === 0) fewest = outcome.trades.length * ENOUGH_TRADES;
    const loss = -(report.sharpe ?? 0);
    if (loss >= best.loss || outcome.trades.length < fewest) continue;
    best = { loss, point };

    const wins = outcome.trades.filter(({ profit }) => profit > 0);
    const losses = outcome.trades.filter(({ profit }) => profit < 0);
    const mean = (trades: typeof wins) =>
      trades.reduce((sum, { profitRatio }) => sum + profitRatio, 0) / (trades.length || 1);
    const average = round(mean(outcome.trades) * 100);
    const total = report.profit_total_abs!.toFixed(isMoney(frame.stakeCurrency) ? 4 : 8);
    // Pages of searches show no single trades.
    const { sell_reason_summary: reasons, trades, pair_performance, ...metrics } = report;
    yield {
      loss,
      current_epoch: Math.round(((sample + 1) / samples) * epochs),
      is_best: true,
      is_initial_point: initial,
      is_random: drawn,
      results_explanation:
        `${report.total_trades} trades. ${report.wins}/${report.draws}/${report.losses} wins/draws/losses. ` +
        `Average profit ${average.toFixed(2)}%. Total profit ${total} ${report.stake_currency} ` +
        `(${report.profit_total_pct!.toFixed(2)}%). Average duration ${report.holding_avg}.`,
      results_metrics: {
        ...metrics,
        exit_reason_summary: reasons,
        // Where a search is shown, the profit of a day is an amount.
        daily_profit: report.daily_profit!.map(([day, share]) => [day, round(share * frame.wallet, 8)]),
      },
      params_details: detailsOf(candidate, parameters, point, frame),
      found: candidate,
      performance_summary: {
        total_trades: report.total_trades!,
        win_rate: round(report.winrate! * 100),
        profit_loss_ratio: losses.length ? round(mean(wins) / -mean(losses)) : 0,
        average_profit: average,
        max_drawdown: report.max_drawdown_pct!,
      },
    };
  }
}

function samplesFor({ pairs }: History): number {
  const candles = [...pairs.values()].reduce((sum, { close }) => sum + close.length, 0);
  const affordable = Math.floor((SAMPLES.most * USUAL_CANDLES) / candles);
  return Math.min(SAMPLES.most, Math.max(SAMPLES.fewest, affordable));
}

function parametersOf(strategy: TestedStrategy, protections: boolean): Parameter[] {
  const names = new Set<string>();
  const nameFor = (wanted: string) => {
    let name = wanted;
    for (let count = 2; names.has(name); count++) name = `${wanted}_${count}`;
    names.add(name);
    return name;
  };
  return [
    ...levelsIn('buy', ({ buywhen }) => buywhen, strategy, nameFor),
    ...levelsIn('sell', ({ sellwhen }) => sellwhen, strategy, nameFor),
    ...inputsOf(strategy, nameFor),
    ...exitsOf(strategy),
    ...(protections ? pausesOf(strategy) : []),
  ];
}

/** The numbers that rules compare with: "RSI below 30" becomes `rsi_buy`. */
function levelsIn(
  group: 'buy' | 'sell',
  tree: (strategy: TestedStrategy) => RuleGroup,
  strategy: TestedStrategy,
  nameFor: (wanted: string) => string,
): Parameter[] {
  return conditionsOf(tree(strategy)).flatMap((condition, index) => {
    const usual = levelOf(condition, strategy.indicators);
    if (!usual) return [];
    const { indicator } = condition;
    const alias = strategy.indicators.find(({ _id }) => _id === indicator)?.alias ?? indicator;
    const [low, high] = [usual * 0.6, usual * 1.4].sort((a, b) => a - b);
    return {
      group,
      name: nameFor(`${alias.toLowerCase()}_${group}`),
      usual,
      low,
      high,
      digits: Number.isInteger(usual) && Math.abs(usual) >= 10 ? 0 : 4,
      apply: (copy, value) => (conditionsOf(tree(copy))[index].compare_to.value = value),
    } satisfies Parameter;
  });
}

/** The ranges that the strategy's indicators give for their own parameters. */
function inputsOf(strategy: TestedStrategy, nameFor: (wanted: string) => string): Parameter[] {
  const namedIn = (tree: RuleGroup) =>
    new Set(conditionsOf(tree).flatMap(({ indicator, compare_to }) => [indicator, compare_to.value]));
  const [bought, sold] = [namedIn(strategy.buywhen), namedIn(strategy.sellwhen)];
  return strategy.indicators.flatMap(({ _id, alias, hyperopt, optInputs = [] }, place) =>
    (hyperopt ?? []).flatMap((range) => {
      if (!bought.has(_id) && !sold.has(_id)) return [];
      const input = optInputs.findIndex(({ name }) => name === range['name']);
      const [low, high] = [Number(range.min), Number(range.max)];
      if (input < 0 || !(low < high)) return [];
      return {
        group: bought.has(_id) ? 'buy' : 'sell',
        name: nameFor(`${alias.toLowerCase()}_${optInputs[input].name}`),
        usual: Number(optInputs[input].defaultValue),
        low,
        high,
        digits: 0,
        apply: (copy, value) => (copy.indicators[place].optInputs![input].defaultValue = value),
      } satisfies Parameter;
    }),
  );
}

function exitsOf({ stoploss, trailing, exit_profit_only: only, ...strategy }: TestedStrategy): Parameter[] {
  const parameters: Parameter[] = [
    {
      group: 'stoploss',
      name: 'stoploss',
      usual: stoploss,
      low: stoploss * 1.5,
      high: stoploss * 0.4,
      digits: 3,
      apply: (copy, value) => (copy.stoploss = value),
    },
    {
      group: 'roi',
      name: 'factor',
      usual: 1,
      low: 0.5,
      high: 1.8,
      digits: 2,
      apply: (copy, value) => {
        for (const step of copy.minimal_roi) step.profit = round(Number(step.profit) * value);
      },
    },
    {
      group: 'sell',
      name: 'use_exit_profit_only',
      usual: Number(only),
      low: 0,
      high: 1,
      digits: 0,
      apply: (copy, value) => (copy.exit_profit_only = value === 1),
    },
    {
      group: 'sell',
      name: 'use_exit_profit_offset',
      usual: Number(strategy.exit_profit_offset) || 0,
      low: 0,
      high: 3,
      digits: 1,
      apply: (copy, value) => (copy.exit_profit_offset = value),
    },
  ];
  const closer = Number(trailing?.trailing_stop_positive);
  if (trailing?.trailing_stop && closer > 0) {
    parameters.push({
      group: 'trailing',
      name: 'trailing_stop_positive',
      usual: closer,
      low: closer * 0.5,
      high: closer * 2,
      digits: 4,
      apply: (copy, value) => (copy.trailing.trailing_stop_positive = value),
    });
  }
  return parameters;
}

function pausesOf({ protections = [] }: TestedStrategy): Parameter[] {
  return protections.flatMap(({ enabled, type, stop_duration_candles: usual }, index) => {
    if (!enabled || !(Number(usual) > 0)) return [];
    return {
      group: 'protection',
      name: `${type}_stop_duration`,
      usual: Number(usual),
      low: 1,
      high: Number(usual) * 2,
      digits: 0,
      apply: (copy, value) => (copy.protections[index].stop_duration_candles = value),
    } satisfies Parameter;
  });
}

function detailsOf(
  strategy: TestedStrategy,
  parameters: readonly Parameter[],
  point: readonly number[],
  { maxOpenTrades }: ReportFrame,
): HyperoptResults['params_details'] {
  const valuesOf = (group: Parameter['group']) =>
    Object.fromEntries(
      parameters.flatMap((one, index) => (one.group === group ? [[one.name, point[index]]] : [])),
    );
  return {
    buy: valuesOf('buy'),
    sell: { ...valuesOf('sell'), use_exit_profit_only: strategy.exit_profit_only },
    protection: valuesOf('protection'),
    roi: Object.fromEntries(
      strategy.minimal_roi.map(({ minutes, profit }) => [minutes, round(Number(profit) / 100, 4)]),
    ),
    stoploss: { stoploss: strategy.stoploss },
    trailing: { ...strategy.trailing },
    max_open_trades: { max_open_trades: maxOpenTrades },
  };
}
