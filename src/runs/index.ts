export { BacktestPanelComponent } from './backtest/backtest-panel.component';
export { BacktestService } from './backtest.service';
export { HyperoptPanelComponent } from './hyperopt/hyperopt-panel.component';
export { HyperoptService } from './hyperopt.service';
export { DailyProfitComponent } from './panel/daily-profit.component';
export type * from './run.record';
export type { RunStore } from './run-store';
