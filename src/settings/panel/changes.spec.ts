/*
 * Checks withChanges with edits on both sides, one of them in a nested object.
 */
import { withChanges } from './changes';

it('saves what was changed here, and keeps what was changed elsewhere', () => {
  const shown = { currency: 'USD', profile: 'moderate', email: { enabled: true, exit: false } };
  const newest = { currency: 'USD', profile: 'aggressive', email: { enabled: false, exit: false } };
  const wanted = { currency: 'JPY', profile: 'moderate', email: { enabled: true, exit: true } };
  // email.enabled is equal in shown and wanted, so the newest false wins; email.exit differs
  // there, so the wanted true does.
  expect(withChanges(newest, shown, wanted)).toEqual({
    currency: 'JPY',
    profile: 'aggressive',
    email: { enabled: false, exit: true },
  });
});
