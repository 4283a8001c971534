/*
 * Writes trades as CSV text and words the notes that go with such a file. Each trade is read
 * through one table of columns, and each value then passes through one function that quotes it and
 * disarms formulas. The notes are made separately from the same trades.
 */
import { feeOf, profitOf, tellMoney, type LedgerTrade } from '../../records/ledger-trade';

type Value = string | number | null | undefined;

/**
 * Header and reader stand together so that they can't drift apart; their order is the order in the
 * file.
 */
const COLUMNS: [header: string, value: (trade: LedgerTrade) => Value][] = [
  ['Open Date', (trade) => trade.open_date],
  ['Close Date', (trade) => trade.close_date],
  ['Pair', (trade) => trade.pair],
  ['Side', (trade) => (trade.is_short ? 'SHORT' : 'LONG')],
  ['Amount', (trade) => trade.amount],
  ['Open Rate', (trade) => trade.open_rate],
  ['Close Rate', (trade) => trade.close_rate],
  ['Profit (stake)', profitOf],
  ['Capital Gain (USD)', (trade) => trade.capitalGain],
  ['Fiat Open Price', (trade) => trade.fiatOpenPrice],
  ['Fiat Close Price', (trade) => trade.fiatClosePrice],
  ['Fee', feeOf],
  ['Exchange', (trade) => trade.exchange],
  ['Strategy', (trade) => trade.strategy],
];

/** How spreadsheets recognise a formula, in spite of the quotes around it. */
const FORMULA = /^[\s\0]*[=+\-@＝＋－＠]/;

export function tradesCsv(trades: LedgerTrade[]): string {
  const lines = trades.map((trade) => COLUMNS.map(([, value]) => value(trade)));
  return [COLUMNS.map(([header]) => header), ...lines].map((line) => line.map(field).join(',')).join('\n');
}

function field(value: Value): string {
  // Only strings get the apostrophe: the text "=1" becomes "'=1", while the number -45.2 stays a
  // plain figure. Null and undefined leave an empty field.
  const text = typeof value === 'string' && FORMULA.test(value) ? `'${value}` : String(value ?? '');
  return `"${text.replaceAll('"', '""')}"`;
}

/** What the file can't say of itself: its columns don't tell simulated trades apart, and it may end early. */
export function limitsOf(trades: LedgerTrade[], total: number): string {
  // A trade without the flag isn't counted here; a count of 0 is falsy and drops its sentence
  // below.
  const simulated = trades.filter(({ dry_run }) => dry_run).length;
  const count = trades.length.toLocaleString('en-US');
  return [
    !tellMoney(trades) && 'Some of the trades in the file may be simulated.',
    simulated && `${simulated.toLocaleString('en-US')} of the ${count} trades in the file are simulated.`,
    total > trades.length && `The file ends after ${count} of ${total.toLocaleString('en-US')} trades.`,
  ]
    .filter(Boolean)
    .join(' ');
}
