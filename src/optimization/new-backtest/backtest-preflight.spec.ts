/*
 * Pins down how the preflight service reads answers and failures, with the back end's find and
 * create replaced by spies. The spies sit on the object that the query service gives for the path,
 * so the tests need it to give the preflight service that same object.
 */
import { TestBed } from '@angular/core/testing';
import { QueryService } from '../../core/backend/query.service';
import { leave, provideApp } from '../../testing/app';
import { BacktestPreflightService, type PreflightRequest } from './backtest-preflight.service';

const request: PreflightRequest = { strategyId: 's', traderId: 't', exchangeId: 'e', start: '1', end: '2' };

beforeEach(() => provideApp());
afterEach(leave);

it.each([
  ['one status', { ready: true }, { ready: true }],
  ['the first of a list', [{ ready: true }, { ready: false }], { ready: true }],
  ['an empty list', [], []],
])('reads %s', async (_, answer, status) => {
  const find = vi.spyOn(TestBed.inject(QueryService).service('strategies/backtest/preflight'), 'find');
  find.mockResolvedValue(answer);
  const service = TestBed.inject(BacktestPreflightService);
  // The flag goes in here but is missing from the query expected below, which proves that a check
  // never asks for a repair.
  expect(await service.checkReadiness({ ...request, autoFix: true })).toEqual(status);
  expect(find).toHaveBeenCalledWith({ query: request });
});

// An error brings its own text. The empty object has none, so each method falls back to its own
// wording, hence two expected texts.
it.each([
  [new Error('No connection'), 'No connection', 'No connection'],
  [{}, 'Failed to check backtest readiness', 'Failed to auto-fix backtest issues'],
])('makes a status of the failure %o', async (failure, check, repair) => {
  const service = TestBed.inject(QueryService).service('strategies/backtest/preflight');
  vi.spyOn(service, 'find').mockRejectedValue(failure);
  const create = vi.spyOn(service, 'create').mockRejectedValue(failure);
  const preflight = TestBed.inject(BacktestPreflightService);
  const status = (message: string) => ({
    ready: false,
    issues: [{ severity: 'error', type: 'service_error', message }],
  });
  expect(await preflight.checkReadiness(request)).toEqual(status(check));
  expect(await preflight.autoFixIssues(request)).toEqual({
    ...status(repair),
    message: 'Auto-fix encountered an error',
  });
  expect(create).toHaveBeenCalledWith({ ...request, autoFix: true });
});
