import { ApplicationRef, ErrorHandler, inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { environment } from '../../core/environment';
import { removeTokens } from './remove-tokens';

/** Writes errors to the console as ever, and hands them to the crash reporter once that is loaded. */
@Injectable()
export class CrashReportingHandler extends ErrorHandler {
  private report?: (error: unknown) => void;
  private readonly early: unknown[] = [];

  override handleError(error: unknown): void {
    super.handleError(error);
    if (this.report) this.report(error);
    else this.early.push(error);
  }

  reportTo(report: (error: unknown) => void): void {
    this.report = report;
    this.early.splice(0).forEach(report);
  }
}

/** Loads the crash reporter when the first page stands, so that nobody waits for it. */
export async function startCrashReporting(): Promise<void> {
  const handler = inject(ErrorHandler) as CrashReportingHandler;
  const router = inject(Router);
  await inject(ApplicationRef).whenStable();

  const { browserTracingIntegration, createErrorHandler, init, TraceService } = await import('./sentry');
  init({
    dsn: environment.crashReportDsn,
    release: environment.version,
    integrations: [browserTracingIntegration()],
    tracesSampleRate: 0.1,
    beforeSend: removeTokens,
    beforeSendSpan: removeTokens,
  });
  new TraceService(router);
  const reporter = createErrorHandler({ showDialog: false, logErrors: false });
  handler.reportTo((error) => reporter.handleError(error));
}
