// The parts of the crash reporter that are used, in a chunk of their own.
export { browserTracingIntegration, createErrorHandler, init, TraceService } from '@sentry/angular';
