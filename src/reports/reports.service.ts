import { inject, Service } from '@angular/core';
import { BackendService } from '../core/backend/backend.service';

/** What the reports share: one instance for every page beneath them. */
@Service({ autoProvided: false })
export class ReportsService {
  readonly backend = inject(BackendService);
}
