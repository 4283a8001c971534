import { ErrorHandler, Service } from '@angular/core';
import { ReplaySubject } from 'rxjs';

/** So many are kept for whoever comes later, as the crash reporter does. */
const KEPT = 20;

/** Writes errors to the console as ever, and passes them on. */
@Service()
export class ClientErrors extends ErrorHandler {
  private readonly errors = new ReplaySubject<unknown>(KEPT);
  readonly errors$ = this.errors.asObservable();

  override handleError(error: unknown): void {
    super.handleError(error);
    this.errors.next(error);
  }
}
