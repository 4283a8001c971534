import { NotificationEventKeys, type NotificationEventKey } from '../../src/records/notifications.ts';

const PRESETS = new Map<unknown, readonly NotificationEventKey[]>([
  ['relevant', ['entry', 'exit']],
  ['everything', NotificationEventKeys],
]);

/** What newcomers are told by email and push; the other channels keep what is usual there. */
export function presetNotifications(preset: unknown): Record<string, Record<string, boolean>> | undefined {
  const events = PRESETS.get(preset);
  if (!events) return undefined;
  const channel = {
    enabled: true,
    ...Object.fromEntries(NotificationEventKeys.map((event) => [event, events.includes(event)])),
  };
  return { email: channel, push: channel };
}
