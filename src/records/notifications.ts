/** All that a user can be told about, in the order in which the choices are stored. */
export const NotificationEventKeys = [
  'entry',
  'entryFill',
  'entryCancel',
  'exit',
  'exitFill',
  'exitCancel',
  'status',
  'warning',
  'startup',
  'protectionTrigger',
  'strategyMsg',
  'dailyReport',
  'backtest',
  'hyperopt',
  'system',
] as const;

export type NotificationEventKey = (typeof NotificationEventKeys)[number];
export type ChannelKey = 'email' | 'push' | 'telegram' | 'inApp';
export type ChannelField = 'enabled' | NotificationEventKey;
export type ChannelPreferences = Record<ChannelField, boolean>;
/** What a user gets where; as it is saved, any of it may be missing. */
export type NotificationPreferences = Record<ChannelKey, ChannelPreferences>;

export const CHANNEL_FIELDS: readonly ChannelField[] = ['enabled', ...NotificationEventKeys];

const IMPORTANT: ChannelField[] = ['entryFill', 'exitFill', 'status', 'warning', 'protectionTrigger'];

/** What goes out on a channel until the user has chosen. */
export const ChannelDefaults: NotificationPreferences = {
  email: only('enabled', ...IMPORTANT, 'dailyReport', 'backtest', 'hyperopt', 'system'),
  push: only('enabled', ...IMPORTANT, 'backtest', 'hyperopt', 'system'),
  telegram: only(...IMPORTANT),
  inApp: only(...CHANNEL_FIELDS),
};

function only(...fields: ChannelField[]): ChannelPreferences {
  return Object.fromEntries(
    CHANNEL_FIELDS.map((field) => [field, fields.includes(field)]),
  ) as ChannelPreferences;
}

/** The saved choice, completed with what is usual for each channel. */
export function completePreferences(
  saved?: Partial<Record<string, Partial<Record<string, boolean>>>> | null,
): NotificationPreferences {
  const channels = Object.entries(ChannelDefaults).map(([key, usual]) => [
    key,
    Object.fromEntries(CHANNEL_FIELDS.map((field) => [field, saved?.[key]?.[field] ?? usual[field]])),
  ]);
  return Object.fromEntries(channels) as NotificationPreferences;
}
