/*
 * Checks the sums of taxFigures on awkward records, and the paging of readFigures against a list
 * in memory. The second test records each query it is asked, so it can verify how the pages and
 * the bounds of the year were requested.
 */
import type { Query } from '../../core/backend/query.service';
import { readFigures, taxFigures, tradesOfYear, type TaxRecord } from './tax-figures';

it('values stakes at the price of the opening, and fees at that of the end', () => {
  const records: TaxRecord[] = [
    {
      capitalGain: 120,
      stake_amount: 0.5,
      fee_open_cost: 0.001,
      fee_close_cost: 0.002,
      fiatOpenPrice: 40_000,
      fiatClosePrice: 50_000,
    },
    // As services may write them.
    { capitalGain: -45.5, stake_amount: '100' as never, fee_open_cost: '1' as never, fiatOpenPrice: 2 },
    // Open, and without prices.
    { stake_amount: 10, fee_open_cost: 0.25 },
    {
      stake_amount: 'much' as never,
      fee_open_cost: NaN,
      fee_close_cost: 3,
      fiatOpenPrice: 5,
      fiatClosePrice: 0,
    },
  ];
  // Volume is 0.5 × 40,000, then 100 × 2 from a text, then 10 × 1 without a price; 'much' adds
  // nothing. Fees are 0.003 × 50,000, then 1 × 2 at the opening price for want of a closing one,
  // then 0.25. The last record's fee of 3 vanishes because a closing price of 0 is still a price.
  expect(taxFigures(4, records)).toEqual({
    trades: 4,
    volume: 20_000 + 200 + 10,
    gains: 120,
    losses: -45.5,
    netGains: 74.5,
    fees: 150 + 2 + 0.25,
    isReal: false,
  });
  const nothing = { trades: 0, volume: 0, gains: 0, losses: 0, netGains: 0, fees: 0, isReal: true };
  expect(taxFigures(0, [])).toEqual(nothing);
});

it('counts every trade of a year, however many pages they fill', async () => {
  const all = Array.from({ length: 12_001 }, (_, index) => ({
    _id: String(index),
    capitalGain: 1,
    dry_run: false,
  }));
  const asked: Query[] = [];
  const figures = await readFigures(
    async (query) => {
      asked.push(query);
      const [skip, limit] = [Number(query['$skip']), Number(query['$limit'])];
      return { total: all.length, limit, skip, data: all.slice(skip, skip + limit) };
    },
    tradesOfYear('2025', 'Pacific/Auckland'),
  );
  expect(figures).toMatchObject({ trades: 12_001, netGains: 12_001, isReal: true });
  // Two full pages and one of 2,001 reach the total, so no fourth query is made.
  expect(asked.map(({ $skip }) => $skip)).toEqual([0, 5000, 10_000]);
  // Auckland is 13 hours ahead of UTC at New Year, so its midnight is 11:00 UTC on the day before.
  expect(asked[2]).toMatchObject({
    open_date: {
      $gte: '2024-12-31T11:00:00.000Z',
      $lt: '2025-12-31T11:00:00.000Z',
    },
    dry_run: { $ne: true },
  });
});
