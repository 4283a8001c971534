/*
 * Checks the defaults of each channel, how saved choices are laid over them, and that the system
 * notices close both their group and the list of keys.
 */
import { completePreferences, NotificationEventKeys } from '../../records/notifications';
import { EVENT_GROUPS, notificationsForm } from './notification-preferences';

/**
 * The names of the switches that are on, in the object's own order, which the comparisons below
 * check as well.
 */
const chosen = (channel: Record<string, boolean>) => Object.keys(channel).filter((key) => channel[key]);

it('gives a new user what is usual for each channel', () => {
  const { email, push, telegram, inApp } = completePreferences();
  const everywhere = ['entryFill', 'exitFill', 'status', 'warning', 'protectionTrigger'];
  expect(chosen(telegram)).toEqual(everywhere);
  expect(chosen(push)).toEqual(['enabled', ...everywhere, 'backtest', 'hyperopt', 'system']);
  expect(chosen(email)).toEqual(['enabled', ...everywhere, 'dailyReport', 'backtest', 'hyperopt', 'system']);
  expect(chosen(inApp)).toEqual(['enabled', ...NotificationEventKeys]);
});

// Only two switches of one channel are saved. The other email switches and the whole push channel
// must come out as the defaults.
it('keeps what was switched off, and completes the rest', () => {
  const saved = { email: { enabled: false, status: false } };
  const { email, push } = notificationsForm(completePreferences(saved)).getRawValue();
  expect(email).toEqual({ ...completePreferences().email, enabled: false, status: false });
  expect(push).toEqual(completePreferences().push);
});

it('lists the system notices last in their group', () => {
  const groups = EVENT_GROUPS.map(({ events }) => events.map(({ key }) => key));
  expect(groups[1].at(-1)).toBe('system');
  expect(NotificationEventKeys.at(-1)).toBe('system');
});
