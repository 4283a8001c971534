/*
 * Checks which path open() chooses when none is named, by recording what it hands to
 * prepareExternalUrl from a guard and after navigation.
 */
import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { FreshStart } from './fresh-start';

it('opens the page to which the user was on the way, else the present one', async () => {
  const startAfresh = () => (inject(FreshStart).open(), false);
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'strategies', children: [] },
        { path: 'traders', canActivate: [startAfresh], children: [] },
      ]),
    ],
  });
  const opened = vi.spyOn(TestBed.inject(Location), 'prepareExternalUrl').mockReturnValue('#');
  const router = TestBed.inject(Router);
  await router.navigateByUrl('/strategies');
  // The router's own navigation can reach the spy as well, so the record is emptied before the
  // guard's call is read as the first.
  opened.mockClear();

  await router.navigateByUrl('/traders?show=all');
  expect(opened.mock.calls[0]).toEqual(['/traders?show=all']);
  opened.mockClear();
  await router.navigateByUrl('/strategies');
  // Nothing is under way here, so the path comes from the location.
  TestBed.inject(FreshStart).open();
  expect(opened.mock.lastCall).toEqual(['/strategies']);
});
