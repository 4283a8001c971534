import { closedTradesOf, isSimulated, openTradesOf, type Trade, type Trader } from '../../records/trader';

/** As the form holds it. */
interface Stake {
  dry_run: boolean;
  stake_currency: string;
  dry_run_wallet: string | number | null;
}

/**
 * What becomes of a bot's results once its stake is saved: each currency has results of its own, and so has
 * simulated money. A line for the field with which that begins.
 */
export function effectsOf(trader: Trader, stake: Stake): Partial<Record<keyof Stake, string>> {
  const simulated = isSimulated(trader);
  if (stake.dry_run !== simulated) return { dry_run: effectOfOtherMoney(trader) };
  if (stake.stake_currency !== trader.stake_currency) return { stake_currency: effectOfOtherMoney(trader) };
  return simulated ? { dry_run_wallet: effectOfWallet(trader, Number(stake.dry_run_wallet)) } : {};
}

function effectOfOtherMoney(trader: Trader): string {
  if (isSimulated(trader))
    return openTradesOf(trader).length ? 'The open trades of the bot end with this change.' : '';
  if (!trader.performance?.closed_trade_count) return '';
  return (
    `The bot's results with real ${trader.stake_currency} are then left out of the dashboard's sums, until it trades ` +
    'with that again. Reports keep them.'
  );
}

/** A wallet that could not have paid for all trades begins anew. */
function effectOfWallet(trader: Trader, wallet: number): string {
  if (!(wallet < (trader.dry_run_wallet ?? 0))) return '';
  const [open, closed] = [openTradesOf(trader), closedTradesOf(trader)];
  const isTooSmall = isOverdrawn(wallet, [...open, ...closed]);
  // Of many trades, the record has the newest ones only.
  const isKnown = isTooSmall || (trader.performance?.closed_trade_count ?? 0) <= closed.length;
  if (isKnown && !isTooSmall) return '';
  const end = open.length ? 'its open trades end, and its figures begin anew' : 'its figures begin anew';
  return isKnown
    ? `The bot has traded with more than that: with this change, ${end}. Reports keep its trades.`
    : `The bot may have traded with more than that: then ${end}. Reports keep its trades.`;
}

function isOverdrawn(wallet: number, trades: readonly Trade[]): boolean {
  // What one trade has brought can pay for the next at the same moment.
  const inOrder = [...trades].sort((a, b) => a.open_timestamp - b.open_timestamp);
  const moves = inOrder.flatMap(({ open_trade_value, stake_amount, close_profit_abs = 0, ...trade }) => {
    const paid = open_trade_value ?? Number(stake_amount);
    const opened = { time: trade.open_timestamp, amount: -paid };
    return trade.close_timestamp === undefined
      ? [opened]
      : [opened, { time: trade.close_timestamp, amount: paid + close_profit_abs }];
  });
  let free = wallet;
  return moves.sort((a, b) => a.time - b.time).some(({ amount }) => (free += amount) < -1e-9);
}
