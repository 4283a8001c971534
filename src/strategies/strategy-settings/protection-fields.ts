import { PROTECTION_LIMITS } from '../../records/strategy';
import { protectionTypes } from '../strategy-options';

const FIELDS = Object.entries(PROTECTION_LIMITS).flatMap(([name, { label, unit }]) =>
  unit === undefined ? [] : { name, label, unit },
);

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
