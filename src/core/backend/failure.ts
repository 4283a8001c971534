import { HttpErrorResponse } from '@angular/common/http';

/** What to tell the user of a failed call: the back end's own words, if it was reached. */
export function messageOf(error: unknown): string {
  if (error instanceof HttpErrorResponse) {
    return error.status ? messageOf(error.error) : 'The service could not be reached';
  }
  return (error as Partial<Error> | null)?.message || 'Something went wrong';
}
