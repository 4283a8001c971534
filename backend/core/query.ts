import { isDeepStrictEqual } from 'node:util';
import errors from '@feathersjs/errors';
import { RE2JS } from 're2js';
import { currentCaller, othersHaveBegun } from './limits/concurrency-limit.ts';
import { Mutex } from './limits/mutex.ts';

/** What a caller may send besides plain field conditions; everything else is refused. */
export interface Query {
  $limit?: number;
  $skip?: number;
  $sort?: Record<string, 1 | -1>;
  $select?: string[];
  [field: string]: unknown;
}

type Test = (record: object) => boolean;

const PAGE_OPTIONS = new Set(['$limit', '$skip', '$sort', '$select', '$chart']);
const MOST_SORT_FIELDS = 5;
const LONGEST_PATTERN = 200;
/** In steps of some 15 ns. */
const COSTS = {
  /** For each character and each sign of the pattern: six times as long as it takes, since no page needs patterns. */
  pattern: 6,
  /** For each character. */
  word: 0.1,
  /** For each character, and each of the word's own: in the worst case a long one is compared again and again. */
  longWord: 0.015,
  /** For each step of a field's path. */
  condition: 10,
  /** For each character of its JSON. */
  object: 1,
  /** For each entry of a record's list. */
  entry: 1,
  /** For each field of two records, and for each character of the dearer text; Latin ones cost little. */
  order: 3,
  latinLetter: 0.3,
  letter: 3,
};
const PATTERN_SIGNS = /[\\^$.*+?()[\]{}|]/;

/** What a query may still cost. */
interface Budget {
  conditions: number;
  patterns: number;
  /** In all that is read and compared, see `COSTS`. */
  work: number;
}

/** Some 30 ms: so long all others wait. */
const FOR_CALLERS: Readonly<Budget> = { conditions: 100, patterns: 5, work: 2_000_000 };
/** Some 300 ms. */
const IN_TURN: Readonly<Budget> = { ...FOR_CALLERS, work: 20_000_000 };
const FOR_THE_SERVER: Readonly<Budget> = { conditions: Infinity, patterns: Infinity, work: Infinity };

const mutex = new Mutex();

/**
 * The records that a query matches, in its order. Only known operators pass, and patterns run in an engine whose time
 * grows with pattern and text alone. Whatever a caller's query compares and sorts has its cost, up to a limit, so that
 * none can hold up the server.
 */
export function search<T extends object>(records: Iterable<T>, query: Query, isOfCaller = false): T[] {
  return searchWithin({ ...(isOfCaller ? FOR_CALLERS : FOR_THE_SERVER) }, records, query);
}

/** The same for a caller who can wait: a costly question takes turns with all other such ones, and may cost more. */
export async function searchInTurn<T extends object>(read: () => Iterable<T>, query: Query): Promise<T[]> {
  const budget = { ...FOR_CALLERS };
  try {
    return searchWithin(budget, read(), query);
  } catch (error) {
    if (budget.work >= 0) throw error;
  }
  // Of each caller there is one in the line.
  return mutex.run(`of ${currentCaller()}`, () =>
    mutex.run('all', async () => {
      await othersHaveBegun();
      return searchWithin({ ...IN_TURN }, read(), query);
    }),
  );
}

function searchWithin<T extends object>(budget: Budget, records: Iterable<T>, query: Query): T[] {
  const test = compileQuery(query, budget);
  const fields = readSort(query.$sort);
  const found: T[] = [];
  for (const record of records) if (test(record)) found.push(record);
  return fields.length ? inOrder(found, fields, budget) : found;
}

function compileQuery(query: Query, budget: Budget): Test {
  return allOf(
    Object.entries(query)
      .filter(([key]) => !PAGE_OPTIONS.has(key))
      .map(([key, condition]) => compileEntry(key, condition, budget)),
  );
}

function compileEntry(key: string, condition: unknown, budget: Budget): Test {
  if (--budget.conditions < 0) throw new errors.BadRequest('The query has too many conditions');
  if (key === '$or' || key === '$and') {
    if (!Array.isArray(condition)) throw new errors.BadRequest(`${key} needs a list`);
    const tests = condition.map((part) => {
      if (!isRecord(part)) throw new errors.BadRequest(`${key} needs a list of conditions`);
      return allOf(Object.entries(part).map(([field, value]) => compileEntry(field, value, budget)));
    });
    return key === '$and' ? allOf(tests) : (record) => tests.some((test) => test(record));
  }
  if (key.startsWith('$')) throw new errors.BadRequest(`Unknown query operator ${key}`);

  const path = key.split('.');
  const test = compileCondition(condition, budget);
  const cost = path.length * COSTS.condition;
  return (record) => {
    spend(budget, cost);
    return test(valueAt(record, path));
  };
}

function compileCondition(condition: unknown, budget: Budget): (value: unknown) => boolean {
  const operators = isRecord(condition) ? Object.keys(condition) : [];
  if (!isRecord(condition) || !operators.some((key) => key.startsWith('$'))) {
    return among([condition], budget);
  }
  const tests = operators
    .filter((operator) => operator !== '$options')
    .map((operator) => {
      if (--budget.conditions < 0) throw new errors.BadRequest('The query has too many conditions');
      return compileOperator(operator, condition[operator], condition, budget);
    });
  return (value) => tests.every((test) => test(value));
}

function compileOperator(
  operator: string,
  wanted: unknown,
  condition: Record<string, unknown>,
  budget: Budget,
): (value: unknown) => boolean {
  switch (operator) {
    case '$ne': {
      const equal = among([wanted], budget);
      return (value) => !equal(value);
    }
    case '$in':
    case '$nin': {
      if (!Array.isArray(wanted)) throw new errors.BadRequest(`${operator} needs a list`);
      const within = among(wanted, budget);
      return operator === '$in' ? within : (value) => !within(value);
    }
    case '$gt':
      return ordered(wanted, (order) => order > 0);
    case '$gte':
      return ordered(wanted, (order) => order >= 0);
    case '$lt':
      return ordered(wanted, (order) => order < 0);
    case '$lte':
      return ordered(wanted, (order) => order <= 0);
    case '$regex': {
      const test = compilePattern(wanted, condition['$options'] === 'i', budget);
      return (value) => typeof value === 'string' && test(value);
    }
    default:
      throw new errors.BadRequest(`Unknown query operator ${operator}`);
  }
}

function compilePattern(pattern: unknown, anyCase: boolean, budget: Budget): (text: string) => boolean {
  if (typeof pattern !== 'string') throw new errors.BadRequest('$regex needs a text');
  const unescaped = pattern.replace(/\\\W/g, '');
  // Search boxes send words with their signs escaped, which need no engine.
  if (!PATTERN_SIGNS.test(unescaped)) {
    const word = new RegExp(pattern, anyCase ? 'i' : '');
    const cost = Math.max(COSTS.word, pattern.length * COSTS.longWord);
    return (text) => {
      spend(budget, text.length * cost);
      return word.test(text);
    };
  }
  if (pattern.length > LONGEST_PATTERN)
    throw new errors.BadRequest(`A pattern may have ${LONGEST_PATTERN} characters at most`);
  // `.{0,999}` is short, and unfolds to a thousand steps.
  if (/\{\d/.test(unescaped)) throw new errors.BadRequest('Patterns with counted repeats are not supported');
  if (--budget.patterns < 0) throw new errors.BadRequest('The query has too many patterns');
  const compiled = compile(pattern, anyCase);
  return (text) => {
    spend(budget, text.length * pattern.length * COSTS.pattern);
    return compiled.matcher(text).find();
  };
}

function spend(budget: Budget, cost: number): void {
  budget.work -= cost;
  if (budget.work < 0)
    throw new errors.BadRequest('This search takes too long. Please use fewer and plainer words.');
}

function compile(pattern: string, anyCase: boolean): RE2JS {
  try {
    return RE2JS.compile(pattern, anyCase ? RE2JS.CASE_INSENSITIVE : 0);
  } catch {
    throw new errors.BadRequest('Invalid search pattern');
  }
}

/** As in a dictionary: capitals stand beside their small letters, not before all of them. */
const ALPHABET = new Intl.Collator('en');
/** How much of a text decides its place. */
const DECISIVE = 300;
/** Comparing takes the square of how many there are in a row; letters of real words have two or three. */
const MANY_MARKS = /(\p{M}{3})\p{M}+/gu;
const LATIN = /^[\0-\u024f]*$/;

interface SortField {
  path: string[];
  sign: number;
}

function readSort(sort: Query['$sort']): SortField[] {
  if (!sort) return [];
  if (!isRecord(sort)) refuseSort();
  if (Object.keys(sort).length > MOST_SORT_FIELDS)
    throw new errors.BadRequest(`$sort takes ${MOST_SORT_FIELDS} fields at most`);
  return Object.entries(sort).map(([field, direction]) => {
    if (field.startsWith('$') || ![1, -1, '1', '-1'].includes(direction)) refuseSort();
    return { path: field.split('.'), sign: Number(direction) };
  });
}

/** By the fields in the order in which they are named; missing values come first. */
function inOrder<T extends object>(records: T[], fields: SortField[], budget: Budget): T[] {
  const rows = records.map((record) => ({
    record,
    places: fields.map(({ path }) => placeOf(valueAt(record, path))),
  }));
  rows.sort((a, b) => {
    for (let index = 0; index < fields.length; index++) {
      const [one, other] = [a.places[index]!, b.places[index]!];
      spend(budget, COSTS.order + Math.max(one.cost, other.cost));
      const order =
        typeof one.value === 'string' && typeof other.value === 'string'
          ? ALPHABET.compare(one.value, other.value)
          : compare(one.value, other.value);
      if (order) return order * fields[index]!.sign;
    }
    // Ids grow with time: the newest is first also among records of the same millisecond.
    return compare(valueAt(a.record, ['_id']), valueAt(b.record, ['_id'])) * fields[0]!.sign;
  });
  return rows.map(({ record }) => record);
}

/** What decides where a value stands, and what it costs to compare it with a text. */
function placeOf(value: unknown): { value: unknown; cost: number } {
  if (typeof value !== 'string') return { value, cost: 0 };
  const start = value.slice(0, DECISIVE).replace(MANY_MARKS, '$1');
  return { value: start, cost: start.length * (LATIN.test(start) ? COSTS.latinLetter : COSTS.letter) };
}

function refuseSort(): never {
  throw new errors.BadRequest('$sort takes field names with 1 or -1, in an address as $sort[name]=1');
}

/** An address can name a single field without a list. */
export function select<T extends { _id: string }>(record: T, fields: unknown): T {
  if (!fields) return record;
  const chosen: Record<string, unknown> = { _id: record._id };
  for (const field of [fields].flat()) {
    if (typeof field === 'string' && Object.hasOwn(record, field)) chosen[field] = record[field as keyof T];
  }
  return chosen as T;
}

/** The fields that a query asks about or orders by. */
export function fieldsOf(query: Query): string[] {
  return Object.entries(query).flatMap(([key, value]) =>
    key.startsWith('$') ? [value].flat().filter(isRecord).flatMap(fieldsOf) : key.split('.')[0]!,
  );
}

/** A plain one: binary data, which sockets can send, is none. */
export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value) && !ArrayBuffer.isView(value);
}

function allOf(tests: Test[]): Test {
  return (record) => tests.every((test) => test(record));
}

function valueAt(record: unknown, path: string[]): unknown {
  let value = record;
  for (const step of path) {
    if (typeof value !== 'object' || value === null || !Object.hasOwn(value, step)) return undefined;
    value = (value as Record<string, unknown>)[step];
  }
  return value;
}

/**
 * Whether a value is one of those wanted. A missing value equals null, and a list equals each of its elements.
 * Addresses carry nothing but texts, so a text also stands for what it reads as.
 */
function among(wanted: unknown[], budget: Budget): (value: unknown) => boolean {
  const set = new Set(wanted.flatMap((one) => [one ?? null, ...readings(one)]));
  const objects = wanted.filter((one) => typeof one === 'object' && one !== null);
  const cost = JSON.stringify(objects).length * COSTS.object;
  const unclear = wanted.find((one) => typeof one === 'string' && !WORDS.has(one));
  return (value) => {
    if (Array.isArray(value)) {
      spend(budget, value.length * COSTS.entry);
      return value.some((one) => set.has(one));
    }
    if (typeof value === 'boolean' && unclear !== undefined) refuseText(unclear, 'neither true nor false');
    if (!isRecord(value)) return set.has(value ?? null);
    spend(budget, cost);
    return objects.some((one) => isDeepStrictEqual(value, one));
  };
}

const WORDS = new Map<unknown, boolean | null>([
  ['true', true],
  ['false', false],
  ['null', null],
]);

function readings(value: unknown): unknown[] {
  if (WORDS.has(value)) return [WORDS.get(value)];
  return typeof value === 'string' ? [numberIn(value)] : [];
}

/** Only values of the same kind can be compared; a text is read as the kind of each value. */
function ordered(wanted: unknown, holds: (order: number) => boolean): (value: unknown) => boolean {
  if (typeof wanted !== 'string') {
    const comparable = typeof wanted !== 'object';
    return (value) => comparable && typeof value === typeof wanted && holds(compare(value, wanted));
  }
  const number = numberIn(wanted);
  const time = DATE.test(wanted) ? Date.parse(/T[\d:.]+$/.test(wanted) ? `${wanted}Z` : wanted) : NaN;
  return (value) => {
    if (typeof value === 'number') {
      if (isNaN(number)) refuseText(wanted, 'no number');
      return holds(value - number);
    }
    if (typeof value !== 'string') return false;
    if (!MOMENT.test(value)) return holds(compare(value, wanted));
    if (isNaN(time)) refuseText(wanted, 'no date');
    return holds(Date.parse(value) - time);
  };
}

/** As records hold them. */
const MOMENT = /^\d{4}-\d\d-\d\dT[\d:.]+Z$/;
/** As callers write them; without a zone it is UTC. */
const DATE = /^\d{4}-\d\d-\d\d(T\d\d:\d\d[\d:.]*(Z|[+-]\d\d:\d\d)?)?$/;

function numberIn(text: string): number {
  return text.trim() ? Number(text) : NaN;
}

/** A list that silently lacks records, or has too many, would pass for the right one. */
function refuseText(text: unknown, fault: string): never {
  throw new errors.BadRequest(`'${String(text)}' is ${fault}`);
}

/** Lists and records have no order. */
function compare(a: unknown, b: unknown): number {
  if (a === b || (typeof a === 'object' && typeof b === 'object' && a && b)) return 0;
  if (a === undefined || a === null) return -1;
  if (b === undefined || b === null) return 1;
  return a < b ? -1 : a > b ? 1 : 0;
}
