/*
 * Tests the page store with a counted draw function and a fake clock. How often and in which order
 * draw was called tells whether a page came from the store or was drawn anew. The last test blocks
 * the drawing to fill the waiting line.
 */
import { PageStore } from './page-store';

const SECOND = 1000;

/**
 * Each page has size 10 and there is room for 25, so two fit and a third pushes out the oldest.
 */
function openStore(isShared = (_address: string) => true) {
  const draw = vi.fn(async (address: string) => ({ address, size: 10, isShared: isShared(address) }));
  const store = new PageStore(50 * SECOND, 25, draw);
  return { draw, visit: async (address: string) => (await store.read(address)).page.address };
}

// Date.now is faked too, so a page's lifetime passes only when a test advances the clock.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('draws a page once for all who come within its lifetime, also at the same moment', async () => {
  const { draw, visit } = openStore();
  expect(await Promise.all([visit('/home'), visit('/home')])).toEqual(['/home', '/home']);
  vi.advanceTimersByTime(49 * SECOND);
  await visit('/home');
  expect(draw).toHaveBeenCalledTimes(1);
  // Now exactly 50 seconds old: a page is served only while its end lies in the future, so this
  // visit draws again.
  vi.advanceTimersByTime(SECOND);
  await visit('/home');
  expect(draw).toHaveBeenCalledTimes(2);
});

it('keeps the newest pages that it has room for', async () => {
  const { draw, visit } = openStore();
  // Drawing '/3' makes 30 and drops '/1'. The next '/3' and '/2' come from the store, and the last
  // '/1' is drawn again.
  for (const address of ['/1', '/2', '/3', '/3', '/2', '/1']) await visit(address);
  expect(draw.mock.calls.flat()).toEqual(['/1', '/2', '/3', '/1']);
});

it('keeps neither failures nor what is for one visitor alone', async () => {
  const { draw, visit } = openStore((address) => address !== '/missing');
  await visit('/missing');
  await visit('/missing');
  expect(draw).toHaveBeenCalledTimes(2);
  draw.mockRejectedValueOnce(new Error('out of order'));
  await expect(visit('/home')).rejects.toThrow('out of order');
  expect(await visit('/home')).toBe('/home');
});

it('answers stored pages while others ask for more than it can draw, and draws known ones first', async () => {
  // Holds the resolver of the latest blocked drawing, so one call frees one place.
  let finish = (): void => undefined;
  const draw = vi.fn(async (address: string) => {
    if (address.startsWith('/made-up')) await new Promise<void>((resolve) => (finish = resolve));
    return { address, size: 1, isShared: !address.startsWith('/made-up') };
  });
  const store = new PageStore(50 * SECOND, 25, draw);
  await store.read('/home');
  // Two of the 200 are being drawn and 100 wait in line; the other 98 are refused with status 503.
  const made = Array.from({ length: 200 }, (_, place) =>
    store.read(`/made-up/${place}`).then(
      () => 'drawn',
      ({ status }) => status,
    ),
  );
  expect((await store.read('/home')).page.address).toBe('/home');
  vi.advanceTimersByTime(50 * SECOND); // by now it may be outdated
  // Outdated but known, so it goes to the front of the line, ahead of the 100 that wait.
  const again = store.read('/home');
  const drawn = draw.mock.calls.length;
  expect(drawn).toBeLessThan(10);
  finish();
  expect((await again).page.address).toBe('/home');
  // The place that finish frees goes to '/home' first.
  expect(draw.mock.calls[drawn]).toEqual(['/home']);

  // The last 50 lie well within the 98 refused ones.
  const refused = (await Promise.all(made.slice(-50))).filter((answer) => answer === 503);
  expect(refused).toHaveLength(50);
});
