import { expect, it } from 'vitest';
import { askedTweak } from './tweaks.ts';

it.each([
  ['Give it a stop-loss of 3.7%', 3.7],
  ['Give it a stop-loss of 2,5 %', 2.5],
  ['Use a 2,5% stop', 2.5],
  ['Put the stop at .5%', 0.5],
  ['Move the stop-loss from 12% to 3,5%', 3.5],
])('"%s" sets the stop-loss to %d%', (text, percent) => {
  expect(askedTweak(text)?.done).toBe(`set the stop-loss to ${percent}%`);
});
