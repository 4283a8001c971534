import type { Page } from '../../core/backend/backend.service';
import type { Query } from '../../core/backend/query.service';
import { addend } from '../../core/figures';
import { startOf, type Day } from '../../records/calendar';
import { tellMoney, type LedgerTrade } from '../../records/ledger-trade';

/** What the figures of a year are made from. */
export const TAX_FIELDS = [
  'capitalGain',
  'stake_amount',
  'fee_open_cost',
  'fee_close_cost',
  'close_profit_abs',
  'realized_profit',
  'fiatOpenPrice',
  'fiatClosePrice',
  'dry_run',
] as const;

export type TaxRecord = Partial<Pick<LedgerTrade, (typeof TAX_FIELDS)[number]>>;

/** All amounts are in US dollars. */
export interface TaxFigures {
  trades: number;
  volume: number;
  gains: number;
  /** Not above zero. */
  losses: number;
  netGains: number;
  fees: number;
  /** Whether simulated trades are left out for sure. */
  isReal: boolean;
}

const PAGE = 5000;

/** The real trades of a calendar year, which begins and ends at midnight in that zone: play money isn't taxed. */
export function tradesOfYear(year: string, timezone: string): Query {
  const start = (of: number) => new Date(startOf(`${of}-01-01` as Day, timezone)).toISOString();
  return {
    open_date: { $gte: start(Number(year)), $lt: start(Number(year) + 1) },
    dry_run: { $ne: true },
  };
}

/** Reads page after page until every trade has been counted: a part of them would give too small a sum. */
export async function readFigures(
  find: (query: Query) => Promise<Page<TaxRecord>>,
  conditions: Query,
): Promise<TaxFigures> {
  const records: TaxRecord[] = [];
  for (;;) {
    const { total, data } = await find({
      $limit: PAGE,
      $skip: records.length,
      $select: TAX_FIELDS,
      $sort: { _id: 1 }, // else the pages may overlap
      ...conditions,
    });
    records.push(...data);
    if (!data.length || records.length >= total) return taxFigures(total, records);
  }
}

export function taxFigures(trades: number, records: TaxRecord[]): TaxFigures {
  const sum = (valueOf: (record: TaxRecord) => number) =>
    records.reduce((total, record) => total + valueOf(record), 0);
  const gain = ({ capitalGain }: TaxRecord) => addend(capitalGain);
  return {
    trades,
    volume: sum(({ stake_amount, fiatOpenPrice }) => addend(stake_amount) * (fiatOpenPrice ?? 1)),
    gains: sum((record) => Math.max(0, gain(record))),
    losses: sum((record) => Math.min(0, gain(record))),
    netGains: sum(gain),
    fees: sum(
      ({ fee_open_cost, fee_close_cost, fiatOpenPrice, fiatClosePrice }) =>
        (addend(fee_open_cost) + addend(fee_close_cost)) * (fiatClosePrice ?? fiatOpenPrice ?? 1),
    ),
    isReal: tellMoney(records),
  };
}
