/*
 * Describes the notification channels and events for the screen, and builds the form with a switch
 * for each channel and field. The keys come from the records module, while the labels, icons and
 * headings are added here. The form is nested: first the channel, then the field, as in the
 * preferences it is filled from.
 */
import { FormControl, FormGroup } from '@angular/forms';
import {
  CHANNEL_FIELDS,
  NotificationEventKeys,
  type ChannelField,
  type ChannelKey,
  type NotificationEventKey,
  type NotificationPreferences,
} from '../../records/notifications';

/**
 * The form gets its groups from this list, so a channel that is missing here would have no
 * switches either.
 */
export const CHANNELS: readonly { key: ChannelKey; label: string; icon: string; description: string }[] = [
  {
    key: 'email',
    label: 'Email',
    icon: 'heroicons_outline:envelope',
    description: 'Receive notifications via email',
  },
  {
    key: 'push',
    label: 'Push',
    icon: 'heroicons_outline:device-phone-mobile',
    description: 'Browser and mobile push notifications',
  },
  {
    key: 'telegram',
    label: 'Telegram',
    icon: 'feather:send',
    description: 'Receive notifications on Telegram',
  },
  {
    key: 'inApp',
    label: 'In-App',
    icon: 'heroicons_outline:bell',
    description: 'Notifications inside the app',
  },
];

/** Every event's place on the screen. */
const EVENTS: Record<NotificationEventKey, [group: string, label: string, description: string]> = {
  entry: ['Trade Events', 'Trade Entry', 'When a trade entry order is placed'],
  entryFill: ['Trade Events', 'Trade Entry Filled', 'When a trade entry order is filled'],
  entryCancel: ['Trade Events', 'Trade Entry Cancelled', 'When a trade entry order is cancelled'],
  exit: ['Trade Events', 'Trade Exit', 'When a trade exit order is placed'],
  exitFill: ['Trade Events', 'Trade Exit Filled', 'When a trade exit order is filled'],
  exitCancel: ['Trade Events', 'Trade Exit Cancelled', 'When a trade exit order is cancelled'],
  status: ['System Events', 'Bot Status', 'Bot status updates (running, paused, stopped)'],
  warning: ['System Events', 'Warnings', 'Warning messages from your bots'],
  startup: ['System Events', 'Bot Startup', 'When a bot starts up'],
  protectionTrigger: ['System Events', 'Protection Triggered', 'When a trading protection is triggered'],
  strategyMsg: ['System Events', 'Strategy Messages', 'Custom messages from your strategy'],
  dailyReport: ['Reports', 'Daily Report', 'Daily performance summary'],
  backtest: ['Reports', 'Backtest', 'Backtest completion notifications'],
  hyperopt: ['Reports', 'Hyperopt', 'Hyperopt optimization notifications'],
  system: ['System Events', 'System', 'System-level notifications'],
};

/**
 * The headings here set the order of the groups, and `NotificationEventKeys` sets the order within
 * each; the order of the `EVENTS` table doesn't matter. A heading must be spelled the same in both
 * places, since an event whose heading isn't in this list would be left out without an error.
 */
export const EVENT_GROUPS = ['Trade Events', 'System Events', 'Reports'].map((heading) => ({
  heading,
  events: NotificationEventKeys.filter((key) => EVENTS[key][0] === heading).map((key) => {
    const [, label, description] = EVENTS[key];
    return { key, label, description };
  }),
}));

/**
 * One switch for each field of a channel, the same set for all channels.
 */
type ChannelGroup = FormGroup<Record<ChannelField, FormControl<boolean>>>;

/**
 * Expects complete preferences: every channel is read without a check, so a missing one would
 * throw. `completePreferences` fills such gaps beforehand.
 */
export function notificationsForm(preferences: NotificationPreferences) {
  const controls = CHANNELS.map(({ key }): [ChannelKey, ChannelGroup] => {
    // With `nonNullable` a reset returns a switch to the value it was built with instead of null,
    // so its type stays a plain boolean.
    const fields = CHANNEL_FIELDS.map((field) => [
      field,
      new FormControl(preferences[key][field], { nonNullable: true }),
    ]);
    return [key, new FormGroup(Object.fromEntries(fields))];
  });
  // `Object.fromEntries` forgets which keys it was given. The cast puts them back, and holds only
  // as long as `CHANNELS` names every channel key.
  return new FormGroup(Object.fromEntries(controls) as Record<ChannelKey, ChannelGroup>);
}
