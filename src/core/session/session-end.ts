import { Service } from '@angular/core';
import { Subject } from 'rxjs';

/** Tells every store that the user's data has to go. Stores listen; only the session's owner announces. */
@Service()
export class SessionEnd {
  private readonly announced = new Subject<void>();

  readonly ended$ = this.announced.asObservable();

  announce(): void {
    this.announced.next();
  }
}
