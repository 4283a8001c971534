/*
 * Links the user's Telegram account and unlinks it, and shows how that went. Linking asks for a
 * sign-in in a popup and posts the result to the back end; unlinking sends a removal. Both end in
 * `show` on success or `tellFailure` on an error. The link and the name shown follow the user's
 * record, but an answer overrides them at once, and `show` then asks for the record again.
 */
import { Component, inject, linkedSignal, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { firstValueFrom } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import type { User } from '../../records/user';
import { UserService } from '../../core/session/user.service';
import { OutcomeComponent, type Outcome } from '../../kit/alert/outcome.component';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { LoggerService } from '../../kit/logger/logger.service';
import { askTelegram, botFor, type TelegramLogin } from './telegram-popup';

/** The user's account at the messenger, where the supervisor can be talked to. */
@Component({
  selector: 'telegram-link',
  imports: [BusyDirective, MatButton, MatIcon, MatProgressSpinner, OutcomeComponent],
  templateUrl: './telegram-link.component.html',
  host: { class: 'block' },
})
export class TelegramLinkComponent {
  private readonly users = inject(UserService);
  private readonly queries = inject(QueryService);
  private readonly logger = inject(LoggerService);

  private readonly user = this.users._userSignal;
  /** Changed by an answer until the next record of the user arrives, which knows better. */
  protected readonly telegramLinked = linkedSignal<User | undefined, boolean>({
    source: this.user,
    // Runs again whenever the user signal changes, and that throws away the value set by `show`.
    computation: (user) => !!user?.telegramId,
  });
  protected readonly telegramUsername = linkedSignal<User | undefined, string | undefined>({
    source: this.user,
    computation: (user) => user?.telegramUsername,
  });
  protected readonly telegramLoading = signal(false);
  protected readonly telegramAlert = signal<Outcome | null>(null);

  protected async linkTelegram(): Promise<void> {
    // The bot depends on the address the page was opened at. Without one there is nothing to sign
    // in with, so no window is opened.
    const bot = botFor(location.hostname);
    if (!bot) {
      this.telegramAlert.set({ type: 'error', message: 'Telegram bot not configured' });
      return;
    }
    this.telegramLoading.set(true);
    this.telegramAlert.set(null);
    // Waits as long as the popup is open. Closing it without a sign-in gives undefined, which ends
    // the loading without any message.
    const login = await askTelegram(bot);
    if (login) await this.completeTelegramLink(login);
    this.telegramLoading.set(false);
  }

  protected async unlinkTelegram(): Promise<void> {
    this.telegramLoading.set(true);
    this.telegramAlert.set(null);
    try {
      // The null id means that no single record is named in the request.
      await this.queries.service('telegram/link').remove(null);
      this.show(undefined, false, 'Telegram account unlinked.');
    } catch (error) {
      this.tellFailure(error, 'Failed to unlink Telegram');
    }
    // Reached after a failure as well, because the catch above doesn't throw again; otherwise the
    // spinner would go on.
    this.telegramLoading.set(false);
  }

  /**
   * Catches its own errors, so `linkTelegram` gets to switch the loading off in either case.
   */
  private async completeTelegramLink(login: TelegramLogin): Promise<void> {
    try {
      const answer = await this.queries
        .service('telegram/link')
        .create<{ telegramUsername?: string } | undefined>(login);
      // The back end's name goes before the one from the popup, which fills in when the answer is
      // empty or has no name.
      const username = answer?.telegramUsername ?? login.username;
      this.show(username, true, 'Telegram account linked successfully!');
    } catch (error) {
      this.tellFailure(error, 'Failed to link Telegram account');
    }
  }

  private show(username: string | undefined, linked: boolean, message: string): void {
    this.telegramLinked.set(linked);
    this.telegramUsername.set(username);
    this.telegramAlert.set({ type: 'success', message });
    // Not awaited: the link has already been changed, so a failed reload is only logged and the
    // success message stays.
    firstValueFrom(this.users.get()).catch((error) =>
      this.logger.error('Could not load the user again', error),
    );
  }

  private tellFailure(error: unknown, otherwise: string): void {
    this.logger.error(otherwise, error);
    // `||` rather than `??`, so that an empty message is replaced too. The optional chaining
    // covers a thrown null or undefined.
    const message = (error as Partial<Error> | null)?.message || otherwise;
    this.telegramAlert.set({ type: 'error', message });
  }
}
