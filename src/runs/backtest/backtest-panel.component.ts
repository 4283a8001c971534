/*
 * Holds the start form for a backtest and plugs it into the shared run panel. The panel's hooks
 * fill the form from a trader and a range of days, start hands the form's values to the launch of
 * the base class, and follow picks the view to show for a run according to its provider.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import type { DateTime } from 'luxon';
import type { Trader } from '../../records/trader';
import { BacktestService } from '../backtest.service';
import { DateRangeComponent, rangeControls } from '../panel/date-range.component';
import { NoTradersComponent } from '../panel/no-traders.component';
import { BELOW_FIRST } from '../panel/positions';
import { RunPanel } from '../panel/run-panel';
import { RunPanelFrameComponent } from '../panel/run-panel-frame.component';
import { StoredCandlesComponent } from '../panel/stored-candles.component';
import type { BacktestRun } from '../../records/run';

/** Tests the open strategy on past candles, and shows what came of it. */
@Component({
  selector: 'backtest',
  exportAs: 'backtest',
  imports: [
    DateRangeComponent,
    MatFormFieldModule,
    MatInput,
    MatRadioModule,
    MatSlideToggle,
    NoTradersComponent,
    ReactiveFormsModule,
    RunPanelFrameComponent,
    StoredCandlesComponent,
  ],
  templateUrl: './backtest-panel.component.html',
})
export class BacktestPanelComponent extends RunPanel<BacktestRun, BacktestService> {
  /**
   * The values under overrides are placeholders until takeTrader puts in the trader's own. The
   * names of the controls matter: takeTrader and takeRange patch by name, and start passes the
   * whole structure on.
   */
  readonly backtestForm = new FormGroup({
    options: new FormGroup({
      protections: new FormControl(true, { nonNullable: true }),
      eps: new FormControl(true, { nonNullable: true }),
    }),
    overrides: new FormGroup({
      max_open_trades: new FormControl(0),
      dry_run_wallet: new FormControl(1),
    }),
    ...rangeControls(),
  });

  readonly name = 'Backtest';
  readonly positions = BELOW_FIRST;
  /**
   * statusChanges doesn't emit the status a form has at the outset, so INVALID stands until the
   * first change.
   */
  protected readonly status = toSignal(this.backtestForm.statusChanges, { initialValue: 'INVALID' });

  constructor() {
    // The service is injected here because the base class takes it as an argument; inject works in
    // a constructor, even before super has returned.
    super(inject(BacktestService));
  }

  /** Back to the start form, with everything as it was. */
  newBacktest(): void {
    // Only the mode is set and the form is left alone, so the last values can be changed a little
    // and started again.
    this.mode.set('add');
  }

  refreshBacktests(): void {
    void this.loadHistory();
  }

  start(): Promise<void> {
    // Raw values include disabled controls, which the form's plain value would leave out.
    return this.launch(this.backtestForm.getRawValue());
  }

  /**
   * A docker run goes to the history, a batch run to the unfinished ones together with the
   * occasion. With another provider the mode stays as it is.
   */
  protected override follow({ provider }: BacktestRun, occasion?: string): void {
    this.logger.trace('Backtest provider is', provider);
    if (provider === 'docker') this.changeMode('history');
    if (provider === 'batch') this.changeMode('unfinished', occasion);
  }

  protected override takeTrader({ max_open_trades, dry_run_wallet }: Trader): void {
    // Patches these two fields and leaves the options and the days untouched.
    this.backtestForm.controls.overrides.patchValue({ max_open_trades, dry_run_wallet });
  }

  protected override takeRange(days: { start: DateTime; end: DateTime }): void {
    this.backtestForm.patchValue(days);
  }
}
