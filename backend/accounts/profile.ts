import { LAYOUTS, SCHEMES, THEMES } from '../../src/records/user.ts';
import { isRecord } from '../core/query.ts';
import { refuse } from '../core/reading.ts';
import { only, type Account, type Call, type Data } from '../core/rights.ts';
import { COINS, FIAT_CURRENCIES } from '../world/market.ts';

/** Whether a field may have a value, in place of the one that is stored. */
type Test = (value: unknown, stored: unknown) => boolean;

const isText: Test = (value) => typeof value === 'string' || value === null;
const isSwitch: Test = (value) => typeof value === 'boolean';
const isGroup: Test = (value) => isRecord(value) || value === null;
const oneOf =
  (...choices: readonly unknown[]): Test =>
  (value) =>
    choices.includes(value);

const LOOK: Record<string, Test> = {
  scheme: oneOf(...SCHEMES),
  theme: oneOf(...Object.keys(THEMES)),
  layout: oneOf(...LAYOUTS),
};

/** What people may change of their account. Every page reads these fields: a wrong one would break them all. */
const PROFILE: Record<string, Test> = {
  name: (value) => typeof value === 'string' && value.trim() !== '',
  avatar: isText,
  anon: isSwitch,
  appearance: (value, stored) => isRecord(value) && !wrongField(value, LOOK, isRecord(stored) ? stored : {}),
  timezone: (value) => typeof value === 'string',
  displayCurrency: oneOf(...FIAT_CURRENCIES, ...Object.keys(COINS)),
  country: isText,
  language: isText,
  profile: oneOf('conservative', 'moderate', 'aggressive'),
  about: isText,
  title: isText,
  company: isText,
  notifications: isGroup,
  push: isGroup,
  supervised: isSwitch,
};

/** What staff may change besides. */
const STANDING: Record<string, Test> = { role: oneOf('admin', 'user', 'guest'), blocked: isSwitch };

export function acceptProfile(data: Data, { account, current = {} as Account }: Call<Account>): Data {
  const tests = account?.role === 'admin' ? { ...PROFILE, ...STANDING } : PROFILE;
  const changes = only(...Object.keys(tests))(data);
  const wrong = wrongField(changes, tests, current);
  if (wrong) refuse(`The field "${wrong}" can't have this value`);
  const { name, push } = changes;
  return {
    ...changes,
    ...(typeof name === 'string' && { name: name.trim().slice(0, 200) }),
    // Each device sends its own push token alone.
    ...(isRecord(push) && { push: { ...(current['push'] as object), ...push } }),
  };
}

/** The first field that has no test, or fails it. What is stored already may stay, whatever it is. */
function wrongField(data: Data, tests: Record<string, Test>, stored: Data): string | undefined {
  return Object.keys(data).find(
    (field) => data[field] !== stored[field] && !tests[field]?.(data[field], stored[field]),
  );
}
