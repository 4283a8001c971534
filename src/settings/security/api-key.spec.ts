import { expiryAfter, withScopeToggled } from './api-key';

it('keeps the scopes in the order of choosing, and always one of them', () => {
  expect(withScopeToggled(['write'], 'read')).toEqual(['write', 'read']);
  expect(withScopeToggled(['write', 'read'], 'write')).toEqual(['read']);
  expect(withScopeToggled(['read'], 'read')).toEqual(['read']);
});

it('lets a key end at the same time of day, also when the clocks have changed by then', () => {
  const now = new Date(2026, 2, 20, 9, 30);
  const end = new Date(expiryAfter(30, now));
  expect([end.getMonth(), end.getDate(), end.getHours(), end.getMinutes()]).toEqual([3, 19, 9, 30]);
});
