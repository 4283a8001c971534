import type { ActionPerformed, PushNotificationSchema } from '@capacitor/push-notifications';

interface Listeners {
  /** The phone's address for push messages. */
  registered(token: string): void;
  failed(error: unknown): void;
  /** A message came while the application is in front. */
  received(message: PushNotificationSchema): void;
  tapped(message: ActionPerformed): void;
}

/** Asks the user for push messages and registers the phone for them; says whether the user agreed. */
export async function registerForPush(listeners: Listeners): Promise<boolean> {
  const { PushNotifications } = await import('@capacitor/push-notifications');
  await Promise.all([
    PushNotifications.addListener('registration', ({ value }) => listeners.registered(value)),
    PushNotifications.addListener('registrationError', ({ error }) => listeners.failed(error)),
    PushNotifications.addListener('pushNotificationReceived', (message) => listeners.received(message)),
    PushNotifications.addListener('pushNotificationActionPerformed', (message) => listeners.tapped(message)),
  ]);
  const { receive } = await PushNotifications.requestPermissions();
  if (receive !== 'granted') return false;
  await PushNotifications.register();
  return true;
}

export async function unregisterFromPush(): Promise<void> {
  const { PushNotifications } = await import('@capacitor/push-notifications');
  await PushNotifications.unregister();
}
