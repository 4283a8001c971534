import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { SnackBarService } from '../core/appearance/snack-bar.service';
import { LoggerService } from '../kit/logger/logger.service';

interface ErrorRecord {
  code?: number;
  name?: string;
  message?: string;
}

/** What the server says about a failure; a readable sentence when it could not be asked. */
export function errorRecordOf(error: unknown): ErrorRecord {
  if (!(error instanceof HttpErrorResponse)) return error as ErrorRecord;
  const record = error.error as ErrorRecord | null;
  return record?.message ? record : { message: 'The service can not be reached at the moment' };
}

/** Tells the user of something that was asked for and has not been done. */
@Service()
export class FailureNotices {
  private readonly notices = inject(SnackBarService);
  private readonly logger = inject(LoggerService);

  tell(what: string, error: unknown): void {
    this.logger.error(what, error);
    const reason = errorRecordOf(error).message ?? '';
    this.notices.open(`${what}. ${reason}`.trim(), '', 'right', 'bottom', 'snack-error', 5000);
  }
}
