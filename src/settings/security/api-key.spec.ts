/*
 * Checks how scopes are toggled and how an expiry is reckoned in a time zone.
 */
import { expiryAfter, withScopeToggled } from './api-key';

it('keeps the scopes in the order of choosing, and always one of them', () => {
  expect(withScopeToggled(['write'], 'read')).toEqual(['write', 'read']);
  expect(withScopeToggled(['write', 'read'], 'write')).toEqual(['read']);
  expect(withScopeToggled(['read'], 'read')).toEqual(['read']);
});

it('lets a key end at the same time of day, also when the clocks have changed by then', () => {
  // 08:30Z is 09:30 in Berlin in March; in April, with summer time, 09:30 there is 07:30Z.
  const now = Date.parse('2026-03-20T08:30Z');
  expect(expiryAfter(30, 'Europe/Berlin', now)).toBe('2026-04-19T07:30:00.000Z');
});
