import { afterNextRender, inject, Service } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';

export interface ConfirmationButton {
  show?: boolean;
  label: string;
}

export interface Confirmation {
  title: string;
  /** May hold simple markup, which is cleaned before it is shown. */
  message?: string;
  icon?: { name: string; tone?: 'neutral' | 'info' | 'warning' | 'danger' };
  confirm?: ConfirmationButton & { danger?: boolean };
  cancel?: ConfirmationButton;
  /** Whether a click outside or Escape closes the dialog, as a cancel. Saying so also gives it a button to close. */
  dismissible?: boolean;
}

/** What the dialog shows. Its message describes it to whom it is read out. */
export interface Question extends Confirmation {
  messageId: string;
}

const loadDialog = () => import('./confirmation-dialog.component');

/** Asks before something that is hard to undo, and tells what needs to be read before going on. */
@Service()
export class ConfirmationService {
  private readonly dialogs = inject(MatDialog);
  private readonly open = new Set<string>();
  private asked = 0;

  constructor() {
    // Ready before it is needed: it also tells of writes that failed because the connection is gone.
    afterNextRender(() => void loadDialog().catch(() => undefined));
  }

  /** Resolves with whether the user has confirmed. Whoever presses twice is asked once: the second press confirms nothing. */
  async ask(confirmation: Confirmation): Promise<boolean> {
    const question = JSON.stringify(confirmation);
    if (this.open.has(question)) return false;
    this.open.add(question);
    try {
      return await this.show(confirmation);
    } finally {
      this.open.delete(question);
    }
  }

  private async show(confirmation: Confirmation): Promise<boolean> {
    const { ConfirmationDialogComponent } = await loadDialog();
    const messageId = `question-${++this.asked}`;
    const dialog = this.dialogs.open(ConfirmationDialogComponent, {
      data: { ...confirmation, messageId } satisfies Question,
      role: 'alertdialog',
      ariaDescribedBy: confirmation.message ? messageId : null,
      width: '28rem',
      maxWidth: 'calc(100vw - 2rem)',
      disableClose: confirmation.dismissible === false,
      autoFocus: 'dialog',
    });
    return (await firstValueFrom(dialog.afterClosed())) === 'confirmed';
  }
}
