import type { ResearchStrategy } from '../../src/records/research.ts';
import type { StrategyValues } from '../../src/records/strategy.ts';
import type { Backend } from '../core/backend.ts';
import { counted, LIST } from '../core/words.ts';
import { planText, type StoredStrategy } from '../strategies/strategies.ts';
import { RunError } from '../world/engine/apart.ts';
import { takeNames } from '../language/names.ts';
import { besides, hear, isAbout, unansweredOf, type Matter } from '../language/questions.ts';
import { Gone, OpenSession } from './open-session.ts';
import { coinsAlone, remarksOn, type Tested } from './remarks.ts';
import { askedTweaks, SAFER, type Tweak } from './tweaks.ts';
import { Reading } from '../language/rules.ts';
import { wishesOf, type Wishes } from './wishes.ts';
import {
  ANSWERED,
  BUSY,
  conclusionOn,
  fall,
  figuresOn,
  HELP,
  keepsDays,
  lineOn,
  nameIn,
  notHere,
  ONLY_ASKED,
  OTHER_DAYS,
  ONE_AT_A_TIME,
  percent,
  questionOn,
  ranked,
  reasonsFor,
  standingOf,
} from './words.ts';
import type { StoredSession } from './session.ts';
import { Workshop } from './workshop.ts';
import { levelOf, tells } from './written.ts';

interface Named {
  strategyId: string;
  name: string;
}

/** How many strategies a round tries to improve. */
const PROMISING = 2;
const FURTHER =
  /\b(generate|create|build|design|find)\b.*(strateg|variation)|\b(another|further|more|new) (one|strateg)|\b(generate|create|build|design) (me )?(one|two|three|four|five|\d|another|some|more)\b/i;
const MAKES =
  /^(?:please |(?:can|could|will|would) (?:you|u) )?(?:generate|create|build|design|make (?:me )?an?)\b/i;
/** How people propose something without asking for it. */
const PROPOSES = /^(?:and |so |ok )?(?:what|how) about\b/i;
/** "And the squeeze" */
const NAMES_ANOTHER = /^and(?: [\w-]{1,30}){1,3}$/i;
const REFUSES =
  /^(?:please )?(?:i )?(?:do not|don['’]?t|never|no|stop)\b[^.,;]{0,30}\b(?:generat|creat|build|design|find|another|more|new|further)/i;
const ASKS =
  /^(?:(?:and|but|so|ok|okay|hey|hi|please)\b[, ]{0,2})?(?:why|which|what['’]?s|what(?! about)|how(?! about)|who|when|where|explain|compare|tell me|list|show me (?:the|all|its|their)|is|are|was|were|do|does|did|has|have|should|will (?!you)|would (?!you))\b|\bwhy\b/i;
const REQUESTS = /\b(?:please|(?:can|could|will|would) (?:you|u))\b/i;
/** Whom a talk is about after an answer on more than one. */
const SEVERAL = '';
const OF_THEM = /\b(?:it|this|these|them|they)\b/i;
/** What the rules of a strategy tell. */
const OF_RULES: readonly Matter[] = ['rules', 'strategies', 'tests', 'dealing', 'times', 'mood', 'lasting'];
const ASKS_WHY_BEST = /\b(?:why|explain)\b.*\b(?:best|better|first|won|wins|ahead|leads?)\b/i;

/** What a session is to look for. Answers stand first: they are about buying, and take the place of what can't be built. */
function wishIn({ prompt, answers }: Pick<StoredSession, 'prompt' | 'answers'>): string {
  const { isLost, unheard } = wishesOf(prompt);
  const left =
    answers.length && isLost ? unheard.reduce((rest, part) => rest.replace(part, ' '), prompt) : prompt;
  return [...answers, left].join('. ');
}

/**
 * Leads a research session: from a prompt over rounds of tests to a conclusion, and on with what is said then. All it
 * knows stands in the session, so that it goes on after a restart of the server.
 */
export class Researcher {
  private readonly backend: Backend;
  private readonly session: OpenSession;
  private readonly workshop: Workshop;
  private isBusy = false;

  constructor(backend: Backend, id: string) {
    this.backend = backend;
    this.session = new OpenSession(backend, id);
    this.workshop = new Workshop(backend, this.session);
  }

  /** Works until the session is completed, or waits for its user. */
  research(): Promise<void> {
    return this.work(async () => {
      await this.backend.clock.wait(700); // whoever has asked begins to listen with the answer
      if (!this.session.now.strategies.length && !(await this.begin())) return;
      await this.workshop.testAll();
      await this.improve();
      await this.conclude();
    });
  }

  /** Takes what the user says. */
  async hear(text: string): Promise<void> {
    const session = this.session.stored;
    if (!session) return;
    if (this.isBusy) return this.session.tell({}, { chatResponse: BUSY });
    if (session.status !== 'completed') {
      await this.session.tell({
        answers: [...session.answers, text],
        status: 'analyzing',
        pendingQuestion: '',
      });
      return this.research();
    }
    await this.session.tell({ asked: text });
    await this.work(async () => {
      const reply = await this.answer(text);
      const wantsOtherDays = ![undefined, session.options.days].includes(new Reading(text).days);
      const replies = wantsOtherDays ? [reply, keepsDays(session)].filter((one) => one !== HELP) : [reply];
      await this.session.tell({ asked: '' }, { chatResponse: replies.join('\n\n') });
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
    if (!readable) settings.log(`research ${this.session.id} failed: ${reason.stack ?? String(reason)}`);
    await clock.wait(0); // for ever, once the server has stopped
    const session = this.session.stored;
    if (!session) return;
    const error = readable ? reason.message : 'Something went wrong on the server';
    if (session.status === 'completed')
      return this.session.tell(
        { asked: '' },
        { chatResponse: `That did not work. ${error.replace(/\.?$/, '.')}` },
      );
    return this.session.tell({ status: 'failed', error });
  }

  /** From the prompt to strategies; false when the user has to say more first. */
  private async begin(): Promise<boolean> {
    const { clock } = this.backend;
    const { answers } = this.session.now;
    await this.session.tell({ status: 'analyzing', currentStep: 'Reading the request' });
    await clock.wait(1500);
    const wishes = wishesOf(wishIn(this.session.now));
    if (wishes.vague && !answers.length) {
      await this.session.tell({ status: 'waiting', ...questionOn(wishes.isLost ? wishes.unheard : []) });
      return false;
    }
    const { options } = this.session.now;
    await this.session.tell({
      status: 'generating',
      currentStep: 'Trying rules',
      options: { ...options, days: wishes.days ?? options.days },
    });
    await this.workshop.design(wishes);
    return true;
  }

  private async improve(): Promise<void> {
    const copied = new Set<string>();
    for (let { round } = this.session.now; round < this.session.now.options.maxRounds; round++) {
      const promising = ranked(this.session.now.strategies)
        .filter(({ strategyId }) => !copied.has(strategyId))
        .slice(0, PROMISING);
      const isBetter = await this.workshop.refineAll(promising, round + 1);
      // What stays as it is would only be copied in the same way again.
      for (const { strategyId } of promising)
        if (this.workshop.tradersWith(strategyId)) copied.add(strategyId);
      await this.session.tell({ round: round + 1 });
      if (!isBetter) {
        const thinking = `Round ${round + 1}: no change that I tried did better, so the strategies stay as they are.`;
        return this.session.tell({}, { thinking });
      }
    }
  }

  private async conclude(): Promise<void> {
    const { strategies } = this.session.now;
    if (strategies.length && !strategies.some(({ metrics }) => metrics))
      throw new RunError(this.workshop.whyFailed(strategies[0]));
    await this.session.tell({ status: 'comparing', currentStep: 'Comparing' });
    await this.backend.clock.wait(1200);
    const session = this.session.now;
    const [best] = ranked(session.strategies);
    const conclusion = best
      ? conclusionOn(session, {
          coins: this.coinsOf(best),
          remarks: this.remarksOn(wishesOf(wishIn(session)), session.strategies),
        })
      : 'All strategies of this session were archived.';
    await this.session.tell({ status: 'completed', currentStep: '', ...standingOf(session) }, { conclusion });
  }

  private async answer(text: string): Promise<string> {
    const { clock } = this.backend;
    await clock.wait(1000);
    const { named, rest } = this.namesIn(text.trim());
    if (ASKS.test(rest)) return this.explain(rest, named);
    const session = this.session.now;
    const isOfBest = /\bbest\b/i.test(rest);
    const last = session.strategies.find((one) => one.strategyId === session.subject);
    const best = ranked(session.strategies)[0] ?? session.strategies[0];
    const [meant = isOfBest ? best : (last ?? best)] = named;
    const strategy = this.backend.records('strategies').one(meant?.strategyId);
    const tweaksIn = (message: string) => askedTweaks(message, strategy && levelOf(strategy));
    const tweaks = tweaksIn(rest.replace(PROPOSES, ''));
    const isDesign = FURTHER.test(rest) || (MAKES.test(rest) && !tweaks && !wishesOf(rest).vague);
    if (isDesign) return REFUSES.test(rest) ? HELP : this.designFurther(text);
    if ((rest.includes('?') || PROPOSES.test(rest)) && !REQUESTS.test(rest))
      return tweaks ? ONLY_ASKED : this.explain(rest, named);
    if (!tweaks) {
      if (NAMES_ANOTHER.test(rest)) return this.explain(rest, named);
      // It may only be the name that isn't known.
      const other = nameIn(rest);
      const { isLost, unheard } = wishesOf(rest);
      if (isLost) return `I have changed nothing. ${questionOn(unheard).pendingQuestion}`;
      return other && tweaksIn(rest.replace(other, 'it')) ? notHere(other, session) : HELP;
    }
    if (!meant) return 'There is no strategy left in this session that I could change.';
    const isUnclear = session.subject === SEVERAL && !isOfBest && /\bit\b/i.test(rest);
    if (named.length > 1 || (!named.length && isUnclear)) return ONE_AT_A_TIME;
    const isHere = session.strategies.some(({ strategyId }) => strategyId === meant.strategyId);
    if (!isHere || !strategy) return notHere(meant.name, session);
    await this.session.tell({ subject: meant.strategyId });
    const news = await this.workshop.testAnew();
    const reply =
      tweaks === SAFER ? await this.makeSafer(strategy, text) : await this.change(strategy, tweaks, text);
    return news + reply;
  }

  /** Why the best one is that, or all figures that are known of those which a question is about. */
  private async explain(question: string, named: readonly Named[]): Promise<string> {
    const session = this.session.now;
    const last = session.strategies.filter(
      ({ strategyId }) => strategyId === session.subject && !named.length,
    );
    const heard = hear(
      question.replace(/\b\d{1,2}[mhd]\b/gi, 'interval'),
      session.strategies,
      last.map(({ name }) => name),
    );
    const own = session.strategies.filter(({ strategyId }) =>
      [...named, ...heard.named].some((one) => one.strategyId === strategyId),
    );
    const [best = session.strategies[0]] = ranked(session.strategies);
    const isOfRules = isAbout(heard, 'rules');
    const isWhyBest = !isOfRules && ASKS_WHY_BEST.test(question) && own.every((one) => one === best);
    const isOfThem =
      own.length ||
      heard.coins.length ||
      OF_THEM.test(question) ||
      isAbout(heard, 'rules', 'reasons', 'risk', ...ANSWERED);
    if (!best || !isOfThem || heard.isOrder) return HELP;
    const shown = own.length
      ? own
      : isOfRules && last.length
        ? last
        : isOfRules || isWhyBest
          ? [best]
          : session.strategies;
    await this.session.tell({ subject: shown.length > 1 ? SEVERAL : shown[0].strategyId });
    if (isOfRules) return besides(unansweredOf(heard, OF_RULES), this.rulesOf(shown));
    // Somebody may have changed the rules since.
    const news = await this.workshop.testAnew();
    const now = this.session.now;
    const [first] = ranked(now.strategies);
    if (!first) return 'No strategy of this session has a result yet.';
    if (isWhyBest) return news + reasonsFor(now);
    const asked = now.strategies.filter((one) =>
      shown.some(({ strategyId }) => strategyId === one.strategyId),
    );
    return [
      ...coinsAlone(question, this.withReports(asked)),
      figuresOn(question, heard, now, asked, this.coinsOf(first)),
    ].join('\n\n');
  }

  private rulesOf(strategies: readonly ResearchStrategy[]): string {
    return strategies
      .flatMap(({ strategyId }) => this.backend.records('strategies').one(strategyId) ?? [])
      .map((strategy) => `**${strategy.name}**: ${planText(strategy)}`)
      .join('\n\n');
  }

  private async designFurther(text: string): Promise<string> {
    const news = await this.workshop.testAnew();
    const wishes = wishesOf(text);
    const count = wishes.count ?? (/\b(?:strategies|variations|some|more)\b/i.test(text) ? undefined : 1);
    const made = await this.workshop.design({ ...wishes, count });
    await this.workshop.testThese(made);
    const subject = made.length === 1 ? made[0]!.strategyId : SEVERAL;
    await this.session.tell({ ...standingOf(this.session.now), subject });
    const session = this.session.now;
    const tested = session.strategies.filter((one) =>
      made.some(({ strategyId }) => strategyId === one.strategyId),
    );
    const [best] = ranked(session.strategies);
    return [
      news + tested.map((one) => `- ${lineOn(one)}`).join('\n'),
      ...this.remarksOn(wishes, tested),
      `Of all in this session, **${best?.name ?? 'none'}** is the best so far. ${OTHER_DAYS}`,
    ].join('\n\n');
  }

  private async makeSafer(strategy: StoredStrategy, text: string): Promise<string> {
    const shown = this.session.now.strategies.find(({ strategyId }) => strategyId === strategy._id);
    if (!shown?.metrics?.tradeCount)
      return `**${strategy.name}** has made no trades in these tests, so I can't tell what would make it safer.`;
    const { count, best } = await this.workshop.saferChange(strategy, shown);
    const largest = `Its largest fall in these ${counted(this.session.now.options.days, 'day')} was ${fall(shown.metrics.maxDrawdown)}`;
    if (!best)
      return `I have changed nothing: of ${counted(count, 'change')} that I tried, none makes **${strategy.name}** clearly safer and still leaves it enough trades. ${largest}.${shown.written ? ' What you had spelled out I left as it is.' : ''}`;
    const reply = await this.change(strategy, [best.tweak], text);
    return `Of ${counted(count, 'change')} to **${strategy.name}** that I tried, one lowers its largest fall most. ${reply}`;
  }

  /** Makes all that was asked for, in one step. */
  private async change(strategy: StoredStrategy, tweaks: readonly Tweak[], text: string): Promise<string> {
    let change: Partial<StrategyValues> = {};
    for (const tweak of tweaks) {
      const next = tweak.change({ ...strategy, ...change });
      if (!next && (tweak.obstacle || tweaks.length === 1))
        return `**${strategy.name}** ${tweak.obstacle ?? 'is like that already'}, so I have changed nothing.`;
      change = { ...change, ...next };
    }
    if (!Object.keys(change).length)
      return `**${strategy.name}** is like that already, so I have changed nothing.`;
    if (change.interval) await this.workshop.fetchCandles([change.interval]);
    const session = this.session.now;
    const before = session.strategies.find(({ strategyId }) => strategyId === strategy._id)?.metrics;
    const made = LIST.format(tweaks.map((tweak) => tweak.done));
    const { strategyId: changed, note } = await this.workshop.apply(strategy, {
      hypothesis: tweaks[0].hypothesis,
      change,
      round: session.round,
      context: `Asked for in the talk: "${text}"`,
    });
    const after = this.session.now.strategies.find(({ strategyId }) => strategyId === changed);
    const done = note ? `${note} There I have ${made}` : `**${strategy.name}**: I have ${made}`;
    const plan =
      change.buywhen || change.sellwhen || change.indicators
        ? `\n\n${this.rulesOf(after ? [after] : [])}\n\n`
        : ' ';
    if (!after) return `${done}, but it was deleted before it was tested.`;
    await this.session.tell({ ...standingOf(this.session.now), subject: changed });
    if (!after.metrics) return `${done}, but its test did not succeed. ${this.workshop.whyFailed(after)}`;
    const then = before
      ? `Before it stood at ${percent(before.totalReturn)}, with a largest fall of ${fall(before.maxDrawdown)}, now`
      : 'Now';
    return `${done}.${plan}${then}: ${lineOn(after)}. The change is in its history, where you see what it was before.`;
  }

  /** The strategies that a message names, also by their former names, and what else it says. */
  private namesIn(text: string): { named: Named[]; rest: string } {
    const { userId, strategies } = this.session.now;
    const others = [...this.backend.records('strategies').all(userId)]
      .filter(({ name }) => name.includes(' ')) // single words may just be words
      .map(({ _id: strategyId, name }) => ({ strategyId, name }));
    const known = [...strategies, ...this.session.kept.strategies, ...others];
    const { named, rest } = takeNames<Named>(text, known);
    // What was one's former name may be another one's by now: the first that is known by it is meant.
    const isFirst = (one: Named, place: number) =>
      named.findIndex(({ strategyId, name }) => strategyId === one.strategyId || name === one.name) === place;
    return { named: named.filter(isFirst), rest };
  }

  /** By which rules the first ones trade, as many as were asked for, and what a wish says beyond that. */
  private remarksOn(wishes: Wishes, strategies: readonly ResearchStrategy[]): string[] {
    const { reading, each } = wishes;
    const isWritten = reading.rules.length + Object.keys(reading.exits).length > 0;
    const first = strategies.slice(0, Math.max(1, each.length));
    const missing = [
      ...(tells(reading, 'buy') || reading.named.length ? [] : ['no entry']),
      ...(tells(reading, 'sell') || reading.exits.target || reading.exits.trailing ? [] : ['no exit']),
      ...(reading.exits.stop === undefined ? ['no stop-loss'] : []),
    ];
    const isPartial = reading.rules.length > 0 && missing.length > 0;
    return [
      ...(isWritten ? [this.rulesOf(first)] : []),
      ...(isPartial ? [`You named ${LIST.format(missing)}, so I have added the usual.`] : []),
      ...remarksOn(wishes, this.withReports(strategies)),
    ];
  }

  private withReports(strategies: readonly ResearchStrategy[]): Tested[] {
    return strategies.map((one) => ({ ...one, report: this.workshop.reportOf(one) }));
  }

  private coinsOf(strategy: ResearchStrategy): number {
    return this.workshop.reportOf(strategy)?.pairlist?.length ?? 0;
  }
}
