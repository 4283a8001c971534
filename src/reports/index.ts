export { LedgerGridComponent } from './ledger/ledger-grid.component';
