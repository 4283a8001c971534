export { BacktestPanelComponent } from './backtest/backtest-panel.component';
export { BacktestService } from './backtest.service';
export {
  readCurrencySettings,
  valuesFor,
  writeCurrencySettings,
  type PerCurrencySettings,
} from './hyperopt/currency-settings';
export { HyperoptPanelComponent } from './hyperopt/hyperopt-panel.component';
export { HyperoptService } from './hyperopt.service';
export { DailyProfitComponent } from './panel/daily-profit.component';
export { DateRangeComponent } from './panel/date-range.component';
export { NoTradersComponent } from './panel/no-traders.component';
export { FigureStripComponent } from './report/figure-strip.component';
export { OutcomeRingComponent } from './report/outcome-ring.component';
export { outcomesOf } from './report/outcomes';
export { readReport, testOf, type Exit, type RunFigures } from './report/read-report';
export { partColour, ringChart, type RingPart } from './report/ring-chart';
export { TestedRangeComponent } from './report/tested-range.component';
export { whyNothingWasBought } from './report/without-trades';
export type { RunStore } from './run-store';
export { injectAccountOf } from './trader-account';
