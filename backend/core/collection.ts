import errors from '@feathersjs/errors';
import type { Params } from '@feathersjs/feathers';
import { newId } from './ids.ts';
import { search, searchInTurn, type Query } from './query.ts';
import { isCounted, weigh, type Quotas } from './limits/quotas.ts';
import type { Store } from './store.ts';

export interface Stored {
  _id: string;
  userId?: string;
  createdAt?: string;
  updatedAt?: string;
  /** Chosen by the client that has made the record, and by no other one. */
  nonce?: string;
}

export interface Page<T> {
  total: number;
  limit: number;
  skip: number;
  data: T[];
}

export interface CollectionParams extends Params<Query> {
  /** The account whose records this call may touch; missing for calls of the server itself. */
  scope?: string | undefined;
  /** Whether the caller sees a record; missing where that follows from the scope alone. */
  sees?: ((record: Stored) => boolean) | undefined;
  /** Puts what was found in order for the caller, where the question names none. */
  arrange?: (found: Stored[]) => Stored[];
}

export interface Keeping<T extends Stored> {
  /** The field that holds the account's id; `userId` unless named. */
  owner?: keyof T & string;
  newId?: () => string;
  /** Finds that name no number give all records, as far as one answer holds them, not the first hundred. */
  whole?: boolean;
  /** Finds that name no order give the newest records first. */
  newestFirst?: boolean;
  /** Fields that the server itself fills: they count little, for a record and for its account. */
  grown?: readonly (keyof T & string)[];
}

type Follower<T> = (before: T | undefined, after: T | undefined) => void;

const DEFAULT_LIMIT = 100;
const HIGHEST_LIMIT = 5000;
/** Weighed as for quotas: as much text as one call can bring, so that many calls together can't build up more. */
const LARGEST_RECORD = 1_000_000;
/**
 * Of what the server itself fills only a part counts, so that a year of tests and more finds room. Beyond a size that none
 * has by itself all of it counts: then it repeats something long that its owner has written.
 */
const GROWN = { counted: 1 / 20, free: 100_000 };
/** Taken whatever else there is: switches can always be used, above all those that stop a bot. */
const SMALL_CHANGE = 500;

/**
 * All records of one path: in memory for reading, written through to the file. Records are never
 * changed in place, so whoever holds one may keep it.
 */
export class Collection<T extends Stored = Stored> {
  readonly id = '_id';
  /** Changes with the records: what somebody has made of all of them holds as long as this stays the same. */
  version = 0;
  private readonly records = new Map<string, T>();
  private readonly byOwner = new Map<string, Map<string, T>>();
  private readonly path: string;
  private readonly store: Store;
  private readonly owner: keyof T & string;
  private readonly newId: () => string;
  private readonly usual: Query;
  private readonly grown: readonly string[];
  private readonly quotas: Quotas | undefined;
  private readonly followers: Follower<T>[] = [];

  /** Without `quotas` the records count for nobody. */
  constructor(path: string, store: Store, options: Keeping<T>, quotas?: Quotas) {
    this.path = path;
    this.store = store;
    this.owner = options.owner ?? 'userId';
    this.newId = options.newId ?? newId;
    this.usual = {
      $limit: options.whole ? HIGHEST_LIMIT : DEFAULT_LIMIT,
      ...(options.newestFirst && { $sort: { createdAt: -1 } }),
    };
    this.grown = options.grown ?? [];
    this.quotas = isCounted(path) ? quotas : undefined;
    for (const record of store.load<T>(path)) this.keep(record);
  }

  // ---- For the server's own code: no copying, no paging ----

  all(owner?: string): Iterable<T> {
    return owner === undefined ? this.records.values() : (this.byOwner.get(owner)?.values() ?? []);
  }

  one(id: string | undefined, owner?: string): T | undefined {
    if (id === undefined) return undefined;
    return owner === undefined ? this.records.get(id) : this.byOwner.get(owner)?.get(id);
  }

  where(query: Query, owner?: string): T[] {
    return search(this.all(owner), query);
  }

  /** Puts records into a collection that is empty, or that holds nothing of that owner yet: at the first start. */
  fill(make: () => Iterable<Partial<T>>, owner?: string): void {
    if ([...this.all(owner)].length) return;
    this.store.together(() => {
      for (const data of make()) this.add(data);
    });
  }

  /** Keeps a record, new or changed, without hooks and events: for what must be written together with other records. */
  put(data: Partial<T>): T {
    return this.add({ ...this.one(data._id), ...data });
  }

  /** Removes a record in the same way. */
  drop(id: string): void {
    this.discard(this.existing(id, {}));
  }

  /** Tells of each record that comes, changes or goes from now on, also where a write is taken back. */
  follow(follower: Follower<T>): void {
    this.followers.push(follower);
  }

  // ---- The operations of the protocol ----

  async find(params: CollectionParams = {}): Promise<Page<T> | T[]> {
    const query = { ...this.usual, ...params.query };
    const reached = () => this.reachable(params);
    const matching = params.provider ? await searchInTurn(reached, query) : search(reached(), query);
    const found = query.$sort ? matching : ((params.arrange?.(matching) ?? matching) as T[]);
    const limit = Math.min(wholeNumber(query.$limit, '$limit'), HIGHEST_LIMIT);
    const skip = wholeNumber(query.$skip ?? 0, '$skip');
    return { total: found.length, limit, skip, data: found.slice(skip, skip + limit) };
  }

  async get(id: string, params: CollectionParams = {}): Promise<T> {
    return this.existing(id, params);
  }

  async create(data: Partial<T>): Promise<T> {
    if (data._id && this.records.has(data._id)) throw new errors.Conflict(`'${data._id}' exists already`);
    return this.add(data);
  }

  /** Without an id, every record of the caller that the query matches. */
  async patch(id: string | null, data: Partial<T>, params: CollectionParams = {}): Promise<T | T[]> {
    const found = id === null ? this.reached(params) : [this.existing(id, params)];
    const updatedAt = new Date().toISOString();
    const changed = found.map((record) => ({ ...record, updatedAt, ...data, _id: record._id }));
    if (id !== null) return this.write(changed[0]!);
    return this.store.together(() => changed.map((record) => this.write(record)));
  }

  async remove(id: string | null, params: CollectionParams = {}): Promise<T | T[]> {
    if (id !== null) return this.discard(this.existing(id, params));
    return this.store.together(() => this.reached(params).map((record) => this.discard(record)));
  }

  // ---- What callers may add; asked before anything is done for a call ----

  refuseLargeNew(sent: Partial<T>): void {
    if (!this.quotas) return;
    const weight = weigh(sent);
    if (weight > LARGEST_RECORD) refuseLong();
    const owner = sent[this.owner];
    if (typeof owner === 'string') this.quotas.refuseNew(owner, weight, this.path);
  }

  /** Without an id, `sent` changes every record that the call means. */
  refuseLargeChange(sent: Partial<T>, id: string | null, params: CollectionParams): void {
    if (!this.quotas) return;
    let added = 0;
    const one = id === null ? undefined : this.one(id, params.scope);
    const changed = id === null ? this.reached(params) : one ? [one] : [];
    for (const record of changed) {
      const before = Object.fromEntries(Object.keys(sent).map((field) => [field, record[field as keyof T]]));
      const growth = weigh(sent) - weigh(before);
      if (growth > SMALL_CHANGE && this.weightOf(record) + growth > LARGEST_RECORD) refuseLong();
      added += growth;
    }
    const owner = changed[0]?.[this.owner];
    if (typeof owner === 'string' && added > SMALL_CHANGE) this.quotas.refuseChange(owner, added);
  }

  /** The records that a change means. */
  private reached(params: CollectionParams): T[] {
    return search(this.reachable(params), params.query ?? {}, !!params.provider);
  }

  /** What a caller may not see is left out before all else: no refusal, count or order may depend on it. */
  private reachable({ scope, sees }: CollectionParams): Iterable<T> {
    const all = this.all(scope);
    return sees ? [...all].filter(sees) : all;
  }

  private existing(id: string, { scope, sees }: CollectionParams): T {
    const record = this.one(id, scope);
    if (!record || sees?.(record) === false) throw new errors.NotFound(`No record found for id '${id}'`);
    return record;
  }

  private add(data: Partial<T>): T {
    const now = new Date().toISOString();
    return this.write({ createdAt: now, updatedAt: now, ...data, _id: data._id ?? this.newId() } as T);
  }

  private write(record: T): T {
    // As it will be read back: without undefined members, and apart from what the caller holds.
    const written = JSON.parse(JSON.stringify(record)) as T;
    this.store.save(this.path, written._id, written);
    const before = this.records.get(written._id);
    this.replace(before, written);
    this.store.onceLost(() => (before ? this.replace(written, before) : this.forget(written)));
    return written;
  }

  private replace(before: T | undefined, record: T): void {
    if (before && before[this.owner] !== record[this.owner]) this.forget(before);
    this.keep(record);
  }

  /** What counts of a record. */
  private weightOf(record: T, whole = weigh(record)): number {
    const grown = this.grown.reduce((sum, field) => sum + weigh(record[field as keyof T]), 0);
    return whole - (1 - GROWN.counted) * Math.min(grown, GROWN.free);
  }

  private discard(record: T): T {
    this.store.drop(this.path, record._id);
    this.forget(record);
    this.store.onceLost(() => this.keep(record));
    return record;
  }

  private keep(record: T): void {
    this.version++;
    const before = this.records.get(record._id);
    if (before) this.count(before, -1);
    this.count(record, 1);
    this.records.set(record._id, record);
    for (const follower of this.followers) follower(before, record);
    const owner = record[this.owner];
    if (typeof owner !== 'string') return;
    const owned = this.byOwner.get(owner);
    if (owned) owned.set(record._id, record);
    else this.byOwner.set(owner, new Map([[record._id, record]]));
  }

  private forget(record: T): void {
    this.version++;
    this.count(record, -1);
    this.records.delete(record._id);
    this.byOwner.get(record[this.owner] as string)?.delete(record._id);
    for (const follower of this.followers) follower(record, undefined);
  }

  private count(record: T, sign: 1 | -1): void {
    const owner = record[this.owner];
    if (!this.quotas || typeof owner !== 'string') return;
    const weight = weigh(record);
    this.quotas.count(owner, this.path, sign * weight, sign * this.weightOf(record, weight));
  }
}

function refuseLong(): never {
  throw new errors.BadRequest('This is more than can be kept here. Please shorten it.');
}

function wholeNumber(value: unknown, name: string): number {
  const number = Number(value);
  if (!Number.isInteger(number) || number < 0) throw new errors.BadRequest(`${name} needs a whole number`);
  return number;
}
