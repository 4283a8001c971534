/*
 * Builds the column definitions that show trades in the ledger's grid. The caller passes in the
 * wording for dates, money and strategies, so only plain figures and currency codes are put into
 * text here. Columns of figures share one helper that formats from the whole row, because a
 * figure's unit comes from other fields of the trade. Profit, gain and fee spread that helper's
 * result first and then replace parts of it, so the order within those objects matters.
 */
import type { ColDef } from 'ag-grid-community';
import { digits, numberOf, toneOf } from '../../core/figures';
import { feeOf, profitOf, type LedgerTrade } from '../../records/ledger-trade';
import { LedgerPairCellComponent } from './ledger-pair-cell.component';

type Column = ColDef<LedgerTrade>;

/** What the columns say in the user's own way. */
export interface LedgerWords {
  date: (date: string) => string;
  /** Takes US dollars. */
  money: (amount: number) => string;
  strategy: (trade: LedgerTrade) => string;
}

/** Smaller figures have more decimals. */
export function formatRate(value: number | null | undefined): string {
  // The sign is dropped so that losses get as many decimals as gains: -1000 gets 2, 999.5 gets 4,
  // 0.85 gets 6. Null counts as 0 only for this choice; the value itself goes on to be formatted.
  const size = Math.abs(value ?? 0);
  return digits(value, size >= 1000 ? 2 : size >= 1 ? 4 : size >= 0.01 ? 6 : 8);
}

/** They share the width that there is, but no figure is cut; names may be. */
export function ledgerColumns(words: LedgerWords, pairWidth: number): Column[] {
  return [
    {
      headerName: 'Date',
      field: 'open_date',
      width: 160,
      minWidth: 134,
      valueFormatter: ({ value }) => (value ? words.date(value as string) : ''),
    },
    {
      headerName: 'Pair',
      field: 'pair',
      width: pairWidth,
      pinned: 'left',
      cellRenderer: LedgerPairCellComponent,
      tooltipValueGetter: ({ data }) => (data?.dry_run ? `${data.pair}, dry run` : data?.pair),
    },
    figure(
      'Amount',
      'amount',
      [150, 115],
      ({ amount, pair }) => `${formatRate(amount)} ${currencies(pair)[0]}`,
    ),
    figure(
      'Open Rate',
      'open_rate',
      [160, 121],
      ({ open_rate, pair }) => `${formatRate(open_rate)} ${currencies(pair)[1]}`,
    ),
    {
      ...figure('Profit', 'close_profit_abs', [150, 126], (trade) => staked(profitOf(trade), trade)),
      // Replaces the raw field as the cell's value, so the tone below follows the calculated
      // profit. A row without data yet is read as an empty trade.
      valueGetter: ({ data }) => profitOf(data ?? {}),
      // A cell class set here displaces the one from the right-aligned type, so the alignment has
      // to be named again beside the tone.
      cellClass: ({ value }) => ['ag-right-aligned-cell', toneOf(value as number)],
    },
    {
      ...figure('Capital Gain', 'capitalGain', [140, gainWidth(words)], ({ capitalGain }) =>
        numberOf(capitalGain) === undefined ? '—' : words.money(capitalGain!),
      ),
      // An unknown gain shows a dash but takes the tone of 0.
      cellClass: ({ value }) => ['ag-right-aligned-cell', toneOf((value as number) ?? 0)],
    },
    {
      ...figure('Fee', 'fee_open_cost', [140, 115], (trade) => staked(feeOf(trade), trade)),
      valueGetter: ({ data }) => feeOf(data ?? {}),
    },
    { headerName: 'Exchange', field: 'exchange', width: 110, minWidth: 68 },
    {
      headerName: 'Strategy',
      field: 'strategy',
      width: 140,
      minWidth: 94,
      valueFormatter: ({ data }) => (data ? words.strategy(data) : ''),
    },
  ];
}

/** Some currencies need many more digits than others. */
function gainWidth({ money }: LedgerWords): number {
  // Measured on a sample in the chosen currency: 8 characters give 71.6, so the floor of 80 holds;
  // 10 characters give 86.
  return Math.max(80, 14 + 7.2 * money(-123.45).length);
}

function figure(
  headerName: string,
  field: keyof LedgerTrade,
  [width, minWidth]: [wanted: number, least: number],
  format: (trade: LedgerTrade) => string,
): Column {
  return {
    headerName,
    field,
    width,
    minWidth,
    type: 'rightAligned',
    valueFormatter: ({ data }) => (data ? format(data) : ''),
  };
}

function staked(value: number, { stake_currency, pair }: LedgerTrade): string {
  // An empty stake currency falls back to the pair's quote as well as a missing one does.
  return `${formatRate(value)} ${stake_currency || currencies(pair)[1]}`;
}

function currencies(pair = ''): [base: string, quote: string] {
  // A pair without a slash is all base, with an empty quote.
  const [base, quote = ''] = pair.split('/');
  return [base, quote];
}
