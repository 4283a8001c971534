import { HttpErrorResponse } from '@angular/common/http';
import type { Confirmation } from '../../kit/confirmation/confirmation.service';
import { escapeMarkup } from '../../kit/confirmation/escape-markup';

interface ErrorRecord {
  code?: number;
  name?: string;
  message?: string;
}

/** What the back end has said to a write; nothing when it was not reached. */
export function serverError(error: unknown): ErrorRecord {
  if (!(error instanceof HttpErrorResponse)) return (error ?? {}) as ErrorRecord;
  const said = error.error as ErrorRecord | null;
  return said?.message ? said : { message: 'The service can not be reached at the moment' };
}

/** The dialog that tells why something was refused. */
export function refusal(error: unknown, confirm: Confirmation['confirm']): Confirmation {
  const { code, name, message = 'Something went wrong' } = serverError(error);
  return {
    title: ['Error', code, name && `(${name})`].filter((part) => !!part).join(' '),
    message: escapeMarkup(message),
    icon: { name: 'heroicons_outline:exclamation-triangle', tone: 'warning' },
    confirm,
    cancel: { label: 'Ok' },
    dismissible: true,
  };
}
