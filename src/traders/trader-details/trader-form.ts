import {
  FormBuilder,
  Validators,
  type AbstractControl,
  type FormControl,
  type ValidationErrors,
} from '@angular/forms';
import type { Trader, TraderPricing, TraderSettings } from '../../records/trader';

const builder = new FormBuilder().nonNullable;
const { required, min } = Validators;

/** What a text field of the form holds: as it was loaded, or as it was typed. */
type Typed = string | number | null;
type OrderType = TraderSettings['order_types']['entry'];

export type TraderForm = ReturnType<typeof buildTraderForm>;

/** The settings of a trader, as one begins with them. */
export function buildTraderForm() {
  return builder.group({
    _id: ['', required],
    name: ['', required],
    stake_currency: 'BTC',
    stake_amount: builder.control<Typed>('0.025', required),
    dry_run: [true, required],
    dry_run_wallet: numeric('1'),
    max_open_trades: numeric('10'),
    tradable_balance_ratio: numeric(95),
    handling: builder.control<TraderSettings['handling']>('VolumePairList'),
    strategyId: builder.control(''),
    plugins: builder.group({
      number_assets: numeric(30),
      refresh_period: numeric(3),
      sortByPerformance: true,
      ignoreLowValue: true,
      removeRecentlyListed: true,
      removeRecentlyListedDays: numeric(20),
    }),
    cancel_open_orders_on_exit: true,
    fiat_display_currency: 'USD',
    unfilledtimeout: builder.group({ entry: numeric(30), exit: numeric(30) }),
    order_types: builder.group({
      entry: builder.control<OrderType>('limit'),
      exit: builder.control<OrderType>('limit'),
      stoploss: builder.control<OrderType>('market'),
      stoploss_on_exchange: false,
    }),
    entry_pricing: pricing(),
    exit_pricing: pricing(),
  });
}

/** Shows a trader, with the usual settings where it has none: nothing stays of the one before. */
export function fillTraderForm(form: TraderForm, trader: Trader, displayCurrency = 'USD'): void {
  form.reset({ fiat_display_currency: displayCurrency });
  form.patchValue(trader as object);
}

/** What a save sends: the numbers as numbers, and the stake as it was typed. */
export function readTraderForm(form: TraderForm): Partial<Trader> {
  const { plugins, unfilledtimeout, ...values } = form.getRawValue();
  return {
    ...values,
    strategyId: values.strategyId || undefined, // left out while none has been chosen
    dry_run_wallet: Number(values.dry_run_wallet),
    max_open_trades: Number(values.max_open_trades),
    tradable_balance_ratio: Number(values.tradable_balance_ratio),
    plugins: {
      ...plugins,
      number_assets: Number(plugins.number_assets),
      refresh_period: Number(plugins.refresh_period),
      removeRecentlyListedDays: Number(plugins.removeRecentlyListedDays),
    },
    unfilledtimeout: { entry: Number(unfilledtimeout.entry), exit: Number(unfilledtimeout.exit) },
  } as Partial<Trader>;
}

/**
 * Whether trades are made with the same. None of it is chosen without the rest: an amount for simulated money would
 * be far too much real money.
 */
export function hasSameStake(one: Partial<Trader>, other: Partial<Trader>): boolean {
  const fields = ['dry_run', 'stake_currency', 'stake_amount'] as const;
  return fields.every((field) => one[field] === other[field]);
}

function pricing() {
  return builder.group({
    price_side: builder.control<TraderPricing['price_side']>('same'),
    price_last_balance: 0,
    use_order_book: true,
    order_book_top: builder.control<number | null>(1, min(1)),
  });
}

/** A text field for a number; emptied, it means 0. */
function numeric(value: Typed): FormControl<Typed> {
  return builder.control(value, isNumber);
}

function isNumber({ value }: AbstractControl<Typed>): ValidationErrors | null {
  return Number.isFinite(Number(value)) ? null : { number: true };
}
