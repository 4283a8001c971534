import type { ResearchStrategy } from '../../src/records/research.ts';
import type { BacktestResults } from '../../src/records/run.ts';
import type { Backend, KeptService } from '../core/backend.ts';
import type { CollectionParams } from '../core/collection.ts';
import { counted, signed } from '../core/words.ts';
import {
  changesBetween,
  valuesOf,
  type StoredStrategy,
  type StrategyValues,
} from '../strategies/strategies.ts';
import { RunError } from '../world/engine/apart.ts';
import { ideasFor, wishesOf, type Idea, type Wishes } from './ideas.ts';
import type { Said, StoredSession } from './research.ts';
import { metricsOf, Trials } from './trials.ts';
import { askedTweak, TWEAKS, type Tweak } from './tweaks.ts';
import { BUSY, conclusionOn, HELP, lineOn, QUESTION, ranked, reasonsFor, standingOf } from './words.ts';

/** Signals need so many candles before they begin; the same for all, so that trials and tests agree. */
const WARM_UP = 200;
/** How many strategies a round tries to improve. */
const PROMISING = 2;
/** In percent: less is no improvement. */
const WORTHWHILE = 0.05;
/** Fewer are luck. */
const FEWEST_TRADES = 5;
const FURTHER =
  /\b(generate|create|build|design|find)\b.*(strateg|variation)|\b(another|further|more|new) (one|strateg)/i;
const ASKS = /^(why|which|what|how|explain|compare|is|are)\b/i;
/** Questions that the figures of the strategies answer. */
const ASKS_OF_THEM =
  /^(why|which|explain|compare)\b|\b(its?|this|these|best|better|strateg|result|profit|return|drawdown|trades)/i;

const LIST = new Intl.ListFormat('en-GB');

/** Was deleted while somebody worked on it. */
class Gone extends Error {}

/**
 * Leads research sessions: from a prompt over rounds of tests to a conclusion, and on with what is said then. All it
 * knows stands in the session, so that it goes on after a restart of the server.
 */
export class Researcher {
  private readonly backend: Backend;
  private readonly sessions: KeptService<StoredSession>;
  private readonly trials: Trials;
  /** The sessions that it is at work on. */
  private readonly busy = new Set<string>();
  private changes: Promise<void> = Promise.resolve();

  constructor(backend: Backend, sessions: KeptService<StoredSession>) {
    this.backend = backend;
    this.sessions = sessions;
    this.trials = new Trials(backend);
  }

  /** Works until the session is completed, or waits for its user. */
  research(id: string): Promise<void> {
    return this.work(id, async () => {
      await this.backend.clock.wait(700); // whoever has asked begins to listen with the answer
      if (!this.session(id).strategies.length && !(await this.begin(id))) return;
      await this.testAll(id);
      await this.improve(id);
      await this.conclude(id);
    });
  }

  /** Takes what the user says in a session. */
  async hear(id: string, text: string): Promise<void> {
    const session = this.sessions.one(id);
    if (!session) return;
    if (this.busy.has(id)) return this.tell(id, {}, { chatResponse: BUSY });
    if (session.status !== 'completed') {
      await this.tell(id, { answers: [...session.answers, text], status: 'analyzing', pendingQuestion: '' });
      return this.research(id);
    }
    await this.sessions.patch(id, { asked: text });
    await this.work(id, async () => {
      const chatResponse = await this.answer(id, text);
      await this.tell(id, { asked: '' }, { chatResponse });
    });
  }

  private async work(id: string, task: () => Promise<void>): Promise<void> {
    if (this.busy.has(id)) return;
    this.busy.add(id);
    try {
      await task();
    } catch (error) {
      if (!(error instanceof Gone)) await this.fail(id, error as Error);
    } finally {
      this.busy.delete(id);
    }
  }

  async fail(id: string, reason: Error): Promise<void> {
    const { settings, clock } = this.backend;
    const readable = reason instanceof RunError;
    if (!readable) settings.log(`research ${id} failed: ${reason.stack ?? String(reason)}`);
    await clock.wait(0); // for ever, once the server has stopped
    const session = this.sessions.one(id);
    if (!session) return;
    const error = readable ? reason.message : 'Something went wrong on the server';
    if (session.status === 'completed')
      return this.tell(
        id,
        { asked: '' },
        { chatResponse: `That did not work. ${error.replace(/\.?$/, '.')}` },
      );
    return this.tell(id, { status: 'failed', error });
  }

  /** From the prompt to strategies; false when the user has to say more first. */
  private async begin(id: string): Promise<boolean> {
    const { clock } = this.backend;
    const { prompt, answers } = this.session(id);
    await this.tell(id, { status: 'analyzing', currentStep: 'Reading the request' });
    await clock.wait(1500);
    const wishes = wishesOf([prompt, ...answers].join('. '));
    if (wishes.vague && !answers.length) {
      await this.tell(id, { status: 'waiting', ...QUESTION });
      return false;
    }
    const { options } = this.session(id);
    await this.tell(id, {
      status: 'generating',
      currentStep: 'Trying rules',
      options: { ...options, days: wishes.days ?? options.days },
    });
    await this.design(id, wishes);
    return true;
  }

  /** Tries all that comes to mind and makes strategies of the best, each of another thought as far as there are some. */
  private async design(id: string, wishes: Wishes): Promise<ResearchStrategy[]> {
    const { clock } = this.backend;
    const session = this.session(id);
    const { days, strategyCount } = session.options;
    const asked = session.options.timeframe?.split(',') ?? ['5m'];
    const timeframes = wishes.timeframes.length ? wishes.timeframes : [...new Set(asked)];
    const ideas = ideasFor(wishes, timeframes, this.trials.most(session, timeframes[0]));
    const signals = [...new Set(ideas.map(({ signal }) => `"${signal}"`))].slice(0, 3).join(', ');
    await this.tell(
      id,
      {},
      {
        thinking: `${counted(ideas.length, 'set')} of rules fit, such as ${signals}. I try them on ${LIST.format(timeframes)} candles of the last ${counted(days, 'day')}.`,
      },
    );
    await this.trials.fetchCandles(session, timeframes);
    const values = ideas.map(({ plan }) => ({ ...valuesOf(plan), startup_candle_count: WARM_UP }));
    const reports = await this.trials.tryOut(session, values);
    const tried = ideas.map((idea, index) => ({ idea, values: values[index], report: reports[index] }));
    const isTelling = ({ report }: (typeof tried)[number]) =>
      Number((report?.total_trades ?? 0) >= FEWEST_TRADES);
    const order = tried
      .filter(({ report }) => report)
      .sort((a, b) => isTelling(b) - isTelling(a) || b.report!.profit_total! - a.report!.profit_total!);
    const firsts = order.filter(
      ({ idea }, place) => order.findIndex((other) => other.idea.signal === idea.signal) === place,
    );
    const chosen = [...firsts, ...order.filter((one) => !firsts.includes(one))].slice(
      0,
      Math.min(wishes.count ?? strategyCount, 20),
    );
    if (!chosen.length) throw new RunError('None of the rules could be tested on these days');

    const made: ResearchStrategy[] = [];
    for (const { idea, values: chosenValues } of chosen) {
      const strategy = await this.make(id, idea, chosenValues);
      made.push(strategy);
      await this.tell(id, { strategies: [...this.session(id).strategies, strategy] });
      await clock.wait(700);
    }
    return made;
  }

  private async make(
    id: string,
    { name, description }: Pick<Idea, 'name' | 'description'>,
    values: StrategyValues,
  ): Promise<ResearchStrategy> {
    const { userId, prompt } = this.session(id);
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
    return {
      strategyId,
      name: free,
      description,
      timeframe: values.interval,
      indicators: values.indicators.map((indicator) => indicator.name),
      status: 'generated',
    };
  }

  private async testAll(id: string): Promise<void> {
    const open = this.session(id).strategies.filter(({ status }) => status !== 'completed');
    if (!open.length) return;
    await this.tell(id, {
      status: 'backtesting',
      currentStep: 'Testing',
      strategies: this.session(id).strategies,
    });
    const timeframes = new Set(open.flatMap(({ timeframe }) => timeframe ?? []));
    await this.trials.fetchCandles(this.session(id), [...timeframes]);
    await Promise.all(open.map((strategy) => this.test(id, strategy)));
  }

  /** Also looks after a test that was under way when the server ended. */
  private async test(id: string, { strategyId, status, backtestId }: ResearchStrategy): Promise<void> {
    const strategy = this.backend.records('strategies').one(strategyId);
    if (!strategy) return this.change(id, strategyId, { status: 'failed' });
    const isUnderWay = status === 'backtesting' && backtestId;
    const runId = isUnderWay ? backtestId : await this.trials.begin(this.session(id), strategy);
    if (!isUnderWay) await this.change(id, strategyId, { status: 'backtesting', backtestId: runId });
    const run = await this.trials.end(runId, () => this.tell(id, { currentStep: 'Testing' }));
    const report = run?.status === 'SUCCEEDED' ? (run.results as BacktestResults) : undefined;
    await this.change(
      id,
      strategyId,
      report
        ? { status: 'completed', progress: 100, metrics: metricsOf(report) }
        : { status: 'failed', metrics: undefined }, // the last test's figures are not this one's
    );
  }

  private change(id: string, strategyId: string, change: Partial<ResearchStrategy>): Promise<void> {
    return this.changeList(id, (strategies) =>
      strategies.map((one) => (one.strategyId === strategyId ? { ...one, ...change } : one)),
    );
  }

  /** Tests end side by side; their changes follow each other, so that none takes another one back. */
  private changeList(
    id: string,
    changed: (strategies: ResearchStrategy[]) => ResearchStrategy[],
  ): Promise<void> {
    const done = this.changes.then(() => this.tell(id, { strategies: changed(this.session(id).strategies) }));
    this.changes = done.catch(() => undefined);
    return done;
  }

  private async improve(id: string): Promise<void> {
    const copied = new Set<string>();
    for (let { round } = this.session(id); round < this.session(id).options.maxRounds; round++) {
      const promising = ranked(this.session(id).strategies)
        .filter(({ strategyId }) => !copied.has(strategyId))
        .slice(0, PROMISING);
      const better = await Promise.all(promising.map((strategy) => this.refine(id, strategy, round + 1)));
      // What stays as it is would only be copied in the same way again.
      for (const { strategyId } of promising) if (this.tradersWith(strategyId)) copied.add(strategyId);
      await this.tell(id, { round: round + 1 });
      if (!better.some(Boolean)) {
        const thinking = `Round ${round + 1}: no change that I tried did better, so the strategies stay as they are.`;
        return this.tell(id, {}, { thinking });
      }
    }
  }

  /** Tries each change that may help, and makes the best one if it does. */
  private async refine(id: string, shown: ResearchStrategy, round: number): Promise<boolean> {
    const strategy = this.backend.records('strategies').one(shown.strategyId);
    if (!strategy) return false;
    const options = TWEAKS.flatMap((tweak) => {
      const change = tweak.change(strategy);
      return change ? [{ tweak, change }] : [];
    }).slice(0, this.trials.most(this.session(id), strategy.interval));
    const reports = await this.trials.tryOut(
      this.session(id),
      options.map(({ change }) => ({ ...strategy, ...change })),
    );
    const gains = reports.map((report) => (report?.total_trades ? 100 * report.profit_total! : -Infinity));
    const most = Math.max(...gains);
    if (!(most > (shown.metrics?.totalReturn ?? 0) + WORTHWHILE)) return false;
    const { tweak, change } = options[gains.indexOf(most)];
    await this.tell(
      id,
      {},
      {
        thinking: `Round ${round}: of ${options.length} changes to ${shown.name}, one helps most. I have ${tweak.done}.`,
      },
    );
    const { note } = await this.apply(id, strategy, {
      tweak,
      change,
      round,
      context: `Best of ${options.length} changes that were tried.`,
    });
    if (note) await this.tell(id, {}, { thinking: note });
    return true;
  }

  /** The names of the running traders that use a strategy. */
  private tradersWith(strategyId: string): string {
    const traders = this.backend.records('traders').where({ strategyId, running: true });
    return traders.map(({ name }) => name).join(' and ');
  }

  /** A strategy like that one, with all that is known of it. */
  private async copy(id: string, { _id, name, ...strategy }: StoredStrategy): Promise<StoredStrategy> {
    const original = this.session(id).strategies.find(({ strategyId }) => strategyId === _id);
    const { description = '', metrics } = original ?? {};
    const { createdAt, updatedAt, last, ...values } = strategy;
    const made = await this.make(id, { name, description }, values);
    await this.changeList(id, (strategies) => [...strategies, { ...made, metrics }]);
    return this.backend.records('strategies').one(made.strategyId)!;
  }

  /**
   * Changes a strategy, notes down why, and tests it. Trades would follow the new rules at once, so that one which
   * a running trader uses stays as it is: the change goes to a copy, and a note says so.
   */
  private async apply(
    id: string,
    strategy: StoredStrategy,
    {
      tweak,
      change,
      round,
      context,
    }: { tweak: Tweak; change: Partial<StrategyValues>; round: number; context: string },
  ): Promise<{ strategyId: string; note: string }> {
    const traders = this.tradersWith(strategy._id);
    const before = traders ? await this.copy(id, strategy) : strategy;
    const { userId, strategies } = this.session(id);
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
    await this.change(id, strategyId, {
      timeframe: after.interval,
      indicators: after.indicators.map(({ name }) => name),
      status: 'validated',
    });
    const shown = this.session(id).strategies.find((one) => one.strategyId === strategyId);
    if (shown) await this.test(id, shown);
    const note = traders
      ? `**${strategy.name}** is used by ${traders}, so I have left it as it is and made **${before.name}**.`
      : '';
    return { strategyId, note };
  }

  private async conclude(id: string): Promise<void> {
    const { strategies } = this.session(id);
    if (strategies.length && !strategies.some(({ metrics }) => metrics))
      throw new RunError(await this.whyFailed(id));
    await this.tell(id, { status: 'comparing', currentStep: 'Comparing' });
    await this.backend.clock.wait(1200);
    const session = this.session(id);
    const conclusion = session.strategies.length
      ? conclusionOn(session)
      : 'All strategies of this session were archived.';
    await this.tell(id, { status: 'completed', currentStep: '', ...standingOf(session) }, { conclusion });
  }

  private async whyFailed(id: string): Promise<string> {
    const [run] = this.session(id).strategies.map(({ backtestId }) =>
      this.backend.records('strategies/backtest').one(backtestId),
    );
    return run?.results?.error ?? 'None of the strategies could be tested';
  }

  private async answer(id: string, text: string): Promise<string> {
    const { clock } = this.backend;
    await clock.wait(1000);
    if (ASKS.test(text)) return ASKS_OF_THEM.test(text) ? reasonsFor(this.session(id)) : HELP;
    if (FURTHER.test(text)) {
      const made = await this.design(id, wishesOf(text));
      await this.testAllOf(id, made);
      return this.compared(
        id,
        made.map(({ strategyId }) => strategyId),
      );
    }
    const tweak = askedTweak(text);
    if (!tweak) return HELP;
    const session = this.session(id);
    const [named] = session.strategies
      .filter(({ name }) => text.toLowerCase().includes(name.toLowerCase()))
      .sort((a, b) => b.name.length - a.name.length); // copies are called like the first one, and a number
    const target = named ?? ranked(session.strategies)[0];
    const strategy = this.backend.records('strategies').one(target?.strategyId);
    if (!target || !strategy) return 'There is no strategy left in this session that I could change.';
    const change = tweak.change(strategy);
    if (!change) return `**${target.name}** ${tweak.obstacle ?? 'is like that already'}.`;
    // A session may be weeks old by now.
    await this.trials.fetchCandles(session, [change.interval ?? strategy.interval]);
    const before = target.metrics?.totalReturn;
    const { strategyId: changed, note } = await this.apply(id, strategy, {
      tweak,
      change,
      round: session.round,
      context: `Asked for in the talk: "${text}"`,
    });
    const after = this.session(id).strategies.find(({ strategyId }) => strategyId === changed);
    const done = note ? `${note} There I have ${tweak.done}` : `I have ${tweak.done}`;
    if (!after?.metrics) return `${done}, but the test of **${after?.name ?? target.name}** did not succeed.`;
    await this.tell(id, standingOf(this.session(id)));
    return `${done}. Before it stood at ${signed(before)}, now: ${lineOn(after)}. The change is in its history, where you see what it was before.`;
  }

  private async testAllOf(id: string, made: readonly ResearchStrategy[]): Promise<void> {
    await Promise.all(made.map((strategy) => this.test(id, strategy)));
  }

  private async compared(id: string, made: readonly string[]): Promise<string> {
    const session = this.session(id);
    await this.tell(id, standingOf(session));
    const lines = session.strategies
      .filter(({ strategyId }) => made.includes(strategyId))
      .map((one) => `- ${lineOn(one)}`);
    const [best] = ranked(session.strategies);
    return `${lines.join('\n')}\n\nOf all in this session, **${best?.name ?? 'none'}** is the best so far.`;
  }

  private session(id: string): StoredSession {
    const session = this.sessions.one(id);
    if (!session) throw new Gone();
    return session;
  }

  /** Changes the session, and says something in its talk. */
  private async tell(id: string, change: Partial<StoredSession>, said: Said = {}): Promise<void> {
    this.session(id);
    const params: CollectionParams & { said: Said } = { said };
    await this.sessions.patch(id, change, params);
  }
}
