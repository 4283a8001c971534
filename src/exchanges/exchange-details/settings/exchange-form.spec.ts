/*
 * Checks which fields of an account's form are required, and what is sent when it is saved.
 */
import { changesOf, exchangeFormOf } from './exchange-form';

const account = { _id: 'a', name: 'Mine', which: 'kucoin', requiredCredentials: ['apiKey', 'secret'] };

it('asks for every credential that the account lacks', () => {
  const form = exchangeFormOf(account);
  expect(form.valid).toBe(false);
  // A single blank satisfies the required validator; it is the pattern for a visible character
  // that turns it down.
  form.patchValue({ apiKey: 'key', secret: ' ' });
  expect(form.valid).toBe(false);
  form.patchValue({ secret: 'secret' });
  expect(form.valid).toBe(true);
  form.patchValue({ name: '' });
  expect(form.valid).toBe(false);
});

it('never shows or sends back what the account holds, and sends what replaces it', () => {
  const connected = { ...account, apiKey: 'held', secret: 'held' };
  const form = exchangeFormOf(connected);
  expect(form.value).toEqual({ _id: 'a', name: 'Mine', which: 'kucoin', apiKey: '', secret: '' });
  expect(form.valid).toBe(true);
  expect(changesOf(form.getRawValue(), connected)).toEqual({ _id: 'a', name: 'Mine', which: 'kucoin' });
  // Trimmed, the first is empty and left out, so the held key stays, while the second is sent as
  // "new".
  form.patchValue({ apiKey: ' ', secret: ' new\t' });
  expect(changesOf(form.getRawValue(), connected)).toEqual({
    _id: 'a',
    name: 'Mine',
    which: 'kucoin',
    secret: 'new',
  });
});
