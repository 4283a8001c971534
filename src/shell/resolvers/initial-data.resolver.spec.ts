/*
 * Checks two timing rules of `InitialDataResolver` against stubbed services: how long it holds a
 * page back for the feature flags, and when it loads the user again. The first test drives a fake
 * clock, the second a real navigation of the router.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { firstValueFrom, NEVER, of, type Observable } from 'rxjs';
import { FeatureFlagService } from '../../core/feature-flags/feature-flag.service';
import { MessagesService } from '../../core/messages/messages.service';
import { UserService } from '../../core/session/user.service';
import { provideApp } from '../../testing/app';
import { NavigationService } from '../navigation/navigation.service';
import { InitialDataResolver } from './initial-data.resolver';

// Keeps the fake clock of the first test from reaching the next one.
afterEach(() => vi.useRealTimers());

it.each(['known', 'silent'])('lets a page wait a second for its flags, which are %s then', async (flags) => {
  vi.useFakeTimers();
  // Starts unsettled, so the resolver has to wait. The user's age of 0 below counts as just
  // loaded, which keeps the user out of this test.
  const settled = signal(false);
  const get = vi.fn(() => of({}));
  provideApp(
    { provide: FeatureFlagService, useValue: { settled } },
    { provide: MessagesService, useValue: { loadState: () => 'loaded' } },
    { provide: UserService, useValue: { age: 0, user$: NEVER } },
    { provide: NavigationService, useValue: { get } },
  );
  const resolve = () => InitialDataResolver({} as never, {} as never) as Observable<unknown>;
  const opened = vi.fn();
  TestBed.runInInjectionContext(resolve).subscribe(opened);
  // One millisecond short of the limit of 1000, neither the menu is requested nor the page opened.
  await vi.advanceTimersByTimeAsync(999);
  expect([get, opened].map((call) => call.mock.calls.length)).toEqual([0, 0]);

  if (flags === 'known') {
    // The flags settle at 999 ms, before the limit; the tick runs the effect through which the
    // waiting observable notices the signal. In the other case the last millisecond passes, and
    // the menu is requested without settled flags.
    settled.set(true);
    TestBed.tick();
  } else await vi.advanceTimersByTimeAsync(1);
  expect([get, opened].map((call) => call.mock.calls.length)).toEqual([1, 1]);
});

it('takes the user whom the guard has loaded for the first page, however long ago that was', async () => {
  const loadUser = vi.fn(() => of({}));
  provideApp(
    { provide: FeatureFlagService, useValue: { settled: signal(true) } },
    { provide: MessagesService, useValue: { loadState: () => 'loaded' } },
    { provide: UserService, useValue: { age: 20_000, user: {}, user$: NEVER, get: loadUser } },
    { provide: NavigationService, useValue: { get: () => of({}) } },
  );
  const resolve = () =>
    firstValueFrom(
      TestBed.runInInjectionContext(() =>
        InitialDataResolver({} as never, {} as never),
      ) as Observable<unknown>,
    );
  // An age of 20,000 is over the limit of 5000, but the router hasn't navigated yet and a user is
  // there, so nothing is loaded.
  await resolve();
  expect(loadUser).not.toHaveBeenCalled();
  // After this navigation only the age counts, and the same user is loaded anew.
  await TestBed.inject(Router).navigateByUrl('/');
  await resolve();
  expect(loadUser).toHaveBeenCalledOnce();
});
