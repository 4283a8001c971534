/*
 * Pins down the wording, limits and fallbacks of the copilot's figures and texts. The functions
 * under test take plain records and return plain values, so no Angular set-up is needed. Many
 * inputs sit exactly on a limit or just beside it, and so fix which side the limit itself belongs
 * to.
 */
import { expect, it } from 'vitest';
import type { CopilotSnapshot, CopilotTraderState } from '../records/copilot';
import {
  accountMetrics,
  delta,
  formatDelta,
  getMetricIndicatorLabel,
  metricCardDelta,
  traderMetrics,
} from './metrics';
import {
  confidenceBand,
  decisionEntries,
  filterKnowledges,
  overviewSummary,
  raisedSignals,
} from './thoughts';

/**
 * The account of a case is spread last, so it can replace the 3 running traders of 4 while cases
 * that do not care leave them out.
 */
const snapshotWith = (account: CopilotSnapshot['account'], signals = {}): CopilotSnapshot => ({
  _id: 'a',
  type: 'daily',
  timestamp: '2026-03-07T09:05:00Z',
  account: { runningTraderCount: 3, traderCount: 4, ...account },
  signals,
});

// The rows follow the order of the branches in overviewSummary. A loss of 1 keeps the second and
// third rows out of the healthy text, so that drawdown and the losing streak are seen to come
// before the plain loss. The last two rows are in profit and get past the healthy text only
// through their count.
it.each([
  [{ totalPnlFiat: 12.5 }, {}, 0, 'healthy — **3/4** traders running, PnL at **$12.50**'],
  [{ totalPnlFiat: -1, combinedDrawdownPct: 12 }, {}, 0, 'Drawdown is at **12.0%**'],
  [{ totalPnlFiat: -1 }, { consecutiveLosses: true }, 1, 'losing streak'],
  [{ totalPnlFiat: -12.5 }, {}, 0, 'PnL is sitting at **$-12.50**'],
  [{ totalPnlFiat: 5 }, {}, 1, 'with **1** active concern.'],
  [{ totalPnlFiat: 5 }, {}, 2, 'with **2** active concerns.'],
])('sums up an account with %o, %o and %i concerns', (account, signals, count, text) => {
  expect(overviewSummary(snapshotWith(account, signals), count)).toContain(text);
});

it('says nothing about an account that it does not know', () => {
  expect(overviewSummary(undefined, 0)).toBe('');
});

// Values and words pair up by position. A drawdown of 5 is still low and 15 still moderate, while
// 15.1 is high; "1.5x" shows that a figure with a suffix is read as its number. Text without a
// number, and a label without a scale, get no word.
it.each([
  ['Drawdown', [5, 15, 15.1], ['Low', 'Moderate', 'High']],
  ['Win Rate', [60, 40, 39.9], ['Strong', 'Fair', 'Weak']],
  ['Profit Factor', ['1.5x', 1, 0.9], ['Strong', 'Neutral', 'Weak']],
  ['Fear & Greed', [25, 45, 55, 75, 76], ['Extreme Fear', 'Fear', 'Neutral', 'Greed', 'Extreme Greed']],
  ['Total PnL', [0, -0.1, 'none'], ['Profit', 'Loss', '']],
  ['Balance', [5], ['']],
])('has words for %s', (label, values, words) => {
  expect(values.map((value) => getMetricIndicatorLabel(label, value))).toEqual(words);
});

it('tells a better figure from a higher one', () => {
  // The last argument says that higher is not better: 5 after 7 differs by -2, yet counts as
  // improving.
  const fall = delta(5, 7, false);
  expect(fall).toMatchObject({ diff: -2, improving: true });
  expect(formatDelta(fall)).toBe('-2.00');
  expect(formatDelta(delta(5))).toBe('');
  expect(metricCardDelta('Drawdown', fall, { suffix: '%' })).toMatchObject({
    change: { text: '-2.00%', ink: 'text-profit' },
    was: 'was 7%',
  });
  // Equal figures differ by 0, which is not shown as a change.
  expect(metricCardDelta('Drawdown', delta(5, 5, false)).change).toBeUndefined();
});

it('says how much of the sums is simulated money', () => {
  // Only the notes matter here, in the order of the tiles, with balance first and PnL second.
  const notesOf = (simulated?: { balanceFiat: number; pnlFiat: number }) =>
    accountMetrics({ account: { totalBalanceFiat: 900, totalPnlFiat: -12.5, simulated } }, undefined, 0).map(
      ({ note }) => note,
    );
  // Of a balance of 900, 600 is simulated, so the amount is named. The simulated PnL equals the
  // whole PnL of -12.5, so the note says "All" instead.
  expect(notesOf({ balanceFiat: 600, pnlFiat: -12.5 }).slice(0, 2)).toEqual([
    '$600.00 simulated',
    'All simulated',
  ]);
  expect(notesOf().some(Boolean)).toBe(false);
});

it('puts a dollar sign before dollars only, and a dash where no ratio can be formed', () => {
  const tilesOf = (stakeCurrency: string) => {
    // With no trades there is neither a win rate nor a profit factor to form. The cast lets the
    // state leave out what this case does not use.
    const parts = { pnl: {}, openTrades: {}, winLoss: { totalTrades: 0, winRate: 0 }, drawdown: {} };
    const state = { stakeCurrency, balance: { total: 0.5 }, ...parts } as CopilotTraderState;
    return Object.fromEntries(traderMetrics(state).map(({ label, value }) => [label, value]));
  };
  // USDT is written as dollars, whereas an amount in BTC keeps its code behind the figure.
  expect(tilesOf('USDT')).toMatchObject({ Balance: '$0.5', 'Win Rate': '—', 'Profit Factor': '—' });
  expect(tilesOf('BTC')['Balance']).toBe('0.5 BTC');
});

it('takes decisions from snapshots while none are recorded, and bands them by confidence', () => {
  // 0.69 lies just below the limit of 0.7 for an accepted decision.
  const snapshot = { ...snapshotWith({}), decision: { action: 'sell', confidence: 0.69 } };
  // The first snapshot carries no decision and yields no entry, so one entry remains, with its
  // action in capitals.
  expect(decisionEntries([], [snapshotWith({}), snapshot])).toMatchObject([
    { action: 'SELL', snapshotId: 'a', snapshotType: 'daily' },
  ]);
  // One recorded decision is enough for the snapshots to be ignored. It names neither action nor
  // snapshot, so it becomes a HOLD and lends its own id.
  expect(decisionEntries([{ _id: 'd' }], [snapshot])).toMatchObject([{ action: 'HOLD', snapshotId: 'd' }]);
  expect([0.7, 0.69, 0.4, 0.39, undefined].map((value) => confidenceBand(value)?.filter)).toEqual([
    'accepted',
    'pending',
    'pending',
    'rejected',
    undefined,
  ]);
  // The flags are given in the opposite order: the result follows SIGNALS, not the keys of the
  // object.
  expect(raisedSignals({ locksActive: true, highDrawdown: true }).map(({ title }) => title)).toEqual([
    'High Drawdown',
    'Locks Active',
  ]);
});

it('finds knowledge by its category too', () => {
  const entry = { id: 1, insight: 'x', category: 'risk_management', status: 'approved' } as never;
  const all = { category: 'all', status: 'all', sentiment: 'all' };
  // The search ignores case, and "risk" occurs only in the category. The entry has no title, which
  // must not break the search.
  expect(filterKnowledges([entry], { ...all, text: 'RISK' })).toHaveLength(1);
  // The entry has no sentiment, so it passes under "all" but under no particular choice.
  expect(filterKnowledges([entry], { ...all, text: '', sentiment: 'neutral' })).toHaveLength(0);
});
