const SIGNALS = ['entry', 'exit'];
const EVERYTHING = [
  ...SIGNALS,
  ...['entryFill', 'entryCancel', 'exitFill', 'exitCancel', 'status', 'warning', 'startup'],
  ...['protectionTrigger', 'strategyMsg', 'dailyReport', 'backtest', 'hyperopt', 'system'],
];
const PRESETS = new Map<unknown, string[]>([
  ['relevant', SIGNALS],
  ['everything', EVERYTHING],
]);

/** What newcomers are told by email and push; the other channels keep what is usual there. */
export function presetNotifications(preset: unknown): Record<string, Record<string, boolean>> | undefined {
  const events = PRESETS.get(preset);
  if (!events) return undefined;
  const channel = {
    enabled: true,
    ...Object.fromEntries(EVERYTHING.map((event) => [event, events.includes(event)])),
  };
  return { email: channel, push: channel };
}
