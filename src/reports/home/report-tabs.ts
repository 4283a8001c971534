/**
 * Lists the report tabs with their full addresses and finds the tab for an address; the ids link a
 * chosen tab to its route.
 */
export interface ReportTab {
  id: string;
  title: string;
  route: string;
}

export const REPORT_TABS: readonly ReportTab[] = [
  { id: 'all-trades', title: 'Trades', route: '/reports/ledger/all-trades' },
  { id: 'backtests', title: 'Backtest Executions', route: '/reports/backtests/last-executions' },
  { id: 'hyperopts', title: 'Hyperopt Results', route: '/reports/hyperopts/last-executions' },
  { id: 'activities', title: 'System Activities', route: '/reports/system/activities' },
  { id: 'storage', title: 'Storage', route: '/reports/system/storage' },
];

/** The tab that an address belongs to, whatever stands behind it. */
export function tabOf(url: string): ReportTab | undefined {
  // A part of the address is enough: '/reports/system/storage?x=1' gives the storage tab, an
  // unlisted address undefined.
  return REPORT_TABS.find(({ route }) => url.includes(route));
}
