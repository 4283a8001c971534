import { isPlatformBrowser } from '@angular/common';
import { inject, PLATFORM_ID, Service } from '@angular/core';
import type { MessagePayload, Messaging } from 'firebase/messaging';
import { Observable } from 'rxjs';
import { environment } from '../../core/environment';
import { isNativePlatform } from '../../phone/platform';

/**
 * Push messages in a browser. The library is loaded when somebody first asks, and only in a deployment
 * that has a messaging project; phones have push messages of their own.
 */
@Service()
export class PushMessagingService {
  readonly available =
    isPlatformBrowser(inject(PLATFORM_ID)) &&
    !isNativePlatform() &&
    !!environment.pushMessaging.projectId &&
    'serviceWorker' in navigator;

  private project?: Promise<Messaging>;

  /** This browser's address for push messages, after the user has agreed; rejects when there is none. */
  async getToken(): Promise<string> {
    const [messaging, { getToken }] = await Promise.all([this.open(), import('./web-push')]);
    const serviceWorkerRegistration = await navigator.serviceWorker.register(
      'assets/push-messaging/worker.js',
    );
    const { vapidKey } = environment.pushMessaging;
    return getToken(messaging, { vapidKey, serviceWorkerRegistration });
  }

  /** Messages that come while the page is in front. */
  watch(): Observable<MessagePayload> {
    return new Observable((subscriber) => {
      Promise.all([this.open(), import('./web-push')]).then(
        ([messaging, { onMessage }]) =>
          subscriber.add(onMessage(messaging, (message) => subscriber.next(message))),
        (error: unknown) => subscriber.error(error),
      );
    });
  }

  private open(): Promise<Messaging> {
    return (this.project ??= this.initialise());
  }

  private async initialise(): Promise<Messaging> {
    if (!this.available) throw new Error('This deployment or browser has no push messages');
    const { getMessaging, initializeApp, isSupported } = await import('./web-push');
    if (!(await isSupported())) throw new Error('This browser has no push messages');
    return getMessaging(initializeApp(environment.pushMessaging));
  }
}
