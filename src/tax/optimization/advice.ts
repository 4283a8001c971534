/** What the advisory offers. */
export const STRATEGIES = [
  {
    icon: 'heroicons_outline:globe-alt',
    title: 'Tax-Efficient Jurisdictions',
    text: 'Learn which countries tax digital assets lightly or not at all, what residence there asks of you, and how it fits your life.',
  },
  {
    icon: 'heroicons_outline:shield-check',
    title: 'Offshore Structuring & Asset Protection',
    text: 'Trusts, foundations and holding structures that keep what you own apart from what you risk, set up in line with the law.',
  },
  {
    icon: 'heroicons_outline:scale',
    title: 'Capital Defense Strategies',
    text: 'Residency, citizenship by investment and banking in several jurisdictions, so that no single country decides over your capital.',
  },
  {
    icon: 'heroicons_outline:map',
    title: 'Personalized Roadmap',
    text: 'A plan of your own, built from your citizenships, residencies, income and goals, with the steps in the order that pays off.',
  },
] as const;

/**
 * The figures are finished texts and not numbers: signs such as '$', '+' and '%' are part of them,
 * and nothing calculates or formats them. A change is made by rewriting the text. `as const` makes
 * the list and its entries read-only for TypeScript, so the component can share this one array
 * without copying it.
 */
export const TRUST = [
  { figure: '50+', label: 'Jurisdictions analyzed' },
  { figure: '$2B+', label: 'Assets under advisory' },
  { figure: '98%', label: 'Client satisfaction' },
] as const;
