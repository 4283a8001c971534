import { expect, it } from 'vitest';
import { wholeDays } from './candles.ts';

it.each([
  ['Auckland in summer', '+13:00'],
  ['Tokyo', '+09:00'],
  ['London in winter', 'Z'],
  ['New York', '-05:00'],
  ['Honolulu', '-10:00'],
])('tests the days that were chosen in %s', (_, zone) => {
  const chosen = { start: `2026-12-01T00:00:00.000${zone}`, end: `2026-12-02T23:59:59.999${zone}` };
  expect(wholeDays(chosen)).toEqual({ from: Date.UTC(2026, 11, 1), to: Date.UTC(2026, 11, 3) });
});
