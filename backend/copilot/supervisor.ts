/*
 * Turns an assessment of an account's traders into concerns, recommendations and one decision, by
 * fixed rules and ready-made sentences. Nothing is stored here; copilot.ts saves the results and
 * later finds them again by a concern's signal or a recommendation's message, so those two serve
 * as keys. The sentence from templateFor is passed into recommendationsOf, and stillHolds decides
 * afterwards whether an answered recommendation may be made anew.
 */
import {
  SIGNALS,
  type CopilotConcern,
  type CopilotRecommendation,
  type CopilotSignal,
  type CopilotTraderState,
  type SnapshotDecision,
} from '../../src/records/copilot.ts';
import type { StrategyTemplate } from '../../src/records/strategy.ts';
import { DAY } from '../../src/records/time.ts';
import type { Stored } from '../core/collection.ts';
import {
  assess,
  compared,
  money,
  sharedCoins,
  weakestOf,
  type Assessment,
  type StoredTrader,
} from '../traders/traders.ts';

/** Stands wherever a text could be taken for advice. */
export const SIMULATED = 'Simulated by the local back end, without an AI model: not advice.';

/**
 * Counted from the last update of the answered recommendation; after that the same advice may be
 * given again.
 */
const ANSWER_HOLDS = 3 * DAY;
/** Of what a trader had. */
const MUCH = 0.05;

type Thought = Pick<CopilotConcern, 'title' | 'description' | 'severity'>;

/** What each raised signal means for the account. */
export function concernsOf(
  assessment: Assessment,
): (Thought & { signal: CopilotSignal; status: 'active' })[] {
  const { account, signals, traders } = assessment;
  const weakest = weakestOf(traders);
  // Only the first shared coin is named, even if there are more. The empty fallback lets the
  // unpacking succeed when no coin is shared.
  const [coin, holders] = sharedCoins(traders)[0] ?? ['', []];
  const names = (test: (trader: CopilotTraderState) => boolean) =>
    traders
      .filter(test)
      .map(({ traderName }) => `"${traderName}"`)
      .join(' and ');

  // These are functions so that a text is built only for a raised signal: the one for
  // underperforming would throw if there were no weakest trader. The Record type demands a text
  // for every signal, so adding a signal means adding one here.
  const thoughts: Record<CopilotSignal, () => Thought> = {
    highDrawdown: () => ({
      title: `Your account has fallen by ${account.combinedDrawdownPct.toFixed(1)}%`,
      description: 'That is the furthest from its highest value so far.',
      severity: 'high',
    }),
    consecutiveLosses: () => ({
      title: 'A trader has lost three times in a row',
      description: 'Its last three closed trades all ended with a loss.',
      severity: 'high',
    }),
    underperforming: () => ({
      title: `"${weakest?.traderName}" is behind the others`,
      description: `It has brought ${resultOf(weakest!)} so far.`,
      severity: 'low',
    }),
    locksActive: () => ({
      title: 'Some pairs are locked',
      description: `${names(({ locks }) => !!locks)} may not buy them at the moment.`,
      severity: 'low',
    }),
    // The strict comparison leaves out a trader whose health is not known; only an explicit false
    // counts as not answering.
    unhealthyTraders: () => ({
      title: 'A trader does not answer',
      description: `${names(({ running, healthy }) => running && healthy === false)} should be looked at.`,
      severity: 'critical',
    }),
    capitalAtRisk: () => ({
      title: `${holders.length} traders hold ${coin}`,
      description: `${holders.join(' and ')} would lose together if it falls.`,
      severity: 'medium',
    }),
  };
  // The concerns come in the order of SIGNALS, not by severity.
  return SIGNALS.filter((signal) => signals[signal]).map((signal) => ({
    signal,
    status: 'active',
    ...thoughts[signal](),
  }));
}

/** How far a strategy may have fallen in its tests to suit a user, by trading profile. */
const DEEPEST_FALL: Readonly<Record<string, number>> = { conservative: 0.05, moderate: 0.1, aggressive: 1 };

/** Names the most profitable template that suits a trading profile. */
export function templateFor(profile = 'moderate', templates: Iterable<StrategyTemplate>): string {
  const [best] = [...templates]
    .flatMap(({ name, public: offered, origin }) => {
      // The defaults rule out a template without test results, since a profit of 0 is not enough.
      // If only the drawdown is missing, it counts as a fall of 100%, which suits nobody but the
      // aggressive profile.
      const { totalProfit = 0, maxDrawdown = -1 } = origin?.metrics ?? {};
      // Drawdowns are negative fractions: -0.08 becomes 0.08, which suits a moderate profile (up
      // to 0.1) but not a conservative one (up to 0.05). An unknown profile gets a limit of 0, so
      // only a template that never fell would do.
      const suits = offered && totalProfit > 0 && -maxDrawdown <= (DEEPEST_FALL[profile] ?? 0);
      return suits ? [{ name, totalProfit, maxDrawdown }] : [];
    })
    .sort((one, other) => other.totalProfit - one.totalProfit);
  if (!best) return '';
  const [gained, fell] = [best.totalProfit, -best.maxDrawdown].map((part) => `${(100 * part).toFixed(1)}%`);
  return `Your trading profile is ${profile}: the template "${best.name}" suits it, which gained ${gained} in its test and fell by ${fell} at most.`;
}

/** `template` says which one suits the user. */
export function recommendationsOf(
  { traders, market }: Assessment,
  template: string,
): Partial<CopilotRecommendation>[] {
  // Taking the last entry as the strongest relies on compared sorting from worst to best. If
  // either is missing, no advice is given, and the next look then expires what was still open.
  // Changing figures belong in the reasoning, which a look can update in place; in the message
  // they would make each look's advice a new one.
  const [weakest, strongest] = [weakestOf(traders), compared(traders).at(-1)];
  if (!weakest || !strongest) return [];
  const pause = `Pause "${weakest.traderName}" until the market is calmer`;
  const research = `Look for a better strategy for "${weakest.traderName}"`;
  const mood = `${market.fearAndGreed.value} (${market.fearAndGreed.classification})`;
  return [
    {
      action: 'pause',
      traderId: weakest.traderId,
      status: 'awaiting_approval',
      message: pause,
      text: pause,
      icon: 'heroicons_outline:pause',
      reasoning: `It has brought ${resultOf(weakest)} since it began, the least of your running traders with closed trades, and the fear and greed index stands at ${mood}. Approving stops new trades until you resume trading; open ones are still looked after. ${SIMULATED}`,
    },
    {
      action: 'research',
      traderId: weakest.traderId,
      status: 'pending',
      message: research,
      text: research,
      icon: 'heroicons_outline:beaker',
      reasoning: `"${strongest.traderName}" has brought ${resultOf(strongest)} since it began, in the same market. Nothing changes by itself: under Strategies you can test others on the same weeks, and give the trader a better one. ${template} ${SIMULATED}`,
    },
  ];
}

/**
 * Whether the answer to a recommendation for a trader that isn't paused still holds: for some days, unless the trader
 * was paused and goes on again, or has lost much since.
 */
export function stillHolds(
  { action, status, updatedAt }: Partial<CopilotRecommendation & Stored>,
  trader: StoredTrader,
): boolean {
  const answered = Date.parse(updatedAt!);
  // A pause is only proposed for a trader that isn't paused, so an approved pause that gets here
  // has been undone since, and the question is open again.
  if ((action === 'pause' && status === 'approved') || Date.now() - answered > ANSWER_HOLDS) return false;
  // The same trader is assessed twice, as of the answer and as of now, so that other traders'
  // results play no part.
  const [then, now] = [assess([trader], answered).account, assess([trader]).account];
  // With a balance of 1000 and a profit of 20 at the time of the answer, the limit is a loss of
  // 50: the answer holds while the result stays above -30, and no longer at -30 itself.
  return then.totalPnlFiat - now.totalPnlFiat < MUCH * then.totalBalanceFiat;
}

/**
 * The first case that matches wins, so the order is a ranking: an account with both a high
 * drawdown and a shared coin gets the alert, not the hold. Underperforming traders and locked
 * pairs raise concerns but don't change the decision.
 */
export function decisionOf({ account, signals }: Assessment): SnapshotDecision {
  if (!account.runningTraderCount)
    return { action: 'hold', confidence: 0.9, reasoning: 'No trader is running, so there is nothing to do.' };
  if (signals.unhealthyTraders || signals.highDrawdown || signals.consecutiveLosses)
    return { action: 'alert', confidence: 0.62, reasoning: 'Something in the account needs a look.' };
  if (signals.capitalAtRisk)
    return { action: 'hold', confidence: 0.55, reasoning: 'Several traders hold the same coins.' };
  return {
    action: 'hold',
    confidence: 0.72,
    reasoning: 'Nothing in the account gives a reason to change it.',
  };
}

/**
 * Marks the result of a dry run as simulated, so that no text presents it as real money.
 */
function resultOf({ pnl, dryRun }: CopilotTraderState): string {
  return `${money(pnl.closedFiat)}${dryRun ? ' of simulated money' : ''}`;
}
