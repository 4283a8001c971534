/*
 * Builds the records that the copilot's collections are filled with at the start: a back-dated
 * history for one account, and a fixed list of findings shared by all. The history is made by
 * assessing the given traders at each moment in LOOKS; recommendations and concerns are then
 * derived from the newest snapshot only, with the same supervisor functions that a live look uses,
 * while decisions are copied from the table. Nothing is stored here: copilot.ts hands the returned
 * arrays to its collections. All times are counted back from the moment of the call.
 */
import { newId } from '../core/ids.ts';
import { assess, type StoredTrader } from '../traders/traders.ts';
import type { KnowledgeEntry, SnapshotDecision } from '../../src/records/copilot.ts';
import { HOUR } from '../../src/records/time.ts';
import { concernsOf, recommendationsOf, SIMULATED } from './supervisor.ts';

/** What the copilot has thought of the account by the first start: a look at it every few hours. */
export function firstThoughts(userId: string, traders: readonly StoredTrader[], template: string) {
  // Without a trader that both runs and has a performance there is no history to tell. The four
  // empty lists keep the shape of the result, so the caller can fill its collections without a
  // check.
  if (!traders.some(({ running, performance }) => running && performance))
    return { snapshots: [], recommendations: [], concerns: [], decisions: [] };
  const at = (hours: number) => ({
    userId,
    createdAt: new Date(Date.now() - hours * HOUR).toISOString(),
  });
  // The first look is assessed as of now, though it is dated 0.05 hours (3 minutes) back; the
  // others are assessed as of their own time. The _id is made here because the decisions below
  // refer to it as snapshotId.
  const snapshots = LOOKS.map(([hours, type, decision], place) => ({
    ...at(hours),
    _id: newId(Date.now() - hours * HOUR),
    type,
    ...assess(traders, place ? Date.now() - hours * HOUR : Date.now()),
    ...(decision && { decision }),
  }));
  // This relies on LOOKS starting with the newest look. The recommendations made from it are dated
  // 1 and 5 hours back, the concerns 2, 3, 4 and so on, so that they don't all share one time.
  const latest = snapshots[0]!;
  return {
    snapshots,
    recommendations: recommendationsOf(latest, template).map((thought, place) => ({
      ...at(1 + 4 * place),
      ...thought,
    })),
    concerns: concernsOf(latest).map((thought, place) => ({ ...at(2 + place), ...thought })),
    decisions: snapshots
      .filter(({ decision }) => decision)
      .map(({ _id, type, createdAt, decision }) => ({
        userId,
        createdAt,
        decidedAt: createdAt,
        snapshotId: _id,
        source: type,
        message: SIMULATED,
        ...decision,
      })),
  };
}

/**
 * Keep the newest first. A row without a decision gives a snapshot but no decision record, so
 * these six rows make six snapshots and four decisions.
 */
const LOOKS: readonly [hours: number, type: string, decision?: SnapshotDecision][] = [
  [
    0.05,
    'scheduled',
    { action: 'hold', confidence: 0.7, reasoning: 'The market gives no reason to change what is running.' },
  ],
  [4, 'scheduled', { action: 'hold', confidence: 0.69, reasoning: 'Prices move within their usual range.' }],
  [8, 'alert', { action: 'alert', confidence: 0.4, reasoning: 'Stress has risen, but volume has not.' }],
  [
    24,
    'scheduled',
    {
      action: 'rebalance',
      confidence: 0.39,
      reasoning: 'Several traders bought the same coins; it is too early to tell whether that will last.',
    },
  ],
  [72, 'daily'],
  [168, 'weekly'],
];

/**
 * firstFindings unpacks these by position. Confidence and votes are both numbers, and title and
 * insight both strings, so the type checker would not notice if they were swapped.
 */
type Finding = [
  category: string,
  status: KnowledgeEntry['status'],
  sentiment: KnowledgeEntry['sentiment'],
  confidence: number,
  votes: number,
  title: string,
  insight: string,
];

const FINDINGS: readonly Finding[] = [
  [
    'risk_management',
    'approved',
    'negative',
    0.82,
    9,
    'Several traders in one coin',
    'Traders that hold the same coin lose together: their drawdowns add up instead of evening out.',
  ],
  [
    'parameter_tuning',
    'approved',
    'negative',
    0.74,
    7,
    'Tuned on a short time',
    'Settings that were searched on less than a month of candles rarely do as well on the months after it.',
  ],
  [
    'timeframe_insight',
    'approved',
    'neutral',
    0.61,
    4,
    'Fees weigh more on short candles',
    'The shorter the candles, the more trades, and the larger the part of each gain that fees take.',
  ],
  [
    'market_regime',
    'approved',
    'neutral',
    0.53,
    3,
    'One strategy, two markets',
    'Strategies that follow a trend give back part of their gains while prices only move sideways.',
  ],
  [
    'indicator_pattern',
    'proposed',
    'positive',
    0.42,
    2,
    'A second indicator of another kind',
    'Entries that ask for volume as well as for price were taken less often, and fewer of them were lost.',
  ],
  [
    'pair_behaviour',
    'proposed',
    'neutral',
    0.34,
    1,
    'Small coins follow Bitcoin',
    'When Bitcoin falls by several percent within hours, most smaller coins fall further.',
  ],
  [
    'general',
    'rejected',
    'negative',
    0.18,
    0,
    'More trades bring more profit',
    'No connection was found between the number of trades and what was left after fees.',
  ],
];

/** What agents have learned from their work, for all accounts. */
export function firstFindings(): (KnowledgeEntry & { _id: string })[] {
  // The place in the list sets both id and age: the first finding gets id 1 and is 6 hours old,
  // the second 37 hours, the seventh 192. Inserting a row anywhere but at the end therefore
  // renumbers those after it.
  return FINDINGS.map(([category, status, sentiment, confidence, vote_count, title, insight], place) => {
    const _id = newId();
    return {
      _id,
      id: place + 1,
      title,
      insight: `${insight} (A sample of the local back end, not a measured result.)`,
      category,
      status,
      sentiment,
      confidence,
      vote_count,
      contradictions: status === 'rejected' ? ['Fees grow with every trade'] : [],
      proposed_by: 'sample-findings',
      updated_at: new Date(Date.now() - (6 + 31 * place) * HOUR).toISOString(),
    };
  });
}
