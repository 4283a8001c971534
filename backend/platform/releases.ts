/** Every release since the first one, the newest first. */
export const releases = [
  release('1.9.1', '2026-12-16', {
    fixes: [
      'exchanges: A download that follows another keeps the candles in between',
      'notifications: "Mark all as read" reaches the messages that are not loaded yet',
    ],
  }),
  release('1.9.0', '2026-12-02', {
    features: [
      'research: Compare the strategies of one session over all its iterations',
      'research: Sessions go on by themselves after a lost connection',
      'reports: A storage report shows what the candles of each exchange account take up',
    ],
    performance: ['traders: Trade lists with thousands of rows open at once'],
  }),
  release('1.8.2', '2026-11-18', {
    fixes: ['traders: A forced exit closes the trade once, however often it is asked for'],
  }),
  release('1.8.1', '2026-11-09', {
    fixes: [
      'tax: Fees paid in a third currency count in the summary',
      'exchanges: Balances follow the display currency of the account',
    ],
  }),
  release('1.8.0', '2026-10-28', {
    features: [
      'copilot: With supervised mode on, it recommends what to do, and waits for your approval',
      'agents: Triggers start an agent when a trade closes or a run ends',
    ],
    fixes: ['dashboard: The candle chart keeps its place while new candles arrive'],
  }),
  release('1.7.0', '2026-10-07', {
    features: [
      'exchanges: Import transactions, ledger and deposits, and pause an import at any time',
      'tax: Summaries by year',
    ],
    documentation: ['A guide to the API keys of exchanges'],
  }),
  release('1.6.1', '2026-09-21', {
    fixes: ['strategies: The values of the trailing stop are checked before saving'],
  }),
  release('1.6.0', '2026-09-09', {
    features: [
      'extensions: Build your own from an OpenAPI document and publish it',
      'strategies: A history of changes, with what was there before',
    ],
    performance: ['backtests: Runs over several years take about a third less time'],
  }),
  release('1.5.0', '2026-08-12', {
    features: [
      'onboarding: From the first exchange to a running dry-run trader in five steps',
      'settings: Choose which events reach you, and by which channel',
    ],
  }),
  release('1.4.0', '2026-07-15', {
    features: [
      'optimization: Search the parameters of a strategy and take over the best result',
      'optimization: Missing candles are found and downloaded before a run starts',
    ],
    fixes: ['traders: Locked pairs show when they are free again'],
  }),
  release('1.3.0', '2026-06-10', {
    features: ['advisor: Ask research questions and follow the work on the answer'],
  }),
  release('1.2.0', '2026-05-13', {
    features: [
      'dashboard: Market mood, dominance and news beside your traders',
      'settings: 32 display currencies and every time zone',
    ],
    fixes: ['sign-in: A session that ended leads back to the page where you were'],
  }),
  release('1.1.0', '2026-04-15', {
    features: ['strategies: Templates for careful, balanced and bold trading'],
    security: ['Credentials of exchange accounts can be replaced but never read'],
  }),
  release('1.0.0', '2026-03-18', {
    features: [
      'strategies: Build entry and exit rules from technical indicators',
      'backtests: Try a strategy on historical candles',
      'traders: Run a strategy live or as a dry run',
    ],
  }),
];

/** Changes are written "scope: message", and the version tells the kind of release. */
function release(version: string, releaseDate: string, changes: Record<string, string[]>) {
  const [, minor, patch] = version.split('.');
  return {
    version,
    releaseDate,
    releaseType: patch !== '0' ? 'patch' : minor !== '0' ? 'minor' : 'major',
    sections: Object.entries(changes).map(([type, texts]) => ({
      type,
      commits: texts.map((text) => {
        const [, scope, message = text] = /^([a-z-]+): (.*)$/.exec(text) ?? [];
        return { ...(scope && { scope }), message };
      }),
    })),
  };
}
