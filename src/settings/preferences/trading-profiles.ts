/**
 * The trading profiles to choose from, in order of rising risk. The value "moderate" is also the
 * default in preferencesOf of the preferences panel, so a change of it has to be made in both
 * places.
 */
export const TRADING_PROFILES = [
  {
    value: 'conservative',
    label: 'Conservative',
    description:
      'Lower risk strategies with more stable returns. Ideal for beginners or risk-averse traders.',
    icon: 'heroicons_outline:shield-check',
  },
  {
    value: 'moderate',
    label: 'Moderate',
    description: 'Balanced approach between risk and reward. Suitable for traders with some experience.',
    icon: 'heroicons_outline:adjustments-horizontal',
  },
  {
    value: 'aggressive',
    label: 'Aggressive',
    description: 'Higher risk strategies targeting maximum returns. Best for experienced traders.',
    icon: 'heroicons_outline:fire',
  },
];
