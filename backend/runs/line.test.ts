/*
 * Checks whose turn comes next in a Line, and that no more than two places are computed at once.
 * The order is tested by admitting one place at a time and letting it leave at once.
 */
import { expect, it } from 'vitest';
import { ConcurrencyLimit } from '../core/limits/concurrency-limit.ts';
import { Line, type Place } from './line.ts';

const calls = new ConcurrencyLimit();

async function join(line: Line, userId: string, address: string): Promise<Place> {
  let place: Place | undefined;
  const params = { headers: { 'x-forwarded-for': address } };
  // The line reads the address from the surrounding call, so joining has to happen inside it.
  await calls.run(params, async () => void (place = line.join(userId)));
  return place!;
}

it.each([
  {
    title: 'the account that had its turn longest ago, however much others ask for',
    asked: ['a', 'a', 'a', 'b', 'b', 'b', 'c', 'c', 'c', 'honest'],
    served: ['a', 'b', 'c', 'honest', 'a', 'b'],
  },
  {
    title: 'one from another address, however many accounts somebody has',
    asked: ['a', 'b', 'c', 'd', 'e', 'honest elsewhere', 'neighbour elsewhere'],
    served: ['a', 'honest elsewhere', 'b', 'neighbour elsewhere', 'c', 'd'],
  },
])('admits next $title', async ({ asked, served }) => {
  const line = new Line();
  const places = new Map<Place, string>();
  // The second word of a name is its address; names without one share "here", where the accounts
  // alone decide.
  for (const name of asked) places.set(await join(line, name, name.split(' ')[1] ?? 'here'), name);
  const turns = served.map(() => {
    // Asking in vain changes nothing, so trying all places in turn finds the one that is next.
    const [place, name] = [...places].find(([one]) => !one.isComputed && line.admits(one))!;
    line.leave(place);
    places.delete(place);
    return name;
  });
  expect(turns).toEqual(served);
});

it('computes two at a time', () => {
  const line = new Line();
  const places = ['a', 'b', 'c'].map((userId) => line.join(userId));
  expect(places.map((place) => line.admits(place))).toEqual([true, true, false]);
  line.leave(places[0]!);
  expect(line.admits(places[2]!)).toBe(true);
});
