import errors from '@feathersjs/errors';

// Validation, in small readers: each gives the value, or refuses it in words for the user.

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

/** A text as it was typed, with what to say when there is none, and how many characters it may have. */
export function textOf(value: unknown, { missing, most }: { missing: string; most: number }): string {
  if (typeof value !== 'string' || !value.trim()) refuse(missing);
  if (value.length > most) refuse(`This text is too long. It may have ${most} characters at most.`);
  return value;
}

/** What a user calls something of theirs, such as "A trader". */
export function nameOf(value: unknown, thing: string): string {
  return textOf(value, { missing: `${thing} needs a name`, most: LONGEST_NAME });
}
