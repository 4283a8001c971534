import { HttpErrorResponse } from '@angular/common/http';

/** Why a call has failed, as the back end tells it. */
export interface Reason {
  code?: number;
  name?: string;
  message: string;
  data?: Record<string, unknown>;
}

/** What is said of every call that was not answered, whether it was sent or not. */
export const UNREACHABLE = 'The service can not be reached at the moment';
/** Trying again doesn't help after a new release, which has given the script another name. */
const NOT_LOADED = 'This part could not be loaded. Please reload the page.';

/** The back end's own words; the same ones for all calls that it did not answer. */
export function reasonOf(error: unknown, otherwise = 'Something went wrong'): Reason {
  if (error instanceof HttpErrorResponse) {
    // Without a status, the browser's own error stands there; a proxy answers with a page.
    const isTold = error.status && error.error?.message && !isPage(error.error.message);
    return isTold ? (error.error as Reason) : { message: UNREACHABLE };
  }
  const reason = (error ?? {}) as Partial<Reason>;
  if (reason.message === UNREACHABLE) return { message: UNREACHABLE };
  if (isMissingScript(error)) return { message: NOT_LOADED };
  return { ...reason, message: (!isPage(reason.message) && reason.message) || otherwise };
}

/** Whether it is markup, which says nothing to a reader. */
function isPage(message: unknown): boolean {
  return /^\s*<[!a-z]/i.test(String(message));
}

/** Whether a part of the client could not be loaded; each browser has its own words for that. */
export function isMissingScript(error: unknown): boolean {
  return error instanceof TypeError && /dynamically imported module|Importing a module/.test(error.message);
}

/** Whether a write went out and only its answer is missing: then it may have been carried out. */
export function wasSent(error: unknown): boolean {
  if (error instanceof HttpErrorResponse) return reasonOf(error).message === UNREACHABLE;
  return !!(error as { sent?: boolean } | undefined)?.sent;
}

export function messageOf(error: unknown, otherwise?: string): string {
  return reasonOf(error, otherwise).message;
}
