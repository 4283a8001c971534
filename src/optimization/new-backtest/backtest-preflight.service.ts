/*
 * Asks the back end about a planned backtest and turns the outcome into a status, failures
 * included. Checking sends the question as a query, and repairing sends the same question as a new
 * record with the repair flag set. Both go to one path and share the helpers that build the
 * question and word a failure. A failed request therefore doesn't reject: callers get a status
 * that isn't ready and carries one issue.
 */
import { inject, Service } from '@angular/core';
import { messageOf } from '../../core/backend/failure';
import { QueryService } from '../../core/backend/query.service';
import { LoggerService } from '../../kit/logger/logger.service';

export interface PreflightRequest {
  strategyId: string;
  traderId: string;
  exchangeId: string;
  /** ISO 8601 in UTC, like the end. */
  start: string;
  end: string;
  autoFix?: true;
}

export interface PreflightIssue {
  severity: 'error' | 'warning';
  type: string;
  message: string;
  pair?: string;
}

/** Whether a backtest can run as it is planned; any field may be missing. */
export interface PreflightStatus {
  ready: boolean;
  issues: PreflightIssue[];
  dataStatus?: { pairs: { pair: string; hasData: boolean; candleCount: number }[] };
  message?: string;
  /** After a repair. */
  fixedIssues?: number;
  remainingIssues?: number;
}

const PATH = 'strategies/backtest/preflight';

/** Asks whether a backtest has all it needs, and has the back end bring what is missing. */
@Service()
export class BacktestPreflightService {
  private readonly queries = inject(QueryService);
  private readonly logger = inject(LoggerService);

  async checkReadiness(request: PreflightRequest): Promise<PreflightStatus> {
    try {
      const query = questionOf(request);
      const answer = await this.queries.service(PATH).find<PreflightStatus | PreflightStatus[]>({ query });
      this.logger.trace('Preflight check result:', answer);
      // Of [{ ready: true }, { ready: false }] the first counts. An empty list has no first and is
      // handed on as it is, so a caller must cope with ready and issues being undefined.
      return Array.isArray(answer) && answer.length ? answer[0] : (answer as PreflightStatus);
    } catch (error) {
      this.logger.error('Preflight check error:', error);
      return failed(error, 'Failed to check backtest readiness');
    }
  }

  /** Resolves once the repair is over. */
  async autoFixIssues(request: PreflightRequest): Promise<PreflightStatus> {
    this.logger.info('Initiating auto-fix for backtest issues...', request);
    try {
      const repair = { ...questionOf(request), autoFix: true };
      const answer = await this.queries.service(PATH).create<PreflightStatus>(repair);
      this.logger.trace('Auto-fix result:', answer);
      return answer;
    } catch (error) {
      this.logger.error('Auto-fix error:', error);
      const status = failed(error, 'Failed to auto-fix backtest issues');
      // The message is for a short notice, while the issue inside the status keeps the failure's
      // own text.
      return { ...status, message: 'Auto-fix encountered an error' };
    }
  }
}

/**
 * Copies five fields by name, so that an autoFix in the request can't slip into a mere check.
 */
function questionOf({ strategyId, traderId, exchangeId, start, end }: PreflightRequest): PreflightRequest {
  return { strategyId, traderId, exchangeId, start, end };
}

function failed(error: unknown, otherwise: string): PreflightStatus {
  const issue = { severity: 'error', type: 'service_error', message: messageOf(error, otherwise) } as const;
  return { ready: false, issues: [issue] };
}
