import { inject, Service } from '@angular/core';
import { ConfirmationService, type Confirmation } from '../../kit/confirmation/confirmation.service';
import { escapeMarkup } from '../../kit/confirmation/escape-markup';
import { LoggerService } from '../../kit/logger/logger.service';
import { SnackBarService } from '../appearance/snack-bar.service';
import { reasonOf } from '../backend/failure';

/** Tells the user what came of something they have asked for. */
@Service()
export class NoticesService {
  private readonly bar = inject(SnackBarService);
  private readonly questions = inject(ConfirmationService);
  private readonly logger = inject(LoggerService);

  done(message: string): void {
    this.tell(message, 'success', 3000);
  }

  /** Says what did not work, and why. */
  failed(what: string, error: unknown): void {
    this.logger.error(what, error);
    this.tell(`${what}. ${reasonOf(error).message}`, 'error', 5000);
  }

  /**
   * Shows why something was refused until it has been read. There can be a way out beside "Ok": resolves
   * with whether the user has taken it.
   */
  refused(error: unknown, wayOut: Confirmation['confirm'] = { show: false, label: '' }): Promise<boolean> {
    const { code, name, message } = reasonOf(error);
    return this.questions.ask({
      title: ['Error', code, name && `(${name})`].filter((part) => !!part).join(' '),
      message: escapeMarkup(message),
      icon: { name: 'heroicons_outline:exclamation', tone: 'warning' },
      confirm: wayOut,
      cancel: { label: 'Ok' },
      dismissible: true,
    });
  }

  /** Takes back the notice that stands there: something new begins, for which it doesn't hold. */
  withdraw(): void {
    this.bar.dismiss();
  }

  /** For notices with a time or a tone of their own. */
  tell(message: string, tone: 'success' | 'error' | 'info' | 'warning', duration: number): void {
    void this.bar.open(message, '', 'right', 'bottom', `snack-${tone}`, duration);
  }
}
