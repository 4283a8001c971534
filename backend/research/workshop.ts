import type { ResearchStrategy } from '../../src/records/research.ts';
import type { BacktestResults } from '../../src/records/run.ts';
import type { RuleNode, StrategyValues } from '../../src/records/strategy.ts';
import type { Backend } from '../core/backend.ts';
import { counted, LIST } from '../core/words.ts';
import { changesBetween, planText, type StoredStrategy } from '../strategies/strategies.ts';
import { RunError } from '../world/engine/apart.ts';
import { isGroup } from '../world/engine/rules.ts';
import { ideasFor } from './ideas.ts';
import type { Wish, Wishes } from './wishes.ts';
import type { OpenSession } from './open-session.ts';
import { metricsOf, Trials } from './trials.ts';
import { TWEAKS, type Tweak } from './tweaks.ts';
import { keepsDays, lineOn, ranked, standingOf } from './words.ts';
import { nameFor, tells, writtenFields } from './written.ts';

/** Signals need so many candles before they begin; the same for all, so that trials and tests agree. */
const WARM_UP = 200;
/** A part of one trade's stake: less is no improvement. */
const WORTHWHILE = 0.005;
/** Fewer are luck. */
const FEWEST_TRADES = 5;
/** Of the largest fall: what leaves more of it makes a strategy no safer. */
const SAFER = 0.95;

/** Makes, tests and changes the strategies of a research session. */
export class Workshop {
  private readonly backend: Backend;
  private readonly session: OpenSession;
  private readonly trials: Trials;
  /** What strategies are about to become, side by side. */
  private readonly planned = new Set<string>();

  constructor(backend: Backend, session: OpenSession) {
    this.backend = backend;
    this.session = session;
    this.trials = new Trials(backend);
  }

  /** Tries all that comes to mind and makes strategies of the best, each of another thought as far as there are some. */
  async design(wishes: Wishes): Promise<ResearchStrategy[]> {
    const { clock } = this.backend;
    const session = this.session.now;
    const { days, strategyCount } = session.options;
    const asked = session.options.timeframe?.split(',') ?? ['5m'];
    const parts = wishes.each.length ? wishes.each : [wishes];
    const framesOf = (part: Wish) => (part.timeframes.length ? part.timeframes : [...new Set(asked)]);
    const timeframes = [...new Set(parts.flatMap(framesOf))];
    const most = Math.ceil(this.trials.most(session, timeframes[0]) / parts.length);
    const known = new Set(this.session.strategies().map(rulesOf));
    const ideas = parts.flatMap((part) =>
      ideasFor(part, framesOf(part), wishes)
        .map((idea) => ({ ...idea, part }))
        .filter(({ values }) => !known.has(rulesOf(values)) && known.add(rulesOf(values)))
        .slice(0, most),
    );
    if (!ideas.length) throw new RunError('All rules that fit are in this session already. Ask for others.');
    const signals = [...new Set(ideas.map(({ signal }) => `"${signal}"`))].slice(0, 3).join(', ');
    await this.session.tell(
      {},
      {
        thinking: `${counted(ideas.length, 'set')} of rules fit, such as ${signals}. I try them on ${LIST.format(timeframes)} candles of the last ${counted(days, 'day')}.`,
      },
    );
    await this.trials.fetchCandles(session, timeframes);
    const values = ideas.map((idea) => ({ ...idea.values, startup_candle_count: WARM_UP }));
    const trials = await this.trials.tryOut(session, values);
    const tried = ideas.map((idea, index) => ({ idea, values: values[index], ...trials[index] }));
    const isTelling = ({ report }: (typeof tried)[number]) => (report?.total_trades ?? 0) >= FEWEST_TRADES;
    const order = tried
      .filter(({ report }) => report)
      .sort(
        (a, b) =>
          Number(isTelling(b)) - Number(isTelling(a)) || b.report!.profit_total! - a.report!.profit_total!,
      );
    const firsts = order.filter(
      ({ idea }, place) => order.findIndex((other) => other.idea.signal === idea.signal) === place,
    );
    const listed = parts.flatMap((part) => {
      const own = order.filter(({ idea }) => idea.part === part);
      // What is spelled out is made, whatever came of it.
      const isExact = (one: (typeof tried)[number]) =>
        one.idea.isExact && (tells(part.reading, 'buy') || (part.together && isTelling(one)));
      const exact = own.filter(isExact).slice(0, 1);
      return wishes.each.length ? [...new Set([...exact, ...own])].slice(0, part.count) : exact;
    });
    const count = Math.max(wishes.count ?? strategyCount, listed.length);
    const chosen = [...new Set([...listed, ...firsts, ...order])].slice(0, Math.min(count, 20));
    if (!chosen.length) throw new RunError(`${tried[0].reason} ${keepsDays(session)}`);

    const made: ResearchStrategy[] = [];
    for (const { idea, values: chosenValues } of chosen) {
      const strategy = await this.make({ ...idea, written: writtenFields(idea.part.reading) }, chosenValues);
      made.push(strategy);
      await this.session.changeList((strategies) => [...strategies, strategy]);
      await clock.wait(700);
    }
    return made;
  }

  private async make(
    { name, written }: Pick<ResearchStrategy, 'written'> & { name: string },
    values: StrategyValues,
  ): Promise<ResearchStrategy> {
    const { userId, prompt } = this.session.now;
    const free = this.freeName(name);
    const strategies = this.backend.records('strategies');
    const { _id: strategyId } = await strategies.create({ userId, name: free, ...values, configured: true });
    await this.backend.records('strategies/history').create({
      userId,
      strategyId,
      source: 'generation',
      round: 1,
      context: `Made for the request "${prompt}".`,
      hypothesis: planText(values),
    });
    return { strategyId, name: free, status: 'generated', ...(written?.length && { written }) };
  }

  private freeName(name: string): string {
    const all = [...this.backend.records('strategies').all(this.session.kept.userId)];
    const taken = new Set(all.map((strategy) => strategy.name));
    let free = name;
    for (let number = 2; taken.has(free); number++) free = `${name} ${number}`;
    return free;
  }

  /** A strategy is called by its buy rules, unless its user has given it a name. */
  private renamed(strategy: StoredStrategy, change: Partial<StrategyValues>): { name?: string } {
    const made = this.session.kept.strategies.find(({ strategyId }) => strategyId === strategy._id)?.name;
    const [before, after] = [strategy, { ...strategy, ...change }].map(nameFor);
    const isOurs = strategy.name === made || strategy.name.startsWith(before!);
    return before !== after && isOurs ? { name: this.freeName(after!) } : {};
  }

  /** Tests what has no result yet. */
  async testAll(): Promise<void> {
    const open = this.session.now.strategies.filter(isOpen);
    if (!open.length) return;
    await this.session.tell({
      status: 'backtesting',
      currentStep: 'Testing',
      strategies: this.session.kept.strategies,
    });
    await this.fetchCandles();
    await this.testThese(open);
  }

  /**
   * Figures can only be compared where they are of the same days and pairs, and of the rules as they are now. Says what
   * is new then, since another strategy may be the best.
   */
  async testAnew(): Promise<string> {
    await this.fetchCandles();
    const session = this.session.now;
    const open = session.strategies.filter((one) => {
      const strategy = this.backend.records('strategies').one(one.strategyId);
      return isOpen(one) || (strategy && this.trials.isOutdated(session, strategy, one.backtestId));
    });
    if (!open.length) return '';
    const thinking =
      'The last tests are of other days, pairs or rules than those of today, so I test anew first.';
    await this.session.tell({}, { thinking });
    await this.testThese(open);
    const { strategies, options } = this.session.now;
    await this.session.tell(standingOf({ strategies }));
    const [best] = ranked(strategies);
    const standing = best ? ` The best is now ${lineOn(best)}.` : '';
    return `The earlier figures were out of date, so I have tested ${counted(open.length, 'strategy', 'strategies')} anew over the last ${counted(options.days, 'day')}.${standing}\n\n`;
  }

  /** Those of all strategies, unless others are named. A session may be weeks old by now. */
  async fetchCandles(
    timeframes = this.session.now.strategies.flatMap(({ timeframe }) => timeframe ?? []),
  ): Promise<void> {
    await this.trials.fetchCandles(this.session.now, [...new Set(timeframes)]);
  }

  async testThese(strategies: readonly ResearchStrategy[]): Promise<void> {
    await Promise.all(strategies.map((strategy) => this.test(strategy)));
  }

  /** Also looks after a test that was under way when the server ended. */
  private async test({ strategyId, status, backtestId }: ResearchStrategy): Promise<void> {
    const strategy = this.backend.records('strategies').one(strategyId);
    if (!strategy) return;
    const isUnderWay = status === 'backtesting' && backtestId;
    const runId = isUnderWay ? backtestId : await this.trials.begin(this.session.now, strategy);
    if (!isUnderWay) await this.session.change(strategyId, { status: 'backtesting', backtestId: runId });
    const run = await this.trials.end(runId, () => this.session.tell({ currentStep: 'Testing' }));
    const report = run?.status === 'SUCCEEDED' ? (run.results as BacktestResults) : undefined;
    await this.session.change(
      strategyId,
      report
        ? { status: 'completed', progress: 100, metrics: metricsOf(report) }
        : { status: 'failed', metrics: undefined }, // the last test's figures are not this one's
    );
  }

  /** Improves these side by side, where something helps; gives whether any is better now. */
  async refineAll(promising: readonly ResearchStrategy[], round: number): Promise<boolean> {
    this.planned.clear();
    const better = await Promise.all(promising.map((strategy) => this.refine(strategy, round)));
    return better.some(Boolean);
  }

  /** Tries each change that may help, and makes the best one if it does. */
  private async refine(shown: ResearchStrategy, round: number): Promise<boolean> {
    const strategy = this.backend.records('strategies').one(shown.strategyId);
    if (!strategy) return false;
    const { count, changes } = await this.changesOf(strategy, shown);
    const [best] = changes
      .filter(({ rules }) => !this.isHere(rules)) // another strategy may have become like that meanwhile
      .sort((a, b) => b.report.profit_total! - a.report.profit_total!);
    const { totalReturn = 0, stakeAmount = 0, startingBalance = Infinity } = shown.metrics ?? {};
    const worthwhile = (100 * WORTHWHILE * stakeAmount) / startingBalance;
    if (!best || 100 * best.report.profit_total! <= totalReturn + worthwhile) return false;
    const { tweak, change, rules } = best;
    this.planned.add(rules);
    await this.session.tell(
      {},
      {
        thinking: `Round ${round}: of ${count} changes to ${shown.name}, one helps most. I have ${tweak.done}.`,
      },
    );
    const context = `Best of ${count} changes that were tried.`;
    const { hypothesis } = tweak;
    const { note } = await this.apply(strategy, { hypothesis, change, round, context });
    if (note) await this.session.tell({}, { thinking: note });
    return true;
  }

  /** The change after which a strategy falls least, if any of them makes it safer, and how many were tried. */
  async saferChange(
    strategy: StoredStrategy,
    shown: ResearchStrategy,
  ): Promise<{ count: number; best?: PossibleChange }> {
    const { count, changes } = await this.changesOf(strategy, shown);
    const [best] = changes.sort((a, b) => a.report.max_drawdown! - b.report.max_drawdown!);
    const isSafer = best && 100 * best.report.max_drawdown! < SAFER * (shown.metrics?.maxDrawdown ?? 0);
    return { count, ...(isSafer && { best }) };
  }

  /** How a strategy would have done after each known change; those that leave too few trades to tell are missing. */
  private async changesOf(
    strategy: StoredStrategy,
    { written = [], metrics }: ResearchStrategy,
  ): Promise<{ count: number; changes: PossibleChange[] }> {
    const options = TWEAKS.flatMap((tweak) => {
      const change = tweak.change(strategy);
      if (!change || Object.keys(change).some((field) => written.includes(field))) return [];
      return [{ tweak, change, rules: rulesOf({ ...strategy, ...change }) }];
    })
      .filter(({ rules }) => !this.isHere(rules))
      .slice(0, this.trials.most(this.session.now, strategy.interval));
    const trials = await this.trials.tryOut(
      this.session.now,
      options.map(({ change }) => ({ ...strategy, ...change })),
    );
    const fewest = Math.max(1, Math.min(FEWEST_TRADES, metrics?.tradeCount ?? 0));
    const changes = options.flatMap((option, index) => {
      const { report } = trials[index];
      return report && report.total_trades! >= fewest ? [{ ...option, report }] : [];
    });
    return { count: options.length, changes };
  }

  /** The user wants several strategies, not one of them twice. */
  private isHere(rules: string): boolean {
    return (
      this.planned.has(rules) || this.session.strategies().some((strategy) => rulesOf(strategy) === rules)
    );
  }

  /** The names of the running traders that use a strategy. */
  tradersWith(strategyId: string): string {
    const traders = this.backend.records('traders').where({ strategyId, running: true });
    return traders.map(({ name }) => name).join(' and ');
  }

  /** A strategy like that one, with all that is known of it. */
  private async copy({ _id, name, ...strategy }: StoredStrategy): Promise<StoredStrategy> {
    const original = this.session.now.strategies.find(({ strategyId }) => strategyId === _id);
    const { metrics, written } = original ?? {};
    const { createdAt, updatedAt, last, ...values } = strategy;
    const made = await this.make({ name, written }, values);
    await this.session.changeList((strategies) => [...strategies, { ...made, metrics }]);
    return this.backend.records('strategies').one(made.strategyId)!;
  }

  /**
   * Changes a strategy, notes down why, and tests it. Trades would follow the new rules at once, so that one which
   * a running trader uses stays as it is: the change goes to a copy, and a note says so.
   */
  async apply(
    strategy: StoredStrategy,
    {
      hypothesis,
      change,
      round,
      context,
    }: { hypothesis: string; change: Partial<StrategyValues>; round: number; context: string },
  ): Promise<{ strategyId: string; note: string }> {
    const traders = this.tradersWith(strategy._id);
    const before = traders ? await this.copy(strategy) : strategy;
    const { userId, strategies } = this.session.now;
    const strategyId = before._id;
    const known = strategies.find((one) => one.strategyId === strategyId)?.metrics;
    const all = { ...change, ...this.renamed(before, change) };
    const after = (await this.backend.records('strategies').patch(strategyId, all)) as StoredStrategy;
    await this.backend.records('strategies/history').create({
      userId,
      strategyId,
      source: 'agent',
      round,
      context,
      hypothesis,
      changes: changesBetween(before, after),
      ...(known && {
        metricsBefore: {
          totalReturn: known.totalReturn,
          sharpeRatio: known.sharpeRatio,
          maxDrawdown: known.maxDrawdown,
          winRate: known.winRate,
          tradeCount: known.tradeCount,
        },
      }),
    });
    await this.session.change(strategyId, { status: 'validated' });
    const shown = this.session.now.strategies.find((one) => one.strategyId === strategyId);
    if (shown) await this.test(shown);
    const note = traders
      ? `**${strategy.name}** is used by ${traders}, so I have left it as it is and made **${after.name}**.`
      : '';
    return { strategyId, note };
  }

  /** Of its last test, as far as that has succeeded. */
  reportOf({ metrics, backtestId }: ResearchStrategy): BacktestResults | undefined {
    const run = metrics && this.backend.records('strategies/backtest').one(backtestId);
    return run?.results as BacktestResults | undefined;
  }

  whyFailed({ backtestId }: ResearchStrategy): string {
    const run = this.backend.records('strategies/backtest').one(backtestId);
    return run?.results?.error ?? 'The test could not be carried out';
  }
}

interface PossibleChange {
  tweak: Tweak;
  change: Partial<StrategyValues>;
  rules: string;
  report: BacktestResults;
}

function isOpen({ status }: ResearchStrategy): boolean {
  return status !== 'completed';
}

/** What makes a strategy trade as it does; in which order a group has its rules is no difference. */
function rulesOf({ indicators, ...values }: StrategyValues): string {
  const { interval, buywhen, sellwhen, stoploss, minimal_roi, trailing } = values;
  const sorted = (node: RuleNode): string =>
    isGroup(node) ? `${node.logic}(${node.conditions.map(sorted).sort().join()})` : JSON.stringify(node);
  const rules = [sorted(buywhen), sorted(sellwhen)];
  const inputs = indicators
    .filter(({ _id }) => rules.some((text) => text.includes(_id)))
    .map(({ _id, optInputs = [] }) => [_id, ...optInputs.map(({ defaultValue }) => defaultValue)].join())
    .sort();
  return JSON.stringify([interval, ...rules, inputs, stoploss, minimal_roi, trailing]);
}
