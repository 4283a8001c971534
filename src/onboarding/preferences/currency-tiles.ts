/*
 * Joins the configured display currencies with the countries into tiles that are sorted by country
 * name.
 */
import { environment } from '../../core/environment';
import type { Country } from '../../records/user';

export interface CurrencyTile {
  currency: string;
  name: string;
  flagImagePos: string;
}

/** The currencies that amounts can be shown in, by their countries' names. */
export function currencyTiles(countries: readonly Country[]): CurrencyTile[] {
  // Codes are compared in lower case on both sides, so 'US' finds 'us'.
  const known = new Map(countries.map((country) => [country.iso.toLowerCase(), country]));
  // A currency without a known country is dropped by the empty list. flatMap returns a new array,
  // so sorting leaves the environment's list as it is.
  return environment.fiat_display_currency
    .flatMap(({ currency, iso }) => {
      const country = known.get(iso.toLowerCase());
      return country ? { currency, name: country.name, flagImagePos: country.flagImagePos } : [];
    })
    .sort((a, b) => a.name.localeCompare(b.name));
}
