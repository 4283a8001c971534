import type { TraderSettings } from '../../../src/records/trader.ts';

/** What a bot goes by where its user hasn't said anything. */
export const USUAL_SETTINGS: Readonly<TraderSettings> = {
  stake_currency: 'BTC',
  stake_amount: '0.025',
  dry_run: true,
  dry_run_wallet: 1,
  max_open_trades: 10,
  tradable_balance_ratio: 95,
  handling: 'VolumePairList',
  plugins: {
    number_assets: 30,
    refresh_period: 3,
    sortByPerformance: true,
    ignoreLowValue: true,
    removeRecentlyListed: true,
    removeRecentlyListedDays: 20,
  },
  cancel_open_orders_on_exit: true,
  fiat_display_currency: 'USD',
  unfilledtimeout: { entry: 30, exit: 30 },
  order_types: { entry: 'limit', exit: 'limit', stoploss: 'market', stoploss_on_exchange: false },
  entry_pricing: { price_side: 'same', price_last_balance: 0, use_order_book: true, order_book_top: 1 },
  exit_pricing: { price_side: 'same', price_last_balance: 0, use_order_book: true, order_book_top: 1 },
};

/** With how much a new bot plays, by its user's trading profile. It is written down: tests of its strategy begin with it. */
export function riskOf(profile: unknown): Partial<TraderSettings> {
  if (profile === 'conservative') return { max_open_trades: 5, tradable_balance_ratio: 50 };
  if (profile === 'aggressive') return { max_open_trades: 15, tradable_balance_ratio: 99 };
  const { max_open_trades, tradable_balance_ratio } = USUAL_SETTINGS;
  return { max_open_trades, tradable_balance_ratio };
}

/** The bot's own settings over the usual ones. */
export function settingsOf(bot: Partial<TraderSettings>): TraderSettings {
  const own = Object.keys(USUAL_SETTINGS).map((key) => [key, bot[key as keyof TraderSettings]]);
  const settings = {
    ...USUAL_SETTINGS,
    ...Object.fromEntries(own.filter(([, value]) => value !== undefined)),
  };
  return { ...settings, plugins: { ...USUAL_SETTINGS.plugins, ...bot.plugins } };
}
