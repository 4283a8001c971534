/*
 * Checks when the hint about a first trade appears: a running bot without trades gets it, unless
 * another one shown has traded.
 */
import type { Trader } from '../../records/trader';
import { whyNoTrades } from './first-trade';

/**
 * Only the pod's state and the trade count are filled in.
 */
const bot = (trade_count: number, Running = true) =>
  ({ 'traders/pods': { pod: { State: { Running } } }, performance: { trade_count } }) as Trader;

it.each([
  ['a bot that has just begun, or has empty books again', [bot(0)], /sell rules aren't. That may take/],
  ['a bot beside one that has traded', [bot(0), bot(11)], /^$/],
  ['a bot that stands still', [bot(0, false)], /^$/],
])('says what is waited for: %s', (_, traders, text) => {
  expect(whyNoTrades(...traders)).toMatch(text);
});
