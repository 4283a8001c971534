import errors from '@feathersjs/errors';

// Small readers for what callers send: each gives the value, or refuses it in words for the user.

const LONGEST_NAME = 200;

export function refuse(reason: string): never {
  throw new errors.BadRequest(reason);
}

export function isEmpty(value: unknown): value is '' | null | undefined {
  return value === '' || value === null || value === undefined;
}

/** Numbers come as the text that was typed, too; an emptied or unreadable field is none. */
export function numberOf(value: unknown, fits: (number: number) => boolean = () => true): number | undefined {
  const typed = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '');
  const number = typed ? Number(value) : NaN;
  return Number.isFinite(number) && fits(number) ? number : undefined;
}

export function switchOf(value: unknown, label: string): boolean {
  return typeof value === 'boolean' ? value : refuse(`"${label}" is either on or off`);
}

export function choiceOf<T extends string>(value: unknown, label: string, ...choices: T[]): T {
  const choice = choices.find((one) => one === value);
  return choice ?? refuse(`"${label}" must be one of: ${choices.join(', ')}`);
}

/** What a user calls something of theirs, such as "A trader". */
export function nameOf(value: unknown, thing: string): string {
  if (typeof value !== 'string' || !value.trim()) refuse(`${thing} needs a name`);
  if (value.length > LONGEST_NAME) refuse(`The name may have ${LONGEST_NAME} characters at most`);
  return value;
}
