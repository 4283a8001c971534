/** What a test or a bot trades with; amounts are in the stake currency. */
export interface Purse {
  /** What it began with. */
  capital: number;
  /** The fraction of that which may be traded with. */
  tradable: number;
  /** For each trade. */
  stake: number;
  /** Whether that is an even share of what there is, which follows what the trades bring. */
  shared?: boolean;
  /** Fraction of each order's value. */
  fee: number;
}

/** What exchanges usually take of each order's value. */
export const USUAL_FEE = 0.001;

/** Among how many trades the money is shared where any number may be open. */
const USUAL_TRADES = 5;
/** The last money may be less than a whole stake, but not much less. */
const LEAST = 0.5;

/** How many trades may be open at once: settings say -1 for no limit. */
export function limitOf(maxOpenTrades: number): number {
  return maxOpenTrades < 0 ? Infinity : maxOpenTrades;
}

/** An even share for each trade, which is what an "unlimited" stake means. */
export function evenShare({ capital, tradable, fee }: Omit<Purse, 'stake'>, maxOpenTrades: number): number {
  const limit = limitOf(maxOpenTrades);
  const trades = Number.isFinite(limit) ? Math.max(limit, 1) : USUAL_TRADES;
  return Number(((capital * tradable) / (1 + fee) / trades).toPrecision(6));
}

/** What the next trade is made with, by what isn't tied up in others; 0 when that is too little. */
export function nextStake({ capital, tradable, stake, fee }: Purse, free: number): number {
  const next = Math.min(stake, roundedDown((free - capital * (1 - tradable)) / (1 + fee)));
  return next > 0 && next >= stake * LEAST ? next : 0;
}

/** To six digits, as people would write it. */
function roundedDown(amount: number): number {
  if (!(amount > 0)) return 0;
  const unit = 10 ** (Math.floor(Math.log10(amount)) - 5);
  return Number((Math.floor(Number((amount / unit).toFixed(3))) * unit).toPrecision(6));
}
