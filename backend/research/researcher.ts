import type { Backend } from '../core/backend.ts';
import { signed } from '../core/words.ts';
import { RunError } from '../world/engine/apart.ts';
import { daysIn, wishesOf } from './ideas.ts';
import { Gone, OpenSession } from './open-session.ts';
import { askedTweak } from './tweaks.ts';
import {
  BUSY,
  conclusionOn,
  HELP,
  keepsDays,
  lineOn,
  nameIn,
  notHere,
  QUESTION,
  ranked,
  reasonsFor,
  resultsOfNamed,
  standingOf,
} from './words.ts';
import { Workshop } from './workshop.ts';

/** How many strategies a round tries to improve. */
const PROMISING = 2;
const FURTHER =
  /\b(generate|create|build|design|find)\b.*(strateg|variation)|\b(another|further|more|new) (one|strateg)|\b(generate|create|build|design) (me )?(one|two|three|four|five|\d|another|some|more)\b/i;
const ASKS = /^(why|which|what|how|explain|compare|is|are)\b/i;
/** Questions that the figures of the strategies answer. */
const ASKS_OF_THEM =
  /^(why|which|explain|compare)\b|\b(its?|this|these|best|better|strateg|result|profit|return|drawdown|trades)/i;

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
      const wantsOtherDays = ![undefined, session.options.days].includes(daysIn(text));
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
    const { prompt, answers } = this.session.now;
    await this.session.tell({ status: 'analyzing', currentStep: 'Reading the request' });
    await clock.wait(1500);
    const wishes = wishesOf([prompt, ...answers].join('. '));
    if (wishes.vague && !answers.length) {
      await this.session.tell({ status: 'waiting', ...QUESTION });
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
    const conclusion = ranked(session.strategies).length
      ? conclusionOn(session)
      : 'All strategies of this session were archived.';
    await this.session.tell({ status: 'completed', currentStep: '', ...standingOf(session) }, { conclusion });
  }

  private async answer(text: string): Promise<string> {
    const { clock } = this.backend;
    await clock.wait(1000);
    if (ASKS.test(text)) {
      const ofNamed = resultsOfNamed(text, this.session.now);
      return ofNamed ?? (ASKS_OF_THEM.test(text) ? reasonsFor(this.session.now) : HELP);
    }
    if (FURTHER.test(text)) {
      await this.workshop.testAnew();
      const made = await this.workshop.design(wishesOf(text));
      await this.workshop.testThese(made);
      return this.compared(made.map(({ strategyId }) => strategyId));
    }
    const tweak = askedTweak(text);
    if (!tweak) return HELP;
    const session = this.session.now;
    if (!session.strategies.length) return 'There is no strategy left in this session that I could change.';
    const named = this.namedIn(text);
    const target = named
      ? session.strategies.find(({ strategyId }) => strategyId === named.strategyId)
      : (ranked(session.strategies)[0] ?? session.strategies[0]);
    const strategy = this.backend.records('strategies').one(target?.strategyId);
    if (!target || !strategy) return notHere(named!.name, session);
    const change = tweak.change(strategy);
    if (!change) return `**${target.name}** ${tweak.obstacle ?? 'is like that already'}.`;
    await this.workshop.testAnew();
    if (change.interval) await this.workshop.fetchCandles([change.interval]);
    const { metrics } =
      this.session.now.strategies.find(({ strategyId }) => strategyId === strategy._id) ?? target;
    const before = metrics ? `Before it stood at ${signed(metrics.totalReturn)}, now` : 'Now';
    const { strategyId: changed, note } = await this.workshop.apply(strategy, {
      tweak,
      change,
      round: session.round,
      context: `Asked for in the talk: "${text}"`,
    });
    const after = this.session.now.strategies.find(({ strategyId }) => strategyId === changed);
    const done = note ? `${note} There I have ${tweak.done}` : `I have ${tweak.done}`;
    if (!after) return `${done}, but **${target.name}** was deleted before it was tested.`;
    if (!after.metrics)
      return `${done}, but the test of **${after.name}** did not succeed. ${this.workshop.whyFailed(after)}`;
    await this.session.tell(standingOf(this.session.now));
    return `${done}. ${before}: ${lineOn(after)}. The change is in its history, where you see what it was before.`;
  }

  /** The strategy that a message names, also by its former name; one without an id if none is known to be called so. */
  private namedIn(text: string): { strategyId?: string; name: string } | undefined {
    const { userId, strategies } = this.session.now;
    const others = [...this.backend.records('strategies').all(userId)]
      .filter(({ name }) => name.includes(' ')) // single words may just be words
      .map(({ _id: strategyId, name }) => ({ strategyId, name }));
    const [named] = [...strategies, ...this.session.kept.strategies, ...others]
      .filter(({ name }) => text.toLowerCase().includes(name.toLowerCase()))
      .sort((a, b) => b.name.length - a.name.length); // copies are called like the first one, and a number
    return named ?? nameIn(text);
  }

  private async compared(made: readonly string[]): Promise<string> {
    const session = this.session.now;
    await this.session.tell(standingOf(session));
    const lines = session.strategies
      .filter(({ strategyId }) => made.includes(strategyId))
      .map((one) => `- ${lineOn(one)}`);
    const [best] = ranked(session.strategies);
    return `${lines.join('\n')}\n\nOf all in this session, **${best?.name ?? 'none'}** is the best so far.`;
  }
}
