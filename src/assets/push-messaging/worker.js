// Push messages of the browser: an open window shows them itself, otherwise the system does.
// The library in the page knows messages by the two marks that are added here.

self.addEventListener('push', (event) => event.waitUntil(receive(event.data?.json() ?? {})));

self.addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(open(event.notification.data));
});

async function receive(message) {
  const windows = await self.clients.matchAll({ type: 'window', includeUncontrolled: true });
  if (windows.some(({ visibilityState }) => visibilityState === 'visible')) {
    const marked = { ...message, isFirebaseMessaging: true, messageType: 'push-received' };
    for (const window of windows) window.postMessage(marked);
    return;
  }
  const { notification, fcmOptions } = message;
  if (!notification) return;
  const data = fcmOptions?.link ?? notification.click_action ?? '/';
  await self.registration.showNotification(notification.title ?? 'Zentaro', { ...notification, data });
}

async function open(link) {
  const { origin, href } = new URL(link, self.location.origin);
  if (origin === self.location.origin) await self.clients.openWindow(href);
}
