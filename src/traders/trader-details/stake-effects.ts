import { leastBalance } from '../../records/least-balance';
import {
  closedTradesOf,
  isRunning,
  isSimulated,
  openTradesOf,
  type Trade,
  type Trader,
} from '../../records/trader';

/** As the form holds it. */
interface Stake {
  dry_run: boolean;
  stake_currency: string;
  dry_run_wallet: string | number | null;
}

/**
 * What becomes of a bot's results once its stake is saved: each currency has results of its own, and so has
 * simulated money. A line for each field that brings it about.
 */
export function effectsOf(trader: Trader, stake: Stake): Partial<Record<keyof Stake, string>> {
  const isOtherCurrency = stake.stake_currency !== trader.stake_currency && 'stake_currency';
  const changed = stake.dry_run !== isSimulated(trader) ? 'dry_run' : isOtherCurrency;
  return {
    ...(changed && { [changed]: effectOfOtherMoney(trader, stake) }),
    dry_run_wallet: stake.dry_run ? effectOfWallet(trader, stake, !!changed) : '',
  };
}

function effectOfOtherMoney(trader: Trader, { dry_run }: Stake): string {
  const wasSimulated = isSimulated(trader);
  const [money, kept] = wasSimulated ? ['simulated', 'its newest trades'] : ['real', 'them'];
  return [
    wasSimulated &&
      !dry_run &&
      isRunning(trader) &&
      'The bot is running: its next trades are made with real money.',
    wasSimulated && openTradesOf(trader).length > 0 && 'The open trades of the bot end with this change.',
    (trader.performance?.closed_trade_count ?? 0) > 0 &&
      `The bot's results with ${money} ${trader.stake_currency} are then left out of the dashboard's sums, until it ` +
        `trades with that again. Reports keep ${kept}.`,
  ]
    .filter((text) => !!text)
    .join(' ');
}

/** Where a wallet could not have paid for all trades that were made with such money, the results begin anew. */
function effectOfWallet(trader: Trader, stake: Stake, isOther: boolean): string {
  const { performance, dry_run_wallet: former = 0 } = trader;
  const wallet = Number(stake.dry_run_wallet);
  if (isOther ? !performance : !(wallet < former)) return '';
  const [open, closed] = isOther ? [[], []] : [openTradesOf(trader), closedTradesOf(trader)];
  const isTooSmall = neededFor([...open, ...closed]) > wallet + 1e-9;
  // The record has the newest trades only, and none that were made with other money.
  const isKnown = isTooSmall || (!isOther && (performance?.closed_trade_count ?? 0) <= closed.length);
  if (isKnown && !isTooSmall) return '';
  const traded = `traded with more ${stake.stake_currency} than that`;
  const end = open.length ? 'its open trades end, and its figures begin anew' : 'its figures begin anew';
  return isKnown
    ? `The bot has ${traded}: with this change, ${end}. Reports keep its newest trades.`
    : `The bot may have ${traded}: then ${end}. Reports keep its newest trades.`;
}

function neededFor(trades: readonly Trade[]): number {
  return leastBalance(
    trades.map((trade) => ({
      opened: trade.open_timestamp,
      closed: trade.close_timestamp,
      paid: trade.open_trade_value ?? Number(trade.stake_amount),
      profit: trade.close_profit_abs ?? 0,
    })),
  );
}
