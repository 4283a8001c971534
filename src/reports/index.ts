export { LedgerGridComponent, type LedgerSort } from './ledger/ledger-grid.component';
export type { LedgerTrade } from './ledger/ledger-trade.record';
