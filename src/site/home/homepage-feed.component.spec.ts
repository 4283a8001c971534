/*
 * Renders the feed with a stubbed BackendService and reads the page back as lists of rows. The
 * stub answers each find with one content record, and openFeed waits until the fixture is stable
 * before collecting the children of every ul. The first test checks how many rows appear around
 * the two minimum counts, the second how figures are printed and coloured.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTanStackQuery, QueryClient } from '@tanstack/angular-query-experimental';
import { BackendService } from '../../core/backend/backend.service';
import { HomepageFeedComponent, type HomepageContent } from './homepage-feed.component';

const trade = { base_currency: 'btc', stake_currency: 'USDT', duration: '2h', profit_ratio: 3.5 };
/**
 * Called without a number it leaves cagr undefined; took is missing from every backtest, hence 'in
 * 0 secs' below.
 */
const backtest = (cagr?: number) => ({
  results: { pairlist: ['ETH/USDT'], backtest_days: 30, cagr },
  usage: '9 candles',
});

/**
 * With asPage the record comes wrapped in a data array, otherwise as a bare array, so both shapes
 * the query may return are covered.
 */
async function openFeed(content: HomepageContent, asPage = false) {
  const service = () => ({ find: async () => (asPage ? { data: [content] } : [content]) });
  TestBed.configureTestingModule({
    providers: [
      provideTanStackQuery(new QueryClient()),
      provideRouter([]),
      { provide: BackendService, useValue: { app: { service } } },
    ],
  });
  const fixture = TestBed.createComponent(HomepageFeedComponent);
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  return Array.from(page.querySelectorAll('ul'), (list) => Array.from(list.children));
}

// Seven trades hide the backtests too, although 20 would be enough; with eight trades, 12
// backtests are one short and 13 just suffice.
it.each([
  [7, 20, []],
  [8, 12, [8]],
  [8, 13, [8, 13]],
])('shows of %i trades and %i backtests lists of %j', async (trades, backtests, shown) => {
  const content = { trades: Array(trades).fill(trade), backtests: Array(backtests).fill(backtest(1)) };
  expect((await openFeed(content, trades === 8)).map((list) => list.length)).toEqual(shown);
});

it('shows figures as they are served, also as texts, and only gains in green', async () => {
  const [trades, tests] = await openFeed({
    trades: Array(8).fill(trade),
    backtests: [backtest(0), backtest('-1.5' as never), backtest(), ...Array(10).fill(backtest(1))],
  });
  expect(trades[0].textContent).toMatch(/HODL 2h\s*btc\/USDT\s*3\.50%/);
  expect(trades[0].querySelector('img')!.src).toMatch(/\/BTC\.png$/);
  expect(tests[0].textContent).toContain('in 0 secs');
  // Zero counts as a gain, the text '-1.5' is formatted like a number, and a missing figure leaves
  // a bare percent sign.
  const figures = tests.slice(0, 3).map((test) => test.querySelector('.text-2xl')!);
  expect(figures.map((figure) => figure.textContent!.trim())).toEqual(['0.00%', '-1.50%', '%']);
  expect(figures.map((figure) => figure.classList.contains('text-profit'))).toEqual([true, false, false]);
});
