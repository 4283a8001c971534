/*
 * Checks that flags come and go with the session, that the first of two flags with the same name
 * counts, and that signing out doesn't request them again.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { leave, provideApp, signIn } from '../../testing/app';
import { QueryService } from '../backend/query.service';
import { AuthService } from '../session/auth.service';
import { FeatureFlagService } from './feature-flag.service';

beforeEach(() => provideApp());
afterEach(leave);

it('follows the session without waiting for the next check, and believes the first flag of a name', async () => {
  const flags = TestBed.inject(FeatureFlagService);
  const copilot = flags.isNavFeatureEnabledSignal('copilot');
  expect([copilot(), flags.loading()]).toEqual([false, false]);

  await signIn();
  await expect.poll(copilot).toBe(true);
  // Written straight into the query cache under the key that the service's query uses, so no
  // request is involved.
  TestBed.inject(QueryService).setData(
    ['toggles', 'find', {}],
    [
      { name: 'nav-copilot', enabled: false },
      { name: 'nav-copilot', enabled: true },
    ],
  );
  await expect.poll(copilot).toBe(false);
  expect(flags.getNavigationFlags()).toHaveLength(2);

  // Spied on only now, so that the requests made after signing in don't count.
  const find = vi.spyOn(TestBed.inject(QueryService).service('toggles'), 'find');
  await firstValueFrom(TestBed.inject(AuthService).signOut());
  await expect.poll(() => flags.getAllFlags()).toEqual([]);
  expect(find).not.toHaveBeenCalled();
});
