import { Service, signal } from '@angular/core';
import { defer, finalize, type Observable } from 'rxjs';

/** Nobody looks at a logo for longer without a word. */
const PATIENCE = 5000;

/** Knows when a page waits long for the service to say who is signed in. */
@Service()
export class LongWait {
  private readonly isLong = signal(false);
  readonly isOn = this.isLong.asReadonly();

  during<T>(answer$: Observable<T>): Observable<T> {
    return defer(() => {
      const patience = setTimeout(() => this.isLong.set(true), PATIENCE);
      return answer$.pipe(
        finalize(() => {
          clearTimeout(patience);
          this.isLong.set(false);
        }),
      );
    });
  }
}
