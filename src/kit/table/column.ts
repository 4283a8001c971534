/** A column of a `kit-table`. Times and amounts are written here, so that they can be tested without a screen. */
export interface Column<Row> {
  /** Names the column, also for its `kitCell`. */
  title: string;
  /** What its cells say; a dash stands for nothing. */
  text?(row: Row): string | number | null | undefined;
  /** Classes of that text: a colour, or `badge bg-info-soft text-info`. */
  tone?(row: Row): string;
  /** A quiet second line. */
  below?(row: Row): string;
  /** What a text that is cut says in full. */
  hint?(row: Row): string;
  /** By what the rows are ordered; without it, the column can't be sorted. */
  sort?(row: Row): string | number;
  /** Figures stand at the end. */
  end?: boolean;
  /** Buttons, which stay in sight while the other columns scroll. */
  actions?: boolean;
}

export interface Order<Row> {
  /** Of the column. */
  title: string;
  key: (row: Row) => string | number;
  down: boolean;
}

export function inOrder<Row>(rows: readonly Row[], order: Order<Row> | undefined): readonly Row[] {
  if (!order) return rows;
  const { key, down } = order;
  return rows.toSorted((one, other) => {
    const [a, b] = down ? [key(other), key(one)] : [key(one), key(other)];
    return typeof a === 'number' && typeof b === 'number'
      ? a - b
      : String(a).localeCompare(String(b), 'en', { numeric: true });
  });
}

/** A click on the head of a column: upwards first, then downwards, then as the rows came. */
export function nextOrder<Row>(
  { title, sort: key }: Column<Row>,
  order: Order<Row> | undefined,
): Order<Row> | undefined {
  if (!key) return order;
  if (order?.title !== title) return { title, key, down: false };
  return order.down ? undefined : { title, key, down: true };
}
