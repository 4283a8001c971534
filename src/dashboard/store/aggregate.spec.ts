/*
 * Runs small made-up traders through the sums of the dashboard and compares the results with
 * figures that can be checked by hand. Most cases go through `aggregate`, which first lets the
 * wallets complete the rates and then adds everything up, noting the traders that fail. The last
 * ones check the insights drawn from closed trades and the writing of durations.
 */
import { Money } from '../../core/currency/money';
import { formatSecondsToHMS } from '../../core/figures';
import type { Trade, Trader } from '../../records/trader';
import { aggregateTraders, fiatCurrencyOf, stakeCurrencyOf, withWalletRates } from './aggregate';
import { calculateAdvancedInsights } from './trade-insights';

/**
 * Rates say how much of a currency one dollar buys, so a euro is worth 2 dollars here. Coins are
 * missing on purpose: their worth has to come from the wallets.
 */
const money = new Money(
  'USD',
  new Map([
    ['USD', 1],
    ['EUR', 0.5],
  ]),
);

/**
 * The place in the list serves as `_id`, so `failures` tells which trader broke. Fields given by a
 * case win over these defaults.
 */
function aggregate(...list: Partial<Trader>[]) {
  const failures: string[] = [];
  const traders = list.map((trader, place) => ({ _id: String(place), name: `Trader ${place}`, ...trader }));
  const known = withWalletRates(money, traders);
  const result = aggregateTraders(traders, known, ({ _id }) => failures.push(_id));
  return { ...result, failures };
}

const trade = (fields: Partial<Trade>) =>
  ({ trade_id: 1, pair: 'BTC/USDT', stake_amount: 1, ...fields }) as Trade;
/**
 * `value` is what `total` is worth in `symbol`, and so sets the rate: 0.1 BTC at 500 EUR makes
 * 5000 EUR, or 10,000 dollars, for one BTC.
 */
const wallet = (stake: string, total: number, value: number, symbol = 'USD'): Partial<Trader> => ({
  dry_run: false,
  stake_currency: stake,
  fiat_display_currency: symbol,
  wallet: {
    starting_capital_fiat: value,
    stake,
    total,
    value,
    symbol,
    currencies: [{ currency: stake, free: total, used: 0, total, est_stake: total }],
  },
});

it.each([
  { what: 'the rates, since both wallets are older', taken: '12:00', knows: true, worth: 99_500 },
  {
    what: 'the newer wallet, which is newer than the rates, too',
    taken: '10:30',
    knows: true,
    worth: 90_000,
  },
  { what: 'the newer wallet, since the rates lack the coin', taken: '12:00', knows: false, worth: 90_000 },
])('takes the worth of a coin from $what', ({ taken, knows, worth }) => {
  const rates = new Map([['USD', 1], ...(knows ? [['BTC', 1 / 99_500] as const] : [])]);
  const at = (time: string, value: number) => {
    const trader = wallet('BTC', 0.1, value);
    return { ...trader, wallet: { ...trader.wallet!, updatedAt: `2026-12-24T${time}:00.000Z` } } as Trader;
  };
  // These wallets put one BTC at 90,000 and 70,000. The newer comes first in the list, so 90,000
  // can only result if they are sorted by time before the last one wins.
  const traders = [at('11:00', 9000), at('10:00', 7000)];
  traders[0].wallet!.updatedAt = Date.parse(traders[0].wallet!.updatedAt!) as never; // as services may write it
  const known = withWalletRates(new Money('USD', rates, `2026-12-24T${taken}:00.000Z`), traders);
  expect(known.worth(1, 'BTC')).toBeCloseTo(worth, 4);
});

it('adds nothing up without traders', () => {
  // The mean duration is 0 / 0 here, and NaN has to be written as no time at all.
  const { profits, balances, daily, trades } = aggregate();
  expect(profits).toMatchObject({ total: 0, closed: 0, duration: '00:00:00', profitPct: 0 });
  expect([balances, [...daily], trades]).toEqual([[], [], []]);
});

it('brings the money of all traders into the currencies that most of them use', () => {
  const dollars = { ...wallet('USDT', 3000, 3000), trades: { closed: [trade({ stake_amount: '12.5' })] } };
  const bitcoin = {
    ...wallet('BTC', 0.1, 500, 'EUR'),
    performance: { profit_closed_fiat: 10, profit_all_fiat: 5, trade_count: 2 },
    daily: { fiat_display_currency: 'EUR', data: [{ date: '2026-01-02', abs_profit: 0.01, fiat_value: 50 }] },
    trades: { closed: [trade({ stake_amount: 0.01 }), trade({ stake_amount: 'unlimited' })] },
  } as unknown as Partial<Trader>;
  // Two of the three use USDT and USD, so the amounts of the third are converted into these.
  const { balances, profits, daily } = aggregate(dollars, dollars, bitcoin);

  expect(balances.map(({ currency, est_stake }) => [currency, est_stake])).toEqual([
    ['USDT', 6000],
    ['BTC', 1000],
  ]);
  // 6000 of 7000 in all.
  expect(balances[0].percentage).toBeCloseTo(85.71);
  expect(balances[0].traders).toMatchObject([{ traderId: '0', amount: 3000 }, { traderId: '1' }]);
  // The 10 and 5 EUR become 20 and 10 USD. The volume is 12.5 twice, the text being read as a
  // number, plus 0.01 BTC at 10,000; "unlimited" adds nothing.
  expect(profits).toMatchObject({ closed: 20, profit: 10, total: 2, volume: 125 });
  expect(daily.get('2026-01-02')).toMatchObject({
    fiat_value: 100,
    abs_profit: 100,
    fiat_display_currency: 'USD',
  });
});

it('takes the most frequent currency, of equals the later one', () => {
  const stakes = (...list: string[]) =>
    stakeCurrencyOf(list.map((stake_currency) => ({ stake_currency }) as Trader));
  // An empty currency counts as BTC, which is why the last list ends in a tie that BTC wins.
  expect([stakes(), stakes('BTC', 'USDT', 'USDT'), stakes('USDT', 'BTC'), stakes('USDT', '')]).toEqual([
    'BTC',
    'USDT',
    'BTC',
    'BTC',
  ]);
  // Later means the one whose first mention comes later: USDT stands last in this list, but EUR
  // was met after it.
  expect(stakes('USDT', 'EUR', 'EUR', 'USDT')).toBe('EUR');
  expect(fiatCurrencyOf([])).toBe('USD');
});

it('leaves amounts in a currency that somebody holds, whatever others are being prepared', () => {
  const holders = [wallet('BTC', 1, 90_000, 'EUR'), wallet('BTC', 1, 90_000, 'EUR')];
  const prepared = [{}, { stake_currency: 'USDT' }, { stake_currency: 'USDT' }, { stake_currency: 'USDT' }];
  const traders = [...holders, ...prepared] as Trader[];
  // Counted over all six, USDT and USD would win: the empty trader counts as BTC and USD, and USDT
  // wins its tie of three to three. Nobody who holds money uses either, so the holders alone
  // decide.
  expect([stakeCurrencyOf(traders), fiatCurrencyOf(traders)]).toEqual(['BTC', 'EUR']);
  expect(aggregate(...traders).balances).toMatchObject([{ currency: 'BTC', est_stake: 2 }]);
  // Without any holder, those being prepared decide among themselves.
  expect([stakeCurrencyOf(prepared as Trader[]), fiatCurrencyOf([{}] as Trader[])]).toEqual(['USDT', 'USD']);
});

it('gives no sum where an amount can not be valued, and counts nothing as nothing', () => {
  const result = (amount: number) => ({ profit_closed_fiat: amount, profit_all_fiat: amount }) as never;
  const dollars = { ...wallet('USDT', 1000, 1000), performance: result(50) };
  const unknown = { stake_currency: 'LTC', fiat_display_currency: 'LTC' };
  // There is no rate for LTC. An amount of 0 needs none and leaves the sum at 100, while 1 LTC
  // turns the sum and the percentage into NaN.
  expect(aggregate(dollars, dollars, { ...unknown, performance: result(0) }).profits).toMatchObject({
    closed: 100,
  });
  const { profits } = aggregate(dollars, dollars, { ...unknown, performance: result(1) });
  expect([profits.closed, profits.profitPct]).toEqual([NaN, NaN]);
});

it('measures the profit by what all began with, and says how much of the sums is simulated', () => {
  const performance = { profit_closed_fiat: 30, profit_all_fiat: 60, profit_all_percent: 6 } as never;
  const daily = { data: [{ date: '2026-01-02', fiat_value: 10 }] } as never;
  const real = { ...wallet('USDT', 1000, 1000), performance, daily };
  const {
    profits,
    balances,
    daily: days,
  } = aggregate(real, { ...real, dry_run: true }, wallet('USDT', 9, 9));
  // 120 of profit on 2000 is 6 percent. The third trader has no performance, so its 9 count among
  // the balances but not in the starting capital.
  expect(profits).toMatchObject({ closed: 60, profitPct: 6, simulated: { closed: 30, profit: 60 } });
  expect(balances).toMatchObject([{ est_stake: 2009, simulated: 1000 }]);
  expect(days.get('2026-01-02')).toMatchObject({ fiat_value: 20, simulated: 10 });
});

it('counts trades that the record no longer lists, where the figures of the trader know them', () => {
  const closed = [trade({ stake_amount: 10, trade_duration_s: 60 })];
  const performance = { closed_trade_count: 3, closed_stake_amount: 50, closed_duration_s: 300 } as never;
  const listed = { ...wallet('USDT', 9, 9), trades: { closed } };
  // The first trader has only its list to go by: one trade, 10 staked, 60 seconds. The second has
  // sums over three: 50 and 300. Together that is 360 seconds over 4 trades, or 90 each. `newest`
  // is 1, as the second lists one of its three.
  const { profits, newest } = aggregate(listed, { ...listed, performance });
  expect(profits).toMatchObject({ volume: 60, duration: '00:01:30', isPartial: false });
  expect(newest).toBe(1);
  expect(aggregate(listed).newest).toBe(0);

  // A count without the other two sums is not used for adding up. The listed trade is taken
  // instead, and the volume is marked as partial.
  const unsummed = { closed_trade_count: 3 } as never;
  expect(aggregate({ ...listed, performance: unsummed })).toMatchObject({
    newest: 1,
    profits: { volume: 10, isPartial: true },
  });
});

it('has each trade say what its amounts are in, whatever its trader is told to report in next', () => {
  // The amount stays as reported, without conversion; only the currency is attached to it.
  const open = [trade({ profit_fiat: -218 })];
  const { opentrades } = aggregate({ ...wallet('USDT', 1000, 155_000, 'JPY'), trades: { open } });
  expect(opentrades).toMatchObject([{ profit_fiat: -218, reportedIn: 'JPY', simulated: false }]);
});

it('counts on after a trader whose record is broken', () => {
  // Trades may come as JSON text, and "{" can't be parsed. The open trades are added before the
  // closed ones are read, so the one of the broken trader stays in the result.
  const broken = { trades: { open: [trade({})], closed: ['{'] } };
  const whole = {
    trades: { open: ['{"pair":"ETH/USDT"}'] },
    filters: { whitelist: ['ETH/USDT', 'BTC/USDT'] },
  };
  const { failures, opentrades, whitelist } = aggregate(broken, whole);
  expect(failures).toEqual(['0']);
  expect(opentrades).toMatchObject([
    { traderId: '0' },
    { traderId: '1', pair: 'ETH/USDT', tradeType: 'open' },
  ]);
  expect(whitelist).toEqual(['BTC/USDT', 'ETH/USDT']);
});

it('learns from closed trades in the order in which they ended', () => {
  // By time the results are 2, -1, 4, 0, so no streak is longer than 1; in the order of this list
  // there would be two wins in a row. A result of 0 counts as a loss, hence the average of -0.5,
  // and missing durations count as 0: 100 seconds over 4 trades. A trailing stop is not among the
  // stop losses.
  const closed = [
    { close_profit_pct: 4, close_timestamp: 3, exit_reason: 'roi', trade_duration_s: 100 },
    { close_profit_pct: 2, close_timestamp: 1, exit_reason: 'roi' },
    { close_profit_pct: -1, close_timestamp: 2, exit_reason: 'stoploss', pair: 'ETH/USDT' },
    { close_profit_pct: 0, close_timestamp: 4, exit_reason: 'trailing_stop_loss', pair: 'ETH/USDT' },
  ];
  const tagged = closed.map((fields) => ({
    ...trade(fields),
    traderId: '',
    traderName: '',
    tradeType: 'closed' as const,
  }));
  expect(calculateAdvancedInsights(tagged)).toMatchObject({
    winRate: 50,
    avgWinAmount: 3,
    avgLossAmount: -0.5,
    riskRewardRatio: 6,
    averageDuration: 25,
    consecutiveWinStreak: 1,
    consecutiveLossStreak: 1,
    exitReasons: { roi: { count: 2, percentage: 50 } },
    pairPerformance: [
      { pair: 'BTC/USDT', totalProfit: 6, winRate: 100 },
      { pair: 'ETH/USDT', totalProfit: -1 },
    ],
    stopLossEffectiveness: { stopLossTrades: 1, avgStopLossProfit: -1, otherExitAvgProfit: 2 },
  });
});

// Fractions of a second are dropped, and hours run on past 24 instead of turning into days.
it.each([
  [undefined, '00:00:00'],
  [3725.9, '01:02:05'],
  [90061, '25:01:01'],
])('writes %s seconds as %s', (seconds, text) => expect(formatSecondsToHMS(seconds)).toBe(text));
