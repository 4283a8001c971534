import { inject, Service } from '@angular/core';
import { DEVICE_KEY } from '../../../core/session/auth.service';
import { UserService } from '../../../core/session/user.service';
import { LoggerService } from '../../../kit/logger/logger.service';
import { remember } from '../../../kit/storage/remembered';
import { isNativePlatform, platform } from '../../../phone/platform';
import { PushMessagingService } from '../../startup/push-messaging.service';

type Announce = (title?: string, text?: string) => void;

/**
 * Saves this device's address for push messages with the user. Does nothing where there are none, and
 * a failure is only logged: everything else works without them.
 */
@Service()
export class PushRegistration {
  private readonly users = inject(UserService);
  private readonly web = inject(PushMessagingService);
  private readonly logger = inject(LoggerService);

  private announce: Announce = () => undefined;
  private listening = false;
  private hasAsked = false;
  private token = '';
  /** The user and the token that were saved last. */
  private saved = '';

  /** Begins once; a later caller only takes over the notices, and a new user gets the token that is known. */
  start(announce: Announce): void {
    this.announce = announce;
    if (this.listening) {
      void this.save(this.token);
      return;
    }
    this.listening = true;
    if (isNativePlatform()) void this.registerPhone();
    if (!this.web.available) return;
    void this.registerBrowser();
    this.web.watch().subscribe({
      next: (message) => this.logger.info('Message received. ', message),
      error: (error) => this.logger.error('Push messages stopped', error),
    });
  }

  /** For a press on the bell: Safari and Firefox show the question only after one, not as the page starts. */
  async ask(): Promise<void> {
    if (this.hasAsked || !this.web.available || globalThis.Notification?.permission !== 'default') return;
    this.hasAsked = true;
    if ((await Notification.requestPermission()) === 'granted') await this.registerBrowser();
  }

  private async registerPhone(): Promise<void> {
    try {
      const { registerForPush } = await import('../../../phone/push-notifications');
      this.logger.trace('Requesting PushNotifications');
      const agreed = await registerForPush({
        registered: (token) => {
          this.logger.info('Push registration success');
          void this.save(token);
        },
        failed: (error) => this.logger.error(`Error on registration: ${JSON.stringify(error)}`),
        received: (message) => {
          this.logger.info('Push received', message);
          this.announce(message.title, message.body);
        },
        tapped: (action) => this.logger.info('Push action performed', action),
      });
      if (!agreed) this.logger.error('Error receiving push token', agreed);
    } catch (error) {
      this.logger.error('Error receiving push token', error);
    }
  }

  private async registerBrowser(): Promise<void> {
    try {
      const token = await this.web.getToken();
      if (token) {
        this.logger.info('Web push token');
        await this.save(token);
      } else {
        this.logger.info('No registration token available. Request permission to generate one.');
      }
    } catch (error) {
      this.logger.error('An error occurred while retrieving token. ', error);
    }
  }

  private async save(token: string): Promise<void> {
    this.token = token;
    const { user } = this.users;
    if (!token || !user || this.saved === user._id + token) return;
    this.saved = user._id + token;
    const push = { [platform()]: token };
    remember(DEVICE_KEY, push);
    try {
      await this.users.update({ _id: user._id, push });
      this.logger.info(`User updated with token for ${platform()}`);
    } catch (error) {
      this.saved = '';
      this.logger.error('Error updating user', error);
    }
  }
}
