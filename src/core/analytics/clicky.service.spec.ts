/*
 * Runs ClickyService against a real router, with two spies standing where the analytics script
 * would put its own functions. The service is built first, then the script "arrives" on the
 * window, and after that pages and users are changed one by one. The service defers its calls, so
 * the results are polled for instead of read at once.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { leave, provideApp } from '../../testing/app';
import { environment } from '../environment';
import { UserService } from '../session/user.service';
import { ClickyService } from './clicky.service';

const script = { log: vi.fn(), goal: vi.fn() };

/** The running application in a deployment with visitor analytics, or without. */
function start(analyticsSiteId: string): { analytics: ClickyService; router: Router } {
  // Has to be set before the service is injected, because its fields read the id while it is being
  // built.
  environment.analyticsSiteId = analyticsSiteId;
  provideApp(provideRouter([{ path: '**', children: [] }]));
  const analytics = TestBed.inject(ClickyService);
  const router = TestBed.inject(Router);
  analytics.init(router);
  return { analytics, router };
}

// The environment, the window and the document outlive a test. A `clicky` left behind would end
// the next service's wait for its script at once.
afterEach(() => {
  leave();
  environment.analyticsSiteId = '';
  delete window.clicky;
  delete window.clicky_custom;
  document.querySelectorAll('script[data-id]').forEach((element) => element.remove());
  vi.resetAllMocks();
});

it('tells pages without their secrets, who visits, and what is reached once the script is there', async () => {
  const { analytics, router } = start('123456789');
  // The tag is there already, since the service appends it before its first wait.
  const { src, dataset } = document.querySelector<HTMLScriptElement>('script[data-id]')!;
  expect([new URL(src).origin, dataset['id']]).toEqual([location.origin, '123456789']);
  // Reached before the script exists: the goal is held back, and must arrive once `clicky` is set
  // in the next line.
  analytics.goal('Signed in');
  window.clicky = script;
  await expect.poll(() => script.goal.mock.calls).toEqual([['Signed in']]);

  // An address as visited, as it should be reported, and whether the page's switches are off.
  // Tokens and the fragment go while other parameters stay, so `x=1` survives.
  const pages: [url: string, told: string, off: 0 | 1][] = [
    ['/account-confirm?token=abc&x=1#top', '/account-confirm?x=1', 0],
    ['/reset-password?token=abc', '/reset-password', 1],
    ['/google-oauth-callback?access_token=a.b.c', '/google-oauth-callback', 0],
    ['/manage/users', '/manage/users', 1],
    ['/dashboard', '/dashboard', 0],
  ];
  for (const [url, told, off] of pages) {
    await router.navigateByUrl(url);
    // Looks at the last call only, so neighbouring rows need different addresses; otherwise the
    // call for the previous page would already satisfy it.
    await expect.poll(() => script.log.mock.lastCall?.[0]).toBe(told);
    expect(window.clicky_custom).toMatchObject({ onsite_disable: off, heatmap_disable: off });
  }

  const tess = { _id: 'u1', email: 'tess@test.local' };
  // Its password is the beginning of its address.
  const phone = { _id: 'u2', email: '1a2b3c4d5e6f7a8b@android.anonymous.zentaro.local', name: 'Anonymous' };
  // Without a name, Tess goes by her email; the phone account has a name, and its address must not
  // be told at all. Neither has a profile, hence "unknown".
  for (const [account, told] of [
    [tess, { id: 'u1', email: tess.email, username: tess.email }],
    [phone, { id: 'u2', username: 'Anonymous' }],
  ] as const) {
    TestBed.inject(UserService).user = account;
    await expect.poll(() => window.clicky_custom?.visitor).toEqual({ ...told, profile: 'unknown' });
  }
});

it('does nothing at all without a site id', async () => {
  // The script is there from the start, so the silence below can come only from the service.
  window.clicky = script;
  const { analytics, router } = start('');
  await router.navigateByUrl('/dashboard');
  analytics.goal('Signed in');
  // Calls are made on a later turn, so checking at once would pass even if one were on its way.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(document.querySelector('script[data-id]')).toBeNull();
  expect([script.log, script.goal].flatMap((spy) => spy.mock.calls)).toEqual([]);
});
