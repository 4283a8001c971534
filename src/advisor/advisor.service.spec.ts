/*
 * Asks two questions in the test app, waits until no job runs, then expects a completion message
 * for each. The test never loads messages itself, so it relies on refreshAdvisors to fetch them
 * when a job stops.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { leave, provideApp, signIn } from '../testing/app';
import { AdvisorService } from './advisor.service';
import { isRunning } from './entries';

afterEach(leave);

it('has the whole answer to each of several questions once they are done', async () => {
  provideApp();
  await signIn();
  const service = TestBed.inject(AdvisorService);
  const asked = [await service.createAdvisor('And ETH?'), await service.createAdvisor('And SOL?')];

  const patience = { timeout: 60_000 };
  // Each poll refreshes the jobs, and that is what notices their end.
  await expect.poll(async () => (await service.refreshAdvisors()).some(isRunning), patience).toBe(false);
  const reported = async () =>
    (await firstValueFrom(service.messages$))
      .filter(({ type }) => type === 'research_completed')
      .map(({ advisorId }) => advisorId);
  await expect.poll(reported, patience).toEqual(expect.arrayContaining(asked.map(({ _id }) => _id)));
});
