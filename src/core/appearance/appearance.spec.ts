/*
 * Covers how the logo follows the theme and how the scheme toggle works with the kit's
 * configuration and the user's record. Each test gets a fresh application, with the system
 * preference stubbed to dark. The second test goes through its states in order, first without a
 * user and then signed in, and its later steps build on the earlier ones.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconRegistry } from '@angular/material/icon';
import { FakeMatIconRegistry } from '@angular/material/icon/testing';
import { leave, provideApp, signIn } from '../../testing/app';
import { ConfigService } from '../../kit/config/config.service';
import { QueryService } from '../backend/query.service';
import { UserService } from '../session/user.service';
import { LogoService } from './logo.service';
import { SchemeToggleComponent } from './scheme-toggle.component';

beforeEach(() => {
  // Matches whatever query mentions "dark", so the scheme "auto" comes out as dark on any machine.
  vi.stubGlobal('matchMedia', (query: string) => ({
    matches: query.includes('dark'),
    addListener: () => undefined,
    removeListener: () => undefined,
  }));
  // The fake registry spares the tests from loading icon files.
  provideApp({ provide: MatIconRegistry, useClass: FakeMatIconRegistry });
});
afterEach(() => {
  leave();
  vi.unstubAllGlobals();
});

// A doubled prefix is stripped as well, and a theme without a logo of its own, such as teal, falls
// back to the default.
it.each([
  ['theme-rose', 'rose'],
  ['theme-theme-rose', 'rose'],
  ['theme-teal', 'default'],
  ['', 'default'],
])('draws the theme "%s" with the logo "%s"', (theme, logo) => {
  TestBed.inject(ConfigService).set({ theme });
  expect(TestBed.inject(LogoService).getCurrentLogoSrc()).toBe(`assets/images/logo/logo-${logo}.svg`);
});

it('switches the scheme at once, and saves it for a user who has another one', async () => {
  const kit = TestBed.inject(ConfigService);
  kit.set({ scheme: 'auto' });
  // The spy still calls the real method, so the record does change while the calls are counted.
  const patch = vi.spyOn(TestBed.inject(QueryService).service('users'), 'patch');
  const toggle = TestBed.createComponent(SchemeToggleComponent).componentInstance;
  expect(toggle.effectiveScheme()).toBe('dark');
  await toggle.toggleScheme();
  // From an effective dark the toggle goes to light, and with nobody signed in there is no record
  // to patch.
  expect([kit.config().scheme, patch.mock.calls.length]).toEqual(['light', 0]);

  await signIn();
  // The user may arrive after signing in has finished, and the next line needs one.
  await expect.poll(() => TestBed.inject(UserService)._userSignal()).toBeTruthy();
  // Another window has chosen a theme meanwhile.
  const { _id } = TestBed.inject(UserService).user!;
  await TestBed.inject(QueryService)
    .service('users')
    .patch(_id, { appearance: { theme: 'theme-rose' } });
  // Forgets the patch made by the test itself, so that only those of the toggle are counted.
  patch.mockClear();
  await toggle.toggleScheme();
  await toggle.setScheme('dark');
  // Two calls but one save: a scheme that the user already has is not written again.
  expect(patch).toHaveBeenCalledOnce();
  // Saving the scheme must leave alone the theme that was stored in between.
  expect(TestBed.inject(UserService).user?.appearance).toEqual({ theme: 'theme-rose', scheme: 'dark' });
});
