/*
 * Builds the tiles for one trader from its latest reports, leaving money to the writer. Any report
 * may be missing: a trader that has sent none still gets its performance, written as zeros, and
 * its mode. Sections for the wallet and the system disappear when nothing is known about them.
 */
import { formatAmount } from '../../core/currency/format-money';
import { healthInk, percent, percentTone } from '../../core/figures';
import { isSimulated, reportedIn, type Trader } from '../../records/trader';
import { decimals, sectionsOf, titleCase, type Tile, type TileSection, type Writer } from './tile';

export function traderSections(trader: Trader, strategyName: string, write: Writer): TileSection[] {
  // A limit of -1 means no limit and is shown as ∞; 0 or a missing limit leaves the tile out.
  const { performance, wallet, status, ping, exchange, max_open_trades: most } = trader;
  // A missing percentage counts as 0 and reads 0.00%, but a missing amount is passed on as
  // undefined for the writer to handle. The currency is the trader's own reporting currency: 5 in
  // a trader reporting in EUR is noted as 5 EUR by the test writer.
  const profit = (label: string, gained = 0, amount?: number): Tile => ({
    label,
    value: percent(gained),
    ink: percentTone(gained, 'text-profit'),
    note: write.money(amount, reportedIn(trader)),
  });
  // In the Stake tile, trimming copes with a missing half: a currency alone loses its leading
  // space, and with both halves missing the dash appears.
  return sectionsOf({
    Performance: [
      profit('Closed P&L', performance?.profit_closed_percent, performance?.profit_closed_fiat),
      profit('All P&L', performance?.profit_all_percent, performance?.profit_all_fiat),
      {
        label: 'Trades',
        value: String(performance?.trade_count ?? 0),
        note: `(${performance?.closed_trade_count ?? 0} closed)`,
      },
      {
        label: 'Win / Loss',
        value: String(performance?.winning_trades ?? 0),
        ink: 'text-profit',
        rest: [
          { text: '/', ink: 'text-secondary' },
          { text: String(performance?.losing_trades ?? 0), ink: 'text-loss' },
        ],
      },
    ],
    Wallet: wallet
      ? [
          {
            label: 'Value',
            value: `${formatAmount(wallet.value, wallet.symbol)} ${wallet.symbol}`,
            coin: wallet.stake,
          },
          {
            label: 'Stake',
            value: `${trader.stake_amount ?? ''} ${trader.stake_currency ?? ''}`.trim() || '—',
          },
        ]
      : [],
    System: [
      status && { label: 'CPU', value: `${decimals(status.cpu, 1)}%`, ink: 'text-info' },
      status && { label: 'Memory', value: `${decimals(status.ram, 1)}%`, ink: 'text-violet' },
      ping && { label: 'Ping', value: `${ping.ms}ms`, ink: healthInk(trader.healthy) },
    ],
    Config: [
      exchange && { label: 'Exchange', value: exchange.name || titleCase(trader.which) },
      trader.strategy && { label: 'Strategy', value: strategyName },
      !!most && { label: 'Max Trades', value: most === -1 ? '∞' : String(most) },
      isSimulated(trader)
        ? { label: 'Mode', value: 'Dry Run', ink: 'text-warning' }
        : { label: 'Mode', value: 'Live', ink: 'text-profit' },
    ],
  });
}
