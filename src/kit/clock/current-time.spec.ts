import { computed } from '@angular/core';
import { currentTime, startClock } from './current-time';

const HOUR = 3_600_000;

it('has what tells of the time go on with the minute, and right after a sleep', () => {
  vi.useFakeTimers({ now: 0 });
  const stop = startClock();
  const age = computed(() => `${Math.floor(currentTime() / 60_000)} minutes`);
  expect(age()).toBe('0 minutes');
  vi.advanceTimersByTime(61_000);
  expect(age()).toBe('1 minutes');
  vi.setSystemTime(8 * HOUR); // the timers have stood still
  vi.advanceTimersByTime(1000);
  expect(age()).toBe('480 minutes');
  stop();
  vi.useRealTimers();
});
