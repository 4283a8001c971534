import type { BacktestResults, HyperoptResults } from '../../../src/records/run.ts';
import type { RuleGroup } from '../../../src/records/strategy.ts';
import { replay, type Outcome, type Standing, type TestedStrategy, type TestSettings } from './replay.ts';
import { readHistory, type HistoryRequest, type Reader } from './history.ts';
import { search } from './hyperopt.ts';
import { reportOn } from './report.ts';

/** Everything that a run needs to know, so that it can be computed anywhere. */
export interface Job extends TestSettings, HistoryRequest {
  strategy: TestedStrategy;
  stakeCurrency: string;
  /** Makes it a search of that many epochs. */
  search?: { epochs: number; seed: string };
}

export type Results = BacktestResults | HyperoptResults;

/** What a bot needs to go on trading up to a time that has passed. */
export interface Stretch extends TestSettings, HistoryRequest {
  strategy: TestedStrategy;
  standing: Standing;
}

const NO_RULES: RuleGroup = { logic: 'AND', conditions: [] };

export interface GoneOn extends Outcome {
  /** Why the rules of its strategy couldn't be followed. */
  brokenRules?: string;
}

/** Somebody has to look after stops and targets, also where the rules can't be followed. */
export function goOn({ strategy, standing, ...settings }: Stretch, read?: Reader): GoneOn {
  const history = readHistory(settings, read);
  try {
    return replay(strategy, history, settings, standing);
  } catch (error) {
    if (!(error instanceof RangeError)) throw error;
    const rules = { buywhen: NO_RULES, sellwhen: NO_RULES };
    return { ...replay({ ...strategy, ...rules }, history, settings, standing), brokenRules: error.message };
  }
}

/** Yields the report of a backtest, or one after the other the best ones of a search. */
export function* compute(job: Job, read?: Reader): Generator<Results> {
  const { strategy, search: wish, ...frame } = job;
  const history = readHistory(frame, read);
  const described = { ...frame, stoploss: strategy.stoploss };
  if (wish) yield* search({ ...wish, strategy, history, frame: described });
  else yield reportOn(replay(strategy, history, frame), described);
}
