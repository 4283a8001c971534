import { expect, it } from 'vitest';
import { useBackend } from '../testing.ts';

const { visitor } = useBackend();

it('shows visitors enough of the best trades and of the backtests, in percent and without their owners', async () => {
  const [{ trades, backtests }] = await visitor.call('find', 'homepage', {});

  expect(trades.length).toBeGreaterThanOrEqual(8);
  expect(trades[0].profit_ratio).toBeGreaterThan(0.1); // some months are poor
  expect(Object.keys(trades[0]).sort()).toEqual(
    ['base_currency', 'duration', 'id', 'profit_ratio', 'stake_currency'].sort(),
  );
  expect(backtests.length).toBeGreaterThan(12);
});
