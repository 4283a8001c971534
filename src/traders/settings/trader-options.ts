/*
 * Lists the choices of the trader settings, built once when the module is loaded. The display
 * currencies are the fiat ones of the environment followed by all coins, so each coin that can be
 * traded with can also be displayed in.
 */
import { environment } from '../../core/environment';
import type { TraderSettings } from '../../records/trader';

/** What a trader may trade with. */
export const cryptocurrencies = environment.cryptocurrencies;

/** What its figures may be shown in. */
export const currencies = [
  ...environment.fiat_display_currency.map(({ currency }) => currency),
  ...cryptocurrencies,
];

/**
 * The value is typed by the handling field of the settings, so the two have to change together;
 * label and details are only text for the reader.
 */
export const pairlists: { value: TraderSettings['handling']; label: string; details: string }[] = [
  {
    value: 'StaticPairList',
    label: 'STATIC',
    details:
      'Uses a statically defined pair whitelist from the exchange configuration. This is the default method and will include all pairs whitelisted as a stake.',
  },
  {
    value: 'VolumePairList',
    label: 'DYNAMIC',
    details:
      'Employs sorting and filtering of pairs by their trading volume. Does not support backtesting mode.',
  },
];
