import { protectionTypes } from '../strategy-options';
import type { Protection } from '../../records/strategy';

const FIELDS: { name: keyof Protection; label: string; unit: string }[] = [
  { name: 'lookback_period_candles', label: 'Lookback', unit: 'candles' },
  { name: 'trade_limit', label: 'Trades', unit: '' },
  { name: 'required_profit', label: 'Profit', unit: '%' },
  { name: 'stop_duration_candles', label: 'Duration', unit: 'candles' },
  { name: 'stop_duration_in_seconds', label: 'Duration', unit: 'mins' },
];

/**
 * What a protection is called, and the parameters that it came with. They are read from the stored values: a
 * field that is emptied to type another number must not go away.
 */
export function describeProtection(stored: Record<string, unknown>) {
  const known = protectionTypes.find(({ type }) => type === stored['type']);
  return {
    title: known?.title ?? 'No title',
    description: known?.description ?? 'No description',
    fields: FIELDS.filter(({ name }) => !!stored[name]),
  };
}
