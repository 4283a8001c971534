/** What a trade takes from a balance, and gives back. */
interface Move {
  opened: number;
  /** Nothing while it is open. */
  closed: number | undefined;
  paid: number;
  profit: number;
}

/** How a balance that has begun with nothing stood at some time, and how low it had been. */
export interface BalanceCourse {
  until: number;
  balance: number;
  lowest: number;
}

const START: BalanceCourse = { until: 0, balance: 0, lowest: 0 };

/** The least balance that would have paid for all of these trades, and for those that have led to `before`. */
export function leastBalance(trades: readonly Move[], before = START): number {
  return -balanceAfter(trades, Infinity, before).lowest;
}

/** Follows a balance up to a time, through what trades have moved since that of `before`. */
export function balanceAfter(trades: readonly Move[], until: number, before = START): BalanceCourse {
  const inOrder = trades.toSorted((one, other) => one.opened - other.opened);
  const changes = inOrder
    .flatMap(({ opened, closed, paid, profit }) => [
      { time: opened, amount: -paid },
      ...(closed === undefined ? [] : [{ time: closed, amount: paid + profit }]),
    ])
    .filter(({ time }) => time > before.until && time <= until);
  // What one trade has brought can pay for the next at the same moment.
  changes.sort((one, other) => one.time - other.time);
  let { balance, lowest } = before;
  for (const { amount } of changes) lowest = Math.min(lowest, (balance += amount));
  return { until, balance, lowest };
}
