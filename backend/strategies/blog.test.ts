/*
 * Checks that the rules printed in three blog posts match strategies that really trade. One
 * strategy comes from the catalogue, two are built here; each is turned into rule text, searched
 * for in its post's source, and then measured over a year on three pairs.
 */
import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import type { RuleCondition, RuleGroup } from '../../src/records/strategy.ts';
import { measure } from '../world/engine/measure.ts';
import { seedTemplates, valuesOf, when } from './catalogue.ts';
import { rulesText } from './rules.ts';

const POSTS = `${import.meta.dirname}/../../src/site/editorial/blog/posts`;

/**
 * Looked up by name, so renaming that template breaks this file as it loads.
 */
const dipBuyer = seedTemplates().find(({ name }) => name === 'RSI dip buyer')!.values;
const all = (...conditions: RuleCondition[]): RuleGroup => ({ logic: 'AND', conditions });
const trendFollower = valuesOf({
  interval: '2h',
  stoploss: -0.06,
  roi: [],
  buy: all(when('rsi', '>', 55), when('macd', 'crossed_above', 'macd_signal')),
  sell: all(when('rsi', '<', 45)),
});
const longRun = valuesOf({
  interval: '1d',
  stoploss: -0.2,
  roi: [],
  buy: all(when('close', 'crossed_above', 'sma_slow')),
  sell: all(when('close', 'crossed_below', 'sma_slow')),
});

// What the blog recommends is the first thing that its readers try.
it.each([
  ['how-to-build-automated-crypto-trading-strategy', dipBuyer],
  ['rsi-macd-combining-indicators-crypto-trading', trendFollower],
  ['dca-vs-grid-trading-bots-comparison', longRun],
])('the rules in the post %s are those that are tested, and trade', (post, strategy) => {
  // The posts hold comparison signs as HTML entities, while the rule text has plain ones.
  const text = readFileSync(`${POSTS}/${post}.ts`, 'utf8').replaceAll('&lt;', '<').replaceAll('&gt;', '>');
  const rules = rulesText(strategy.buywhen, strategy.indicators);
  // Capitals may differ, but wording, numbers and spacing must match exactly.
  expect(text.toLowerCase()).toContain(rules.toLowerCase());

  const report = measure(strategy, ['BTC/USDT', 'ETH/USDT', 'SOL/USDT'], 365);
  expect(report.total_trades).toBeGreaterThan(10);
});
