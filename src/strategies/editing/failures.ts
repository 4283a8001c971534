import { HttpErrorResponse } from '@angular/common/http';
import { messageOf } from '../../core/backend/failure';
import type { Confirmation } from '../../kit/confirmation/confirmation.service';
import { escapeMarkup } from '../../kit/confirmation/escape-markup';

interface ErrorRecord {
  message?: string;
  code?: number;
  data?: unknown;
  errors?: unknown;
}

const TOLD = {
  icon: { name: 'heroicons_outline:exclamation-triangle', tone: 'warning' },
  dismissible: true,
} as const;

/** The dialog after a save that was refused or did not arrive. */
export function saveFailure(error: unknown): Confirmation {
  const { message, code, data, errors } = recordOf(error);
  const status = error instanceof HttpErrorResponse ? error.status : 0;
  const details = [data, errors].find((part) => part && Object.keys(part).length);
  const reason = message ? '' : escapeMarkup(messageOf(error)); // not yet in the title
  return {
    ...TOLD,
    title: `${message ?? 'An unknown error occurred'} (Code ${code ?? (status || 400)})`,
    message: details ? `<pre>${escapeMarkup(JSON.stringify(details, null, 2))}</pre>` : reason,
    confirm: { show: false, label: '' },
    cancel: { label: 'Ok' },
  };
}

/** The dialog after a template that could not be taken over. */
export function templateFailure(error: unknown): Confirmation {
  const { message, code, errors } = recordOf(error);
  const parts = [message, errors && JSON.stringify(errors, null, 2)].filter((part) => !!part);
  return {
    ...TOLD,
    title: `Error ${code ?? ''}`.trim(),
    message: (parts.length ? parts : [messageOf(error)])
      .map((part) => escapeMarkup(String(part)))
      .join('<br>'),
    confirm: { show: false, label: '' },
    cancel: { label: 'Dismiss' },
  };
}

/** What the back end has answered; nothing when it was not reached. */
function recordOf(error: unknown): ErrorRecord {
  if (!(error instanceof HttpErrorResponse))
    return (error as ErrorRecord)?.code ? (error as ErrorRecord) : {};
  return error.status && typeof error.error === 'object' ? ((error.error ?? {}) as ErrorRecord) : {};
}
