/** "Did you know?" */
export const overviewTips = [
  'Dry Run mode lets you test strategies without risking real money. Enable it when experimenting with new configurations.',
  'The "Max Open Trades" setting limits how many positions the bot can hold at once, helping you manage risk exposure.',
  'Regularly check your open trades and closed performance to spot trends and adjust your strategy accordingly.',
  'The Weekly Report chart shows your trading activity over the last 7 days — look for patterns in profitable days.',
  'Hourly Performance charts reveal which hours of the day your strategy performs best, helping you optimize timing.',
  "A high win rate doesn't always mean high profit — also consider average profit per trade and total volume.",
  'Keeping your bot running consistently helps capture more trading opportunities that may only appear briefly.',
  'Use the Wallet tab to monitor your balance and ensure you have sufficient funds for new trades.',
  'The Filters tab lets you control which trading pairs are active — use it to exclude volatile or low-volume pairs.',
  'Check the Events tab regularly to understand why trades were opened, closed, or skipped by the strategy.',
];

/**
 * Picks one tip by chance, without remembering the last one, so two calls in a row may return the
 * same text.
 */
export function drawTip(): string {
  // Math.random stays below 1, so the index never reaches the length: with ten tips, 0.37 gives
  // index 3 and 0.99 gives 9. The list must keep at least one tip, or the result would be
  // undefined despite the declared string.
  return overviewTips[Math.floor(Math.random() * overviewTips.length)];
}
