/*
 * Lets a visitor arrive at addresses with a referral code and checks the report to the back end,
 * the cleaned address and the cookie. Cookie writes are recorded on their way, because a page
 * can't read back when a cookie expires.
 */
import { HttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { DAY } from '../../records/time';
import { leave, provideApp } from '../../testing/app';
import { ReferralService } from './referral.service';

let cookies: string[];
beforeEach(() => {
  provideApp();
  cookies = [];
  const { set } = Object.getOwnPropertyDescriptor(Document.prototype, 'cookie')!;
  vi.spyOn(document, 'cookie', 'set').mockImplementation((cookie) => {
    cookies.push(cookie);
    // The native setter needs the real document, and the service has to find its cookie again.
    set!.call(document, cookie);
  });
});
afterEach(() => {
  // The cookie would outlast the test, and a code that is already stored isn't reported again.
  TestBed.inject(ReferralService).clearRef();
  leave();
  vi.restoreAllMocks();
  history.replaceState(null, '', '/');
});

function arrive(address: string): { referral: ReferralService; post: ReturnType<typeof vi.spyOn> } {
  history.replaceState({ navigationId: 7 }, '', address);
  const post = vi.spyOn(TestBed.inject(HttpClient), 'post');
  const referral = TestBed.inject(ReferralService);
  referral.init();
  return { referral, post };
}
const address = () => location.pathname + location.search + location.hash;
/**
 * Days from now until the cookie written last expires.
 */
const lifetime = () => {
  const end = new Date(/expires=([^;]+)/.exec(cookies.at(-1)!)![1]);
  return Math.round((end.getTime() - Date.now()) / DAY);
};

it('reports a new code once, takes it out of the address and keeps it for the sign-up', async () => {
  const { referral, post } = arrive('/sign-up?a=1&ref=abc&x=2#top');
  expect([address(), history.state]).toEqual(['/sign-up?a=1&x=2#top', { navigationId: 7 }]);
  await expect.poll(() => referral.getStoredRef()).toBe('abc');
  expect(lifetime()).toBe(30);

  arrive('/home?ref=abc');
  // A code that is already stored ends the capture early, so it even stays in the address.
  expect(address()).toBe('/home?ref=abc');
  expect(post.mock.calls).toEqual([
    [
      expect.stringMatching('/affiliates/clicks$'),
      { referralCode: 'abc', landingPage: '/sign-up', userAgent: navigator.userAgent },
    ],
  ]);

  arrive('/home?ref=x%2By');
  // The plus sign must survive the cookie, though a query string would read it as a blank.
  await expect.poll(() => referral.getStoredRef()).toBe('x+y');
  referral.clearRef();
  expect(referral.getStoredRef()).toBeNull();
});

// Without a number of days in the answer, or without an answer, the default of 30 holds.
it.each([
  { answer: of({ cookieWindowDays: 60 }), days: 60 },
  { answer: of(null), days: 30 },
  { answer: throwError(() => new Error('broken')), days: 30 },
])('keeps the code for $days days', ({ answer, days }) => {
  vi.spyOn(TestBed.inject(HttpClient), 'post').mockReturnValue(answer as never);
  // A path that would lead to another site if it were taken for a whole address.
  history.replaceState(null, '', `${location.origin}//elsewhere?ref=abc`);
  // The mocked answers come synchronously, so the cookie is written when init returns.
  TestBed.inject(ReferralService).init();
  expect(address()).toBe('//elsewhere');
  expect(lifetime()).toBe(days);
});
