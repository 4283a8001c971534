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
export type { RunStore } from './run-store';
export { injectAccountOf } from './trader-account';
