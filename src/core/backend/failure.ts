import { HttpErrorResponse } from '@angular/common/http';

/** Why a call has failed, as the back end tells it. */
export interface Reason {
  code?: number;
  name?: string;
  message: string;
}

const UNREACHABLE = { message: 'The service can not be reached at the moment' };
/** How the socket ends calls whose answer it has given up. */
const LOST = ['socket has been disconnected', 'operation has timed out'];

/** The back end's own words; the same ones for all calls that it did not answer. */
export function reasonOf(error: unknown, otherwise = 'Something went wrong'): Reason {
  if (error instanceof HttpErrorResponse) {
    // Without a status, the browser's own error stands there; a proxy answers with a page.
    return error.status && error.error?.message ? (error.error as Reason) : UNREACHABLE;
  }
  const reason = (error ?? {}) as Partial<Reason>;
  if (LOST.includes(reason.message ?? '')) return UNREACHABLE;
  return { ...reason, message: reason.message || otherwise };
}

export function messageOf(error: unknown, otherwise?: string): string {
  return reasonOf(error, otherwise).message;
}
