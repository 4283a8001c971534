/** "Did you know?" */
export const overviewTips = [
  'Backtests replay your strategy on real past data — use them to validate before risking real money.',
  'Hyperopt tests thousands of parameter combos for you — let it optimize while you focus on the logic.',
  'Indicators spot momentum and reversals — combine a few to filter out noise and catch better entries.',
  'A stoploss caps your downside automatically — set one to protect your capital on every trade.',
  'Trailing stops follow the price up — use them to ride trends without giving back all your gains.',
  'Shorter intervals mean faster signals but more noise — pick the timeframe that fits your style.',
  'Stacking indicators reduces false signals — use two or three together for stronger confirmation.',
  'Minimal ROI closes trades at a target profit — set it to take gains before the market reverses.',
  'Max open trades limits your exposure — keep it low to manage risk across volatile markets.',
  'The Changes tab logs every edit — use it to compare versions and roll back if something breaks.',
  'Run a quick backtest after every change — it takes seconds and can save you from costly mistakes.',
  '"Ignore ROI If Entry" holds trades open while the signal is strong — useful for trending markets.',
  'Startup candles warm up your indicators — set enough so they produce reliable signals from the start.',
  'Sell Profit Only blocks loss-making sell signals — enable it to ensure exits are always in the green.',
  'Tweaking indicator parameters changes everything — experiment with values and backtest each variation.',
  'Try different date ranges in backtests — a strategy that works in one market may fail in another.',
  'Tight buy rules mean fewer but better entries — refine conditions to avoid low-quality trades.',
  'Well-tuned sell rules lock in gains — balance between exiting early and maximizing winners.',
  'AND/OR groups let you build layered logic — use them to match precise market setups.',
  'Diversify across strategies — if one underperforms, others can keep your portfolio on track.',
];

/** Any tip but the one that is shown. */
export function drawTip(shown?: string): string {
  // Tips are compared by their exact text, so a `shown` that is missing or matches no tip takes
  // nothing out and all 20 stay in the draw. The filter builds a new array, which leaves the
  // exported list as it is for other readers.
  const others = overviewTips.filter((tip) => tip !== shown);
  // `Math.random()` stays below 1, so the index runs from 0 to `others.length - 1` and never past
  // the end. With one tip shown, 19 are left, and a draw of 0.5 gives 9.5, hence index 9. The list
  // has to hold at least two different tips: if the shown one were the only one, `others` would be
  // empty and the result `undefined`, in spite of the declared `string`.
  return others[Math.floor(Math.random() * others.length)];
}
