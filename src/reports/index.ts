export { LedgerGridComponent, type LedgerSort } from './ledger/ledger-grid.component';
