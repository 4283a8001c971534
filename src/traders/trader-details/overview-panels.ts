import { remember, remembered } from '../../kit/storage/remembered';

const KEY = 'overviewAccordions';
const INITIAL = { tradingStats: true, weeklyReport: false, hourlyPerformance: false, openTrades: false };

export type OverviewPanels = typeof INITIAL;
export type OverviewPanel = keyof OverviewPanels;

/** Which panels of the overview are open, as the user has left them. */
export function readOverviewAccordions(): OverviewPanels {
  return { ...INITIAL, ...remembered(KEY) };
}

export function storeOverviewAccordions(panels: OverviewPanels): void {
  remember(KEY, panels);
}
