const KEY = 'overviewAccordions';
const INITIAL = { tradingStats: true, weeklyReport: false, hourlyPerformance: false, openTrades: false };

export type OverviewPanels = typeof INITIAL;
export type OverviewPanel = keyof OverviewPanels;

/** Which panels of the overview are open, as the user has left them. */
export function readOverviewAccordions(): OverviewPanels {
  try {
    return { ...INITIAL, ...(JSON.parse(localStorage.getItem(KEY) ?? '{}') as Partial<OverviewPanels>) };
  } catch {
    return INITIAL;
  }
}

export function storeOverviewAccordions(panels: OverviewPanels): void {
  try {
    localStorage.setItem(KEY, JSON.stringify(panels));
  } catch {
    // Without room in the storage the panels are as at first next time.
  }
}
