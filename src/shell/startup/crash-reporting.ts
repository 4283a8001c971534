/*
 * Waits for the application to become stable, then loads and initialises the reporter and feeds it
 * the errors ClientErrors has kept and still receives.
 */
import { ApplicationRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { environment } from '../../core/environment';
import { ClientErrors } from './client-errors';
import { removeTokens } from './remove-tokens';

/** Loads the crash reporter when the first page stands, so that nobody waits for it. */
export async function startCrashReporting(): Promise<void> {
  // Injected before the first await resumes: after it, inject() has no context and throws.
  const { errors$ } = inject(ClientErrors);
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
  // ClientErrors has already written each error to the console; logging here would print it twice.
  const reporter = createErrorHandler({ showDialog: false, logErrors: false });
  errors$.subscribe((error) => reporter.handleError(error));
}
