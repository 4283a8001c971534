import type { ColDef } from 'ag-grid-community';
import { relativeTime } from '../../core/timezone/relative-time';
import type { PairPerformance, Trade } from '../../records/trader';
import { IconPairCellComponent } from './icon-pair-cell.component';
import { ProfitCellComponent } from './profit-cell.component';

export type GridKind = 'open-compact' | 'open' | 'closed' | 'performance';
export type GridRow = Partial<Trade & PairPerformance>;
type Column = ColDef<GridRow>;

/** Wide enough for what one of the cheap coins costs in bitcoin. */
const RATE = 136;

/**
 * The columns of each grid; `fiat` is the currency in which the trader reports its profits, and `longest` the number of
 * signs that the longest amount in it has: one that is cut would pass for a smaller one.
 */
export function columnsOf(kind: GridKind, fiat: string, longest = 0): Column[] {
  const open = kind === 'open' || kind === 'open-compact';
  const compact = kind === 'open-compact';
  const pair: Column = {
    headerName: 'Trade Pair',
    field: 'pair',
    cellRenderer: IconPairCellComponent,
    cellRendererParams: { showSelling: open },
    ...(compact ? { width: 150 } : { width: open ? 160 : 140, pinned: 'left', filter: 'agTextColumnFilter' }),
  };
  const profit: Column = {
    headerName: 'Profit (%)',
    field: 'profit_pct',
    cellRenderer: ProfitCellComponent,
    cellRendererParams: { showFiat: open, fiat },
    width: !open ? 108 : Math.max(165, 110 + 8 * longest),
  };
  const id: Column = { headerName: 'Id', field: 'trade_id', width: 56, type: 'rightAligned' };
  const position = figure('Position', 'open_rate', RATE);

  const columns: Record<GridKind, Column[]> = {
    'open-compact': [id, pair, profit],
    open: [
      pair,
      profit,
      figure('Current Rate', 'current_rate', RATE),
      time('Entry', 'open_timestamp'),
      position,
      figure('Stake', 'stake_amount', 80),
      id,
    ],
    closed: [
      pair,
      profit,
      time('Exit', 'close_timestamp', 124),
      time('Entry', 'open_timestamp', 124),
      position,
      {
        ...figure('Duration', 'trade_duration_s', 88),
        valueFormatter: ({ value }) => clockTime(value as number),
      },
      { headerName: 'Exit reason', field: 'exit_reason', width: 100 },
      id,
    ],
    performance: [pair, profit, figure('Trades', 'count')],
  };
  return columns[kind].map((column) => ({ resizable: false, suppressMovable: true, ...column }));
}

/** Hours, minutes and seconds; a trade of days has more than 24 hours. */
export function clockTime(seconds: number | undefined): string {
  if (seconds === undefined || seconds === null) return '';
  const parts = [seconds / 3600, (seconds / 60) % 60, seconds % 60];
  return parts.map((part) => String(Math.floor(part)).padStart(2, '0')).join(':');
}

function figure(headerName: string, field: keyof GridRow, width = 90): Column {
  return { headerName, field, width, type: 'rightAligned' };
}

function time(headerName: string, field: keyof GridRow, width = 130): Column {
  return { headerName, field, width, valueFormatter: ({ value }) => relativeTime(value as number) };
}
