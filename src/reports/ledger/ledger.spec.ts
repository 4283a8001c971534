/*
 * Pins down what the ledger exports, what it asks the back end for and how it writes rates. The
 * functions are called directly, without a component or a back end. Most cases spread one sample
 * trade and change only what they are about. Where the current day matters, a fixed time is passed
 * in, so the results don't depend on when the tests run.
 */
import { formatRate } from './ledger-columns';
import type { LedgerTrade } from '../../records/ledger-trade';
import { gapIn } from './kept-trades';
import { limitsOf, tradesCsv } from './trades-csv';
import { tradesQuery } from './trades-query';

/**
 * Has neither a closing side nor a dry_run flag, and cases below rely on both being absent.
 */
const TRADE: LedgerTrade = {
  _id: 't',
  open_date: '2026-03-01T08:00:00.000Z',
  pair: 'BTC/USDT',
  amount: 0.5,
  open_rate: 45125.5,
  stake_amount: 22562.75,
  stake_currency: 'USDT',
  fee_open_cost: 22.5,
  exchange: 'binance',
};

it('exports an open trade with empty fields for its end, and a closed one with all figures', () => {
  const closed = {
    ...TRADE,
    close_date: '2026-03-02T08:00:00.000Z',
    is_short: true,
    close_rate: 45000,
    realized_profit: -45.2,
    capitalGain: -45.1,
    fiatOpenPrice: 1,
    fiatClosePrice: 0.0000001,
    fee_close_cost: 0.25,
    strategy: 'Str64f7d8e9',
  };
  // The open trade has a profit of 0 and only its opening fee; the closed one adds both fees, 22.5
  // + 0.25 = 22.75. Tiny numbers appear as JavaScript writes them, here 1e-7.
  expect(tradesCsv([TRADE, closed]).split('\n')).toEqual([
    '"Open Date","Close Date","Pair","Side","Amount","Open Rate","Close Rate","Profit (stake)","Capital Gain (USD)","Fiat Open Price","Fiat Close Price","Fee","Exchange","Strategy"',
    '"2026-03-01T08:00:00.000Z","","BTC/USDT","LONG","0.5","45125.5","","0","","","","22.5","binance",""',
    '"2026-03-01T08:00:00.000Z","2026-03-02T08:00:00.000Z","BTC/USDT","SHORT","0.5","45125.5","45000","-45.2","-45.1","1","1e-7","22.75","binance","Str64f7d8e9"',
  ]);
});

it('says of a file what its columns leave out', () => {
  const real = { ...TRADE, dry_run: false };
  expect(limitsOf([], 0)).toBe('');
  expect(limitsOf([real], 1)).toBe('');
  // Without the flag nobody can tell which money was used, so the note says "may be"; the real
  // trade above sets it to false to avoid that.
  expect(limitsOf([TRADE], 1)).toBe('Some of the trades in the file may be simulated.');
  expect(limitsOf([real, { ...TRADE, dry_run: true }], 5200)).toBe(
    '1 of the 2 trades in the file are simulated. The file ends after 2 of 5,200 trades.',
  );
});

// A notice is due only if the filter can reach simulated trades from before the given moment. A
// start on 28 February can, a start on 2 March can't, and real trades are not concerned.
it.each([
  ['all of them', {}, true],
  ['simulated ones that began before', { dry_run: true, open_date: { $gte: '2026-02-28' } }, true],
  ['later ones', { open_date: { $gte: '2026-03-02' } }, false],
  ['real ones', { dry_run: { $ne: true } }, false],
])('says since when simulated trades are whole to whoever asks for %s', (_, query, isTold) => {
  const answer = { simulatedSince: '2026-03-01T23:30:00.000Z' };
  // Berlin is an hour ahead of UTC in early March, so 23:30 on the 1st is told as 00:30 on the
  // 2nd.
  const told = gapIn(answer, query, 'Europe/Berlin');
  expect(told).toMatch(isTold ? /complete from 02\/03\/2026, 00:30 on/ : /^$/);
  expect(gapIn({}, query, 'Europe/Berlin')).toBe('');
});

it.each(['=HYPERLINK("x")', '+1', '-2+3', '@SUM(A1)', '\t=1', '\r\n=1', '＝1'])(
  'exports the text %j as text, which no spreadsheet runs',
  (pair) => {
    // One of the pairs contains a line break itself, so lines are split only where a quoted date
    // follows.
    const [, line] = tradesCsv([{ ...TRADE, pair }]).split(/\n(?="2026)/);
    expect(line).toContain(`,"'${pair.replaceAll('"', '""')}",`);
  },
);

it('asks for what is filtered, taken literally, and for nothing else', () => {
  const page = { pageIndex: 2, pageSize: 50, sortField: 'pair', sortDirection: 1 } as const;
  const none = { searchQuery: '  ', exchanges: [], strategies: [], dateRange: 'all', money: '' };
  // Compares the whole query: a blank search and empty lists must leave no condition behind. Page
  // index 2 of 50 rows skips 100.
  expect(tradesQuery(none, page, 'UTC')).toEqual({ $limit: 50, $skip: 100, $sort: { pair: 1 } });

  const now = Date.parse('2026-03-10T12:00Z'); // it is the 11th in Auckland already
  const filters = {
    searchQuery: ' eth.(',
    exchanges: ['kraken'],
    strategies: ['Str1'],
    dateRange: 'yesterday',
  };
  // Auckland is 13 hours ahead in March, so its 10th runs from 11:00 UTC on the 9th to 11:00 UTC
  // on the 10th. The search is trimmed, and its dot and bracket are escaped.
  expect(tradesQuery({ ...filters, money: 'real' }, page, 'Pacific/Auckland', now)).toMatchObject({
    exchange: { $in: ['kraken'] },
    strategy: { $in: ['Str1'] },
    pair: { $regex: 'eth\\.\\(', $options: 'i' },
    open_date: {
      $gte: '2026-03-09T11:00:00.000Z',
      $lt: '2026-03-10T11:00:00.000Z',
    },
    dry_run: { $ne: true },
  });
});

it('gives small rates more decimals', () => {
  // Includes a negative rate, whose decimals go by its magnitude, and values without a figure,
  // which become a dash.
  expect([45125.5, -1000, 999.5, 0.85, 0.001, 0, undefined, NaN].map(formatRate)).toEqual([
    '45,125.50',
    '-1,000.00',
    '999.5000',
    '0.850000',
    '0.00100000',
    '0.00000000',
    '—',
    '—',
  ]);
});
