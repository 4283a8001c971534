/** What a trade takes from a balance, and gives back. */
interface Move {
  opened: number;
  /** Nothing while it is open. */
  closed: number | undefined;
  paid: number;
  profit: number;
}

/** The least balance that would have paid for all of these trades. */
export function leastBalance(trades: readonly Move[]): number {
  const inOrder = trades.toSorted((one, other) => one.opened - other.opened);
  const changes = inOrder.flatMap(({ opened, closed, paid, profit }) => [
    { time: opened, amount: -paid },
    ...(closed === undefined ? [] : [{ time: closed, amount: paid + profit }]),
  ]);
  // What one trade has brought can pay for the next at the same moment.
  changes.sort((one, other) => one.time - other.time);
  let [balance, lowest] = [0, 0];
  for (const { amount } of changes) lowest = Math.min(lowest, (balance += amount));
  return -lowest;
}
