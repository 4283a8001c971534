import { inject, Service } from '@angular/core';
import { BackendService } from '../core/backend/backend.service';

/** Calls on the back end that no cache stands before. */
@Service()
export class ServiceEventsService {
  private readonly backend = inject(BackendService);

  service(path: string) {
    return this.backend.app.service(path);
  }
}
