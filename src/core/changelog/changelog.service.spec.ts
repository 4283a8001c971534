/*
 * Checks how raw releases become display text, and that the service fetches them only after a
 * sign-in.
 */
import { TestBed } from '@angular/core/testing';
import { leave, provideApp, signIn } from '../../testing/app';
import { ChangelogService, type ChangelogRelease } from './changelog.service';

beforeEach(() => provideApp());
afterEach(leave);

it('writes releases as people read them', () => {
  const release: ChangelogRelease = {
    version: '1.2.0',
    releaseDate: '2025-03-05',
    releaseType: 'minor',
    sections: [
      {
        type: 'features',
        commits: [
          { message: 'Faster charts' },
          { scope: 'bots', message: 'Pause', hash: '0123456789abcdef' },
        ],
      },
    ],
  };
  // Without sections and with a date that can't be read, the second release takes both fallbacks:
  // one entry made from the badge, and the date as it came.
  const { sections, ...bare } = release;
  expect(
    TestBed.inject(ChangelogService).transformToComponentFormat([release, { ...bare, releaseDate: 'soon' }]),
  ).toEqual([
    {
      version: '1.2.0',
      releaseDate: 'March 5, 2025',
      releaseType: 'minor',
      changes: [{ type: 'Features', list: ['Faster charts', '**bots:** Pause (0123456)'] }],
    },
    {
      version: '1.2.0',
      releaseDate: 'soon',
      releaseType: 'minor',
      changes: [{ type: 'Release', list: ['✨ Minor release'] }],
    },
  ]);
});

it('loads the releases once there is a session', async () => {
  const changelog = TestBed.inject(ChangelogService);
  // The query is disabled until somebody signs in, so nothing is being fetched yet.
  expect(changelog.loading()).toBe(false);
  await signIn();
  // The answer comes some time after the sign-in, hence the polling.
  await expect.poll(() => changelog.formattedChangelog().length).toBeGreaterThan(0);
});
