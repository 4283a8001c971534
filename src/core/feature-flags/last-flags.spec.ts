/*
 * Checks that a stored answer comes back whole, that a truncated one reads as undefined, and that
 * a full storage goes unnoticed by the caller.
 */
import { keepFlags, lastFlags } from './last-flags';

afterEach(() => {
  vi.restoreAllMocks();
  localStorage.clear();
});

it('lets nobody wait for flags that the browser has no room for, or has kept in part only', () => {
  const answer = { total: 1, limit: 100, skip: 0, data: [] };
  keepFlags(answer);
  expect(lastFlags()).toEqual(answer);
  localStorage.setItem('featureFlags', '{"total":24,"data":[{"na');
  expect(lastFlags()).toBeUndefined();
  // `localStorage` inherits `setItem` from this prototype.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('No room', 'QuotaExceededError');
  });
  expect(() => keepFlags(answer)).not.toThrow();
});
