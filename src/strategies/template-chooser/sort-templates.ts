import type { StrategyTemplate } from '../../records/strategy';

export type TemplateProfile = 'aggressive' | 'moderate' | 'conservative';
export type TemplateSort = 'recent' | 'best';

const PROFILES: Record<string, TemplateProfile> = {
  '1m': 'aggressive',
  '3m': 'aggressive',
  '5m': 'aggressive',
  '6h': 'conservative',
  '8h': 'conservative',
  '12h': 'conservative',
  '1d': 'conservative',
  '1w': 'conservative',
};

/** The shorter the candles, the riskier the trading. */
export function getTemplateProfile(interval?: string): TemplateProfile {
  return PROFILES[interval ?? ''] ?? 'moderate';
}

/** The templates of a profile, newest or most profitable first; what lacks the figure comes last. */
export function sortTemplates(
  templates: readonly StrategyTemplate[],
  profile: TemplateProfile | 'all',
  sort: TemplateSort,
): StrategyTemplate[] {
  const rank = ({ origin, updatedAt }: StrategyTemplate) =>
    sort === 'best' ? (origin?.metrics?.totalProfit ?? -Infinity) : Date.parse(updatedAt ?? '') || 0;
  return templates
    .filter(({ values }) => profile === 'all' || getTemplateProfile(values?.interval) === profile)
    .map((template) => ({ template, rank: rank(template) }))
    .sort((one, other) => (one.rank === other.rank ? 0 : other.rank - one.rank))
    .map(({ template }) => template);
}
