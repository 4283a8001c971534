import type { ResearchStrategy } from '../../src/records/research.ts';
import type { BacktestResults } from '../../src/records/run.ts';
import type { RuleNode, StrategyValues } from '../../src/records/strategy.ts';
import type { Backend, KeptService } from '../core/backend.ts';
import type { CollectionParams } from '../core/collection.ts';
import { counted, signed } from '../core/words.ts';
import { changesBetween, valuesOf, type StoredStrategy } from '../strategies/strategies.ts';
import { RunError } from '../world/engine/apart.ts';
import { isGroup } from '../world/engine/rules.ts';
import { daysIn, ideasFor, wishesOf, type Idea, type Wish, type Wishes } from './ideas.ts';
import type { Said } from './research.ts';
import { asOfNow, type StoredSession } from './session.ts';
import { metricsOf, Trials } from './trials.ts';
import { askedTweak, TWEAKS, type Tweak } from './tweaks.ts';
import {
  BUSY,
  conclusionOn,
  HELP,
  keepsDays,
  LIST,
  lineOn,
  nameIn,
  notHere,
  QUESTION,
  ranked,
  reasonsFor,
  resultsOfNamed,
  standingOf,
} from './words.ts';

/** Signals need so many candles before they begin; the same for all, so that trials and tests agree. */
const WARM_UP = 200;
/** How many strategies a round tries to improve. */
const PROMISING = 2;
/** In percent: less is no improvement. */
const WORTHWHILE = 0.05;
/** Fewer are luck. */
const FEWEST_TRADES = 5;
const FURTHER =
  /\b(generate|create|build|design|find)\b.*(strateg|variation)|\b(another|further|more|new) (one|strateg)|\b(generate|create|build|design) (me )?(one|two|three|four|five|\d|another|some|more)\b/i;
const ASKS = /^(why|which|what|how|explain|compare|is|are)\b/i;
/** Questions that the figures of the strategies answer. */
const ASKS_OF_THEM =
  /^(why|which|explain|compare)\b|\b(its?|this|these|best|better|strateg|result|profit|return|drawdown|trades)/i;

/** Was deleted while somebody worked on it. */
class Gone extends Error {}

/**
 * Leads a research session: from a prompt over rounds of tests to a conclusion, and on with what is said then. All it
 * knows stands in the session, so that it goes on after a restart of the server.
 */
export class Researcher {
  private readonly backend: Backend;
  private readonly sessions: KeptService<StoredSession>;
  private readonly id: string;
  private readonly trials: Trials;
  /** What strategies are about to become, side by side. */
  private readonly planned = new Set<string>();
  private isBusy = false;
  private changes: Promise<void> = Promise.resolve();

  constructor(backend: Backend, id: string) {
    this.backend = backend;
    this.sessions = backend.records('strategies/research');
    this.id = id;
    this.trials = new Trials(backend);
  }

  /** Works until the session is completed, or waits for its user. */
  research(): Promise<void> {
    return this.work(async () => {
      await this.backend.clock.wait(700); // whoever has asked begins to listen with the answer
      if (!this.session.strategies.length && !(await this.begin())) return;
      await this.testAll();
      await this.improve();
      await this.conclude();
    });
  }

  /** Takes what the user says. */
  async hear(text: string): Promise<void> {
    const session = this.sessions.one(this.id);
    if (!session) return;
    if (this.isBusy) return this.tell({}, { chatResponse: BUSY });
    if (session.status !== 'completed') {
      await this.tell({ answers: [...session.answers, text], status: 'analyzing', pendingQuestion: '' });
      return this.research();
    }
    await this.tell({ asked: text });
    await this.work(async () => {
      const reply = await this.answer(text);
      const wantsOtherDays = ![undefined, session.options.days].includes(daysIn(text));
      const replies = wantsOtherDays ? [reply, keepsDays(session)].filter((one) => one !== HELP) : [reply];
      await this.tell({ asked: '' }, { chatResponse: replies.join('\n\n') });
    });
  }

  private async work(task: () => Promise<void>): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    try {
      await task();
    } catch (error) {
      if (!(error instanceof Gone)) await this.fail(error as Error);
    } finally {
      this.isBusy = false;
    }
  }

  async fail(reason: Error): Promise<void> {
    const { settings, clock } = this.backend;
    const readable = reason instanceof RunError;
    if (!readable) settings.log(`research ${this.id} failed: ${reason.stack ?? String(reason)}`);
    await clock.wait(0); // for ever, once the server has stopped
    const session = this.sessions.one(this.id);
    if (!session) return;
    const error = readable ? reason.message : 'Something went wrong on the server';
    if (session.status === 'completed')
      return this.tell({ asked: '' }, { chatResponse: `That did not work. ${error.replace(/\.?$/, '.')}` });
    return this.tell({ status: 'failed', error });
  }

  /** From the prompt to strategies; false when the user has to say more first. */
  private async begin(): Promise<boolean> {
    const { clock } = this.backend;
    const { prompt, answers } = this.session;
    await this.tell({ status: 'analyzing', currentStep: 'Reading the request' });
    await clock.wait(1500);
    const wishes = wishesOf([prompt, ...answers].join('. '));
    if (wishes.vague && !answers.length) {
      await this.tell({ status: 'waiting', ...QUESTION });
      return false;
    }
    const { options } = this.session;
    await this.tell({
      status: 'generating',
      currentStep: 'Trying rules',
      options: { ...options, days: wishes.days ?? options.days },
    });
    await this.design(wishes);
    return true;
  }

  /** Tries all that comes to mind and makes strategies of the best, each of another thought as far as there are some. */
  private async design(wishes: Wishes): Promise<ResearchStrategy[]> {
    const { clock } = this.backend;
    const session = this.session;
    const { days, strategyCount } = session.options;
    const asked = session.options.timeframe?.split(',') ?? ['5m'];
    const parts = wishes.each.length ? wishes.each : [wishes];
    const framesOf = (part: Wish) => (part.timeframes.length ? part.timeframes : [...new Set(asked)]);
    const timeframes = [...new Set(parts.flatMap(framesOf))];
    const most = Math.ceil(this.trials.most(session, timeframes[0]) / parts.length);
    const known = new Set(this.strategiesHere().map(rulesOf));
    const ideas = parts.flatMap((part) =>
      ideasFor(part, framesOf(part), wishes)
        .map((idea) => ({ ...idea, part, values: valuesOf(idea.plan) }))
        .filter(({ values }) => !known.has(rulesOf(values)) && known.add(rulesOf(values)))
        .slice(0, most),
    );
    if (!ideas.length) throw new RunError('All rules that fit are in this session already. Ask for others.');
    const signals = [...new Set(ideas.map(({ signal }) => `"${signal}"`))].slice(0, 3).join(', ');
    await this.tell(
      {},
      {
        thinking: `${counted(ideas.length, 'set')} of rules fit, such as ${signals}. I try them on ${LIST.format(timeframes)} candles of the last ${counted(days, 'day')}.`,
      },
    );
    await this.trials.fetchCandles(session, timeframes);
    const values = ideas.map((idea) => ({ ...idea.values, startup_candle_count: WARM_UP }));
    const trials = await this.trials.tryOut(session, values);
    const tried = ideas.map((idea, index) => ({ idea, values: values[index], ...trials[index] }));
    const isTelling = ({ report }: (typeof tried)[number]) =>
      Number((report?.total_trades ?? 0) >= FEWEST_TRADES);
    const order = tried
      .filter(({ report }) => report)
      .sort((a, b) => isTelling(b) - isTelling(a) || b.report!.profit_total! - a.report!.profit_total!);
    const firsts = order.filter(
      ({ idea }, place) => order.findIndex((other) => other.idea.signal === idea.signal) === place,
    );
    const listed = wishes.each.flatMap((part) =>
      order.filter(({ idea }) => idea.part === part).slice(0, part.count),
    );
    const count = Math.max(wishes.count ?? strategyCount, listed.length);
    const chosen = [...new Set([...listed, ...firsts, ...order])].slice(0, Math.min(count, 20));
    if (!chosen.length) throw new RunError(`${tried[0].reason} ${keepsDays(session)}`);

    const made: ResearchStrategy[] = [];
    for (const { idea, values: chosenValues } of chosen) {
      const strategy = await this.make(idea, chosenValues);
      made.push(strategy);
      await this.changeList((strategies) => [...strategies, strategy]);
      await clock.wait(700);
    }
    return made;
  }

  private async make(
    { name, description }: Pick<Idea, 'name' | 'description'>,
    values: StrategyValues,
  ): Promise<ResearchStrategy> {
    const { userId, prompt } = this.session;
    const strategies = this.backend.records('strategies');
    const taken = new Set([...strategies.all(userId)].map((strategy) => strategy.name));
    let free = name;
    for (let number = 2; taken.has(free); number++) free = `${name} ${number}`;
    const { _id: strategyId } = await strategies.create({ userId, name: free, ...values, configured: true });
    await this.backend.records('strategies/history').create({
      userId,
      strategyId,
      source: 'generation',
      round: 1,
      context: `Made for the request "${prompt}".`,
      hypothesis: description,
    });
    return { strategyId, name: free, description, status: 'generated' };
  }

  private async testAll(): Promise<void> {
    const open = this.session.strategies.filter(isOpen);
    if (!open.length) return;
    await this.tell({
      status: 'backtesting',
      currentStep: 'Testing',
      strategies: this.kept.strategies,
    });
    await this.fetchCandles();
    await this.testThese(open);
  }

  /** Figures can only be compared where they are of the same days and pairs, and of the rules as they are now. */
  private async testAnew(): Promise<void> {
    await this.fetchCandles();
    const { session } = this;
    const open = session.strategies.filter((one) => {
      const strategy = this.backend.records('strategies').one(one.strategyId);
      return isOpen(one) || (strategy && this.trials.isOutdated(session, strategy, one.backtestId));
    });
    if (!open.length) return;
    const thinking =
      'The last tests are of other days, pairs or rules than those of today, so I test anew first.';
    await this.tell({}, { thinking });
    await this.testThese(open);
  }

  private async fetchCandles(): Promise<void> {
    const timeframes = new Set(this.session.strategies.flatMap(({ timeframe }) => timeframe ?? []));
    await this.trials.fetchCandles(this.session, [...timeframes]);
  }

  private async testThese(strategies: readonly ResearchStrategy[]): Promise<void> {
    await Promise.all(strategies.map((strategy) => this.test(strategy)));
  }

  /** Also looks after a test that was under way when the server ended. */
  private async test({ strategyId, status, backtestId }: ResearchStrategy): Promise<void> {
    const strategy = this.backend.records('strategies').one(strategyId);
    if (!strategy) return;
    const isUnderWay = status === 'backtesting' && backtestId;
    const runId = isUnderWay ? backtestId : await this.trials.begin(this.session, strategy);
    if (!isUnderWay) await this.change(strategyId, { status: 'backtesting', backtestId: runId });
    const run = await this.trials.end(runId, () => this.tell({ currentStep: 'Testing' }));
    const report = run?.status === 'SUCCEEDED' ? (run.results as BacktestResults) : undefined;
    await this.change(
      strategyId,
      report
        ? { status: 'completed', progress: 100, metrics: metricsOf(report) }
        : { status: 'failed', metrics: undefined }, // the last test's figures are not this one's
    );
  }

  private change(strategyId: string, change: Partial<ResearchStrategy>): Promise<void> {
    return this.changeList((strategies) =>
      strategies.map((one) => (one.strategyId === strategyId ? { ...one, ...change } : one)),
    );
  }

  /** Tests end side by side; their changes follow each other, so that none takes another one back. */
  private changeList(changed: (strategies: ResearchStrategy[]) => ResearchStrategy[]): Promise<void> {
    const done = this.changes.then(() => this.tell({ strategies: changed(this.kept.strategies) }));
    this.changes = done.catch(() => undefined);
    return done;
  }

  private async improve(): Promise<void> {
    const copied = new Set<string>();
    for (let { round } = this.session; round < this.session.options.maxRounds; round++) {
      this.planned.clear();
      const promising = ranked(this.session.strategies)
        .filter(({ strategyId }) => !copied.has(strategyId))
        .slice(0, PROMISING);
      const better = await Promise.all(promising.map((strategy) => this.refine(strategy, round + 1)));
      // What stays as it is would only be copied in the same way again.
      for (const { strategyId } of promising) if (this.tradersWith(strategyId)) copied.add(strategyId);
      await this.tell({ round: round + 1 });
      if (!better.some(Boolean)) {
        const thinking = `Round ${round + 1}: no change that I tried did better, so the strategies stay as they are.`;
        return this.tell({}, { thinking });
      }
    }
  }

  /** Tries each change that may help, and makes the best one if it does. */
  private async refine(shown: ResearchStrategy, round: number): Promise<boolean> {
    const strategy = this.backend.records('strategies').one(shown.strategyId);
    if (!strategy) return false;
    const options = TWEAKS.flatMap((tweak) => {
      const change = tweak.change(strategy);
      return change ? [{ tweak, change, rules: rulesOf({ ...strategy, ...change }) }] : [];
    })
      .filter(({ rules }) => !this.isHere(rules))
      .slice(0, this.trials.most(this.session, strategy.interval));
    const trials = await this.trials.tryOut(
      this.session,
      options.map(({ change }) => ({ ...strategy, ...change })),
    );
    const [best] = options
      .map((option, index) => ({ ...option, report: trials[index].report }))
      // Another strategy may have become like that meanwhile.
      .filter(({ report, rules }) => report?.total_trades && !this.isHere(rules))
      .sort((a, b) => b.report!.profit_total! - a.report!.profit_total!);
    if (!best || 100 * best.report!.profit_total! <= (shown.metrics?.totalReturn ?? 0) + WORTHWHILE)
      return false;
    const { tweak, change, rules } = best;
    this.planned.add(rules);
    await this.tell(
      {},
      {
        thinking: `Round ${round}: of ${options.length} changes to ${shown.name}, one helps most. I have ${tweak.done}.`,
      },
    );
    const { note } = await this.apply(strategy, {
      tweak,
      change,
      round,
      context: `Best of ${options.length} changes that were tried.`,
    });
    if (note) await this.tell({}, { thinking: note });
    return true;
  }

  /** The user wants several strategies, not one of them twice. */
  private isHere(rules: string): boolean {
    return this.planned.has(rules) || this.strategiesHere().some((strategy) => rulesOf(strategy) === rules);
  }

  private strategiesHere(): StoredStrategy[] {
    return this.session.strategies.flatMap(
      ({ strategyId }) => this.backend.records('strategies').one(strategyId) ?? [],
    );
  }

  /** The names of the running traders that use a strategy. */
  private tradersWith(strategyId: string): string {
    const traders = this.backend.records('traders').where({ strategyId, running: true });
    return traders.map(({ name }) => name).join(' and ');
  }

  /** A strategy like that one, with all that is known of it. */
  private async copy({ _id, name, ...strategy }: StoredStrategy): Promise<StoredStrategy> {
    const original = this.session.strategies.find(({ strategyId }) => strategyId === _id);
    const { description = '', metrics } = original ?? {};
    const { createdAt, updatedAt, last, ...values } = strategy;
    const made = await this.make({ name, description }, values);
    await this.changeList((strategies) => [...strategies, { ...made, metrics }]);
    return this.backend.records('strategies').one(made.strategyId)!;
  }

  /**
   * Changes a strategy, notes down why, and tests it. Trades would follow the new rules at once, so that one which
   * a running trader uses stays as it is: the change goes to a copy, and a note says so.
   */
  private async apply(
    strategy: StoredStrategy,
    {
      tweak,
      change,
      round,
      context,
    }: { tweak: Tweak; change: Partial<StrategyValues>; round: number; context: string },
  ): Promise<{ strategyId: string; note: string }> {
    const traders = this.tradersWith(strategy._id);
    const before = traders ? await this.copy(strategy) : strategy;
    const { userId, strategies } = this.session;
    const strategyId = before._id;
    const known = strategies.find((one) => one.strategyId === strategyId)?.metrics;
    const after = (await this.backend.records('strategies').patch(strategyId, change)) as StoredStrategy;
    await this.backend.records('strategies/history').create({
      userId,
      strategyId,
      source: 'agent',
      round,
      context,
      hypothesis: tweak.hypothesis,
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
    await this.change(strategyId, { status: 'validated' });
    const shown = this.session.strategies.find((one) => one.strategyId === strategyId);
    if (shown) await this.test(shown);
    const note = traders
      ? `**${strategy.name}** is used by ${traders}, so I have left it as it is and made **${before.name}**.`
      : '';
    return { strategyId, note };
  }

  private async conclude(): Promise<void> {
    const { strategies } = this.session;
    if (strategies.length && !strategies.some(({ metrics }) => metrics))
      throw new RunError(this.whyFailed(strategies[0]));
    await this.tell({ status: 'comparing', currentStep: 'Comparing' });
    await this.backend.clock.wait(1200);
    const session = this.session;
    const conclusion = ranked(session.strategies).length
      ? conclusionOn(session)
      : 'All strategies of this session were archived.';
    await this.tell({ status: 'completed', currentStep: '', ...standingOf(session) }, { conclusion });
  }

  private whyFailed({ backtestId }: ResearchStrategy): string {
    const run = this.backend.records('strategies/backtest').one(backtestId);
    return run?.results?.error ?? 'The test could not be carried out';
  }

  private async answer(text: string): Promise<string> {
    const { clock } = this.backend;
    await clock.wait(1000);
    if (ASKS.test(text)) {
      const ofNamed = resultsOfNamed(text, this.session);
      return ofNamed ?? (ASKS_OF_THEM.test(text) ? reasonsFor(this.session) : HELP);
    }
    if (FURTHER.test(text)) {
      await this.testAnew();
      const made = await this.design(wishesOf(text));
      await this.testThese(made);
      return this.compared(made.map(({ strategyId }) => strategyId));
    }
    const tweak = askedTweak(text);
    if (!tweak) return HELP;
    const session = this.session;
    if (!session.strategies.length) return 'There is no strategy left in this session that I could change.';
    const named = this.namedIn(text);
    const target = named
      ? session.strategies.find(({ strategyId }) => strategyId === named.strategyId)
      : (ranked(session.strategies)[0] ?? session.strategies[0]);
    const strategy = this.backend.records('strategies').one(target?.strategyId);
    if (!target || !strategy) return notHere(named!.name, session);
    const change = tweak.change(strategy);
    if (!change) return `**${target.name}** ${tweak.obstacle ?? 'is like that already'}.`;
    // A session may be weeks old by now.
    await this.testAnew();
    if (change.interval) await this.trials.fetchCandles(session, [change.interval]);
    const { metrics } =
      this.session.strategies.find(({ strategyId }) => strategyId === strategy._id) ?? target;
    const before = metrics ? `Before it stood at ${signed(metrics.totalReturn)}, now` : 'Now';
    const { strategyId: changed, note } = await this.apply(strategy, {
      tweak,
      change,
      round: session.round,
      context: `Asked for in the talk: "${text}"`,
    });
    const after = this.session.strategies.find(({ strategyId }) => strategyId === changed);
    const done = note ? `${note} There I have ${tweak.done}` : `I have ${tweak.done}`;
    if (!after) return `${done}, but **${target.name}** was deleted before it was tested.`;
    if (!after.metrics)
      return `${done}, but the test of **${after.name}** did not succeed. ${this.whyFailed(after)}`;
    await this.tell(standingOf(this.session));
    return `${done}. ${before}: ${lineOn(after)}. The change is in its history, where you see what it was before.`;
  }

  /** The strategy that a message names, also by its former name; one without an id if none is known to be called so. */
  private namedIn(text: string): { strategyId?: string; name: string } | undefined {
    const { userId, strategies } = this.session;
    const others = [...this.backend.records('strategies').all(userId)]
      .filter(({ name }) => name.includes(' ')) // single words may just be words
      .map(({ _id: strategyId, name }) => ({ strategyId, name }));
    const [named] = [...strategies, ...this.kept.strategies, ...others]
      .filter(({ name }) => text.toLowerCase().includes(name.toLowerCase()))
      .sort((a, b) => b.name.length - a.name.length); // copies are called like the first one, and a number
    return named ?? nameIn(text);
  }

  private async compared(made: readonly string[]): Promise<string> {
    const session = this.session;
    await this.tell(standingOf(session));
    const lines = session.strategies
      .filter(({ strategyId }) => made.includes(strategyId))
      .map((one) => `- ${lineOn(one)}`);
    const [best] = ranked(session.strategies);
    return `${lines.join('\n')}\n\nOf all in this session, **${best?.name ?? 'none'}** is the best so far.`;
  }

  private get kept(): StoredSession {
    const session = this.sessions.one(this.id);
    if (!session) throw new Gone();
    return session;
  }

  private get session(): StoredSession {
    return { ...this.kept, ...asOfNow(this.backend, this.kept) };
  }

  /** Changes the session, and says something in its talk. */
  private async tell(change: Partial<StoredSession>, said: Said = {}): Promise<void> {
    const params: CollectionParams & { said: Said } = { said };
    await this.sessions.patch(this.kept._id, change, params);
  }
}

function isOpen({ status }: ResearchStrategy): boolean {
  return status !== 'completed';
}

/** What makes a strategy trade as it does; in which order a group has its rules is no difference. */
function rulesOf({ interval, buywhen, sellwhen, stoploss, minimal_roi, trailing }: StrategyValues): string {
  const sorted = (node: RuleNode): string =>
    isGroup(node) ? `${node.logic}(${node.conditions.map(sorted).sort().join()})` : JSON.stringify(node);
  return JSON.stringify([interval, sorted(buywhen), sorted(sellwhen), stoploss, minimal_roi, trailing]);
}
