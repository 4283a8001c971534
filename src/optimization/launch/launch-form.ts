/*
 * Builds the typed form for a new run, with its starting values and lower limits. The dates begin
 * empty and without validators; RunLaunch sets both according to the time range.
 */
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { DateTime } from 'luxon';

/**
 * Nullable because an emptied number field holds null, which required then refuses. The limit is
 * inclusive: with 0.001 a stake of 0.001 passes.
 */
const amount = (value: number, least: number) =>
  new FormControl<number | null>(value, [Validators.required, Validators.min(least)]);
const option = (value: boolean) => new FormControl(value, { nonNullable: true });

/** The request for a run; each kind has one field that the other lacks. */
export function launchForm(kind: 'backtest' | 'hyperopt', currency = 'USDT') {
  return new FormGroup({
    start: new FormControl<DateTime | null>(null),
    end: new FormControl<DateTime | null>(null),
    options: new FormGroup({ protections: option(true), eps: option(false) }),
    overrides: new FormGroup<{
      max_open_trades: FormControl<number | null>;
      dry_run_wallet: FormControl<number | null>;
      fee?: FormControl<number | null>;
      /**
       * Just one of fee and epochs exists at run time, depending on the kind, so code that reads
       * either must expect undefined.
       */
      epochs?: FormControl<number | null>;
      stake_currency: FormControl<string>;
      stake_amount: FormControl<number | null>;
    }>({
      max_open_trades: amount(3, 1),
      dry_run_wallet: amount(1000, 1),
      ...(kind === 'backtest' ? { fee: amount(0.1, 0) } : { epochs: amount(300, 10) }),
      stake_currency: new FormControl(currency, { nonNullable: true }),
      stake_amount: amount(100, 0.001),
    }),
  });
}
