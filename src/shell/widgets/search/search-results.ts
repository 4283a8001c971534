/*
 * Turns the loaded traders, strategies and exchanges into groups of uniform search results for one
 * term. Each list is filtered by the same case-blind test and mapped to a title, a link and an
 * icon, and empty groups are dropped at the end.
 */
import type { ExchangeAccount } from '../../../records/exchange';
import type { Strategy } from '../../../records/strategy';
import type { Trader } from '../../../records/trader';

export interface SearchResult {
  id: string;
  title?: string;
  subtitle?: string;
  link: string;
  icon: string;
}

export interface SearchResultGroup {
  id: 'traders' | 'strategies' | 'exchanges';
  label: string;
  results: SearchResult[];
}

export interface SearchLists {
  traders: readonly Trader[];
  strategies: readonly Strategy[];
  exchanges: readonly ExchangeAccount[];
}

/** What matches a term, by kind; kinds without a match are left out. */
export function findMatches(
  { traders, strategies, exchanges }: SearchLists,
  term: string,
): SearchResultGroup[] {
  const wanted = term.toLowerCase();
  // Missing names are no strings and never match. 'BIN' finds 'My Binance' as 'bin' within 'my
  // binance'; an empty term matches every string.
  const matches = (text: unknown) => typeof text === 'string' && text.toLowerCase().includes(wanted);

  // The order here is the order of the answer. A trader is also found by which, and its subtitle
  // falls back from the exchange's name to which, then to an empty string.
  const groups: SearchResultGroup[] = [
    {
      id: 'traders',
      label: 'Traders',
      results: traders
        .filter(({ name, which }) => matches(name) || matches(which))
        .map(({ _id, name, which, exchange, running }) => ({
          id: _id,
          title: name,
          subtitle: exchange?.name ?? which ?? '',
          link: `/traders/${_id}`,
          icon: `heroicons_outline:${running ? 'play' : 'pause'}`,
        })),
    },
    {
      id: 'strategies',
      label: 'Strategies',
      results: strategies
        .filter(({ name }) => matches(name))
        .map(({ _id, name }) => ({
          id: _id,
          title: name,
          link: `/strategies/${_id}`,
          icon: 'heroicons_outline:chart-bar',
        })),
    },
    {
      id: 'exchanges',
      label: 'Exchanges',
      results: exchanges
        .filter(({ name }) => matches(name))
        .map(({ _id, name }) => ({
          id: _id,
          title: name,
          link: `/exchanges/${_id}`,
          icon: 'heroicons_outline:building-library',
        })),
    },
  ];
  return groups.filter(({ results }) => results.length);
}
