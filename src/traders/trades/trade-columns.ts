/*
 * Builds the column definitions for the four grids of trades. Shared columns are made once with
 * variations for the kind, then each kind picks its own in display order. TradeGridComponent calls
 * this again when the kind, the currency or the longest figures change.
 */
import type { ColDef } from 'ag-grid-community';
import { formatSecondsToHMS } from '../../core/figures';
import { relativeTime } from '../../core/timezone/relative-time';
import type { PairPerformance, Trade } from '../../records/trader';
import { IconPairCellComponent } from './icon-pair-cell.component';
import { ProfitCellComponent } from './profit-cell.component';

export type GridKind = 'open-compact' | 'open' | 'closed' | 'performance';
export type GridRow = Partial<Trade & PairPerformance>;
type Column = ColDef<GridRow>;

/** How many signs the longest of such figures has: one that is cut would pass for a smaller one. */
export interface Longest {
  amount: number;
  rate: number;
}

/** The columns of each grid; `fiat` is the currency in which the trader reports its profits. */
export function columnsOf(kind: GridKind, fiat: string, longest: Longest): Column[] {
  // Both open kinds show money and selling marks; the compact one also drops pinning and the
  // filter.
  const open = kind === 'open' || kind === 'open-compact';
  const compact = kind === 'open-compact';
  const pair: Column = {
    headerName: 'Trade Pair',
    field: 'pair',
    cellRenderer: IconPairCellComponent,
    cellRendererParams: { showSelling: open },
    ...(compact ? { width: 150 } : { width: open ? 160 : 150, pinned: 'left', filter: 'agTextColumnFilter' }),
  };
  // With 12 signs the open width is 110 + 96 = 206; with 4 it would be 142, so the floor of 165
  // holds.
  const profit: Column = {
    headerName: 'Profit (%)',
    field: 'profit_pct',
    cellRenderer: ProfitCellComponent,
    cellRendererParams: { showFiat: open, fiat },
    width: !open ? 125 : Math.max(165, 110 + 8 * longest.amount),
    // On phones, the money stands below the percentage.
    ...(compact && { minWidth: 56 + 8 * longest.amount }),
  };
  const id: Column = {
    headerName: 'Id',
    field: 'trade_id',
    type: 'rightAligned',
    ...(compact ? { width: 75, minWidth: 48 } : { width: 60 }),
  };
  // 12 signs give 26 + 102 = 128; 8 give 94, which is raised to 100.
  const rate = Math.max(100, 26 + 8.5 * longest.rate);
  const position = figure('Position', 'open_rate', rate);

  // Typed by GridKind, so a new kind doesn't compile until it has its columns.
  const columns: Record<GridKind, Column[]> = {
    'open-compact': [id, pair, profit],
    open: [
      pair,
      profit,
      figure('Current Rate', 'current_rate', rate),
      time('Entry', 'open_timestamp'),
      position,
      figure('Stake', 'stake_amount', 100),
      id,
    ],
    closed: [
      pair,
      profit,
      time('Exit', 'close_timestamp'),
      time('Entry', 'open_timestamp'),
      position,
      {
        ...figure('Duration', 'trade_duration_s'),
        // A row without a duration stays blank.
        valueFormatter: ({ value }) => (value === undefined ? '' : formatSecondsToHMS(value as number)),
      },
      { headerName: 'Exit reason', field: 'exit_reason', width: 150 }, // "trailing_stop_loss"
      id,
    ],
    performance: [pair, profit, figure('Trades', 'count')],
  };
  // The column is spread last, so it can override these two defaults.
  return columns[kind].map((column) => ({ resizable: false, suppressMovable: true, ...column }));
}

/**
 * Right alignment lets the digits of a column line up.
 */
function figure(headerName: string, field: keyof GridRow, width = 130): Column {
  return { headerName, field, width, type: 'rightAligned' };
}

/**
 * Only the display is relative; the cell's value remains the timestamp.
 */
function time(headerName: string, field: keyof GridRow): Column {
  return { headerName, field, width: 124, valueFormatter: ({ value }) => relativeTime(value as number) };
}
