/*
 * Runs removeTokens over one report with addresses in a plain string, a nested object and an
 * array.
 */
import { removeTokens } from './remove-tokens';

it('takes tokens out of every corner of a report, and leaves the rest as it is', () => {
  const report = {
    message: 'Failed at /account-confirm?token=abc&x=1 and /home#access_token=a.b.c',
    request: { url: 'https://zentaro.test/reset-password?x=1&token=abc#top' },
    breadcrumbs: [{ data: { from: '/google-oauth-callback?access_token=a.b.c', status: 200 } }],
    tokens: 3,
  };
  // A token ends at &, # or white space, so x=1 and #top survive; the number under tokens is no
  // string and stays.
  expect(removeTokens(report)).toEqual({
    message: 'Failed at /account-confirm?token=…&x=1 and /home#access_token=…',
    request: { url: 'https://zentaro.test/reset-password?x=1&token=…#top' },
    breadcrumbs: [{ data: { from: '/google-oauth-callback?access_token=…', status: 200 } }],
    tokens: 3,
  });
});
