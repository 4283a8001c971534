import type { RunFigures } from './read-report';

/** Says of a test that has bought nothing what it takes to buy; empty for all others. */
export function whyNothingWasBought({ tradeCount }: Pick<RunFigures, 'tradeCount'>): string {
  return tradeCount === 0
    ? "Nothing was bought: that takes a candle on which the buy rules are true and the sell rules aren't."
    : '';
}
