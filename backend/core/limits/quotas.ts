import errors from '@feathersjs/errors';
import type { Path } from '../records.ts';

// Storage quotas: how much is kept for an account, a person, and all together. They refuse what is new long before a
// change, and never a deletion or a trade.

/** In bytes of memory, since all records are held there: what a person may keep, by whichever accounts. */
const PERSON = 40_000_000;
/**
 * Once all together have the usual, each account still finds room for its first things, until they have the most. Phones
 * make themselves accounts without an address, and nobody knows how many are one person's: they can't fill everything.
 */
const ALL = { usual: 1_000_000_000, first: 2_000_000, most: 1_400_000_000 };
const PHONES = { usual: 200_000_000, first: 500_000, most: 600_000_000 };
/**
 * Changes, and what the service adds by itself, find room up to so many times as much: work on what there is comes nowhere
 * near, but whoever has many small records could fill each of them. So does a request for help.
 */
const FOR_CHANGES = 2;

/** What takes room, as its owner knows it, by the beginning of its path. */
const THINGS: [path: string, name: string][] = [
  ['strategies/backtest', 'backtests'],
  ['strategies/hyperopt', 'hyperopts'],
  ['strategies/research', 'research sessions'],
  ['strategies', 'strategies'],
  ['agents/sessions', 'chats with agents'],
  ['agents', 'agents'],
  ['events/triggers', 'triggers of agents'],
  ['exchanges', 'exchange accounts, with all that was imported from them'],
  ['traders', 'traders'],
  ['objectives', 'objectives'],
  ['tasks', 'tasks'],
  ['advisor', 'questions to the advisor'],
  ['extensions', 'extensions'],
];

/** What bots trade and tell, and what comes from others: nobody can make room for that, so it takes nobody's. */
const UNCOUNTED: ReadonlySet<string> = new Set<Path>([
  'trades',
  'traders/pods/api',
  'traders/pods/events',
  'traders/pods/webhooks',
  'messages',
  'emails',
  'events',
  'tokens',
  'users/access',
  'affiliates/clicks',
  'affiliates/links',
  'affiliates/comissions',
  'affiliates/payouts',
  'referrals',
]);

export const isCounted = (path: string) => !UNCOUNTED.has(path);

/** What is kept for each account, over all paths, whoever has written it. */
export class Quotas {
  /** What counts, by account and path. */
  private readonly kept = new Map<string, Map<string, number>>();
  private readonly phones = new Set<string>();
  /** Whose an account is: those with the same mailbox are one person's. */
  private readonly persons = new Map<string, string>();
  private readonly keptOfPersons = new Map<string, number>();
  private keptOfAll = 0;
  private keptOfPhones = 0;

  /** Something has been added to what an account has, or gone from it; not all of it may count for the account. */
  count(owner: string, path: string, weight: number, counted = weight): void {
    const kept = this.kept.get(owner) ?? new Map<string, number>();
    this.kept.set(owner, kept.set(path, (kept.get(path) ?? 0) + counted));
    this.countOfPerson(owner, counted);
    this.keptOfAll += weight;
    if (this.phones.has(owner)) this.keptOfPhones += counted;
  }

  /** Tells accounts that phones have made for themselves from those that have an address, as they may get later. */
  assign(owner: string, person: string, isOfPhone: boolean): void {
    const own = this.of(owner);
    this.countOfPerson(owner, -own);
    this.persons.set(owner, person);
    this.countOfPerson(owner, own);
    if (this.phones.has(owner) === isOfPhone) return;
    if (isOfPhone) this.phones.add(owner);
    else this.phones.delete(owner);
    this.keptOfPhones += isOfPhone ? own : -own;
  }

  /** Refuses what a user asks for, once there is enough. */
  refuseNew(owner: string, added = 0, path = ''): void {
    if (!this.isWithin(path === 'support' ? FOR_CHANGES : 1, owner, added)) this.refuse(owner);
  }

  /** Who has an address can go on with what they have, however much others keep. */
  refuseChange(owner: string, added: number): void {
    const isOwnMatter =
      !this.phones.has(owner) &&
      this.keptByPersonOf(owner) + added <= FOR_CHANGES * PERSON &&
      this.keptOfAll < FOR_CHANGES * ALL.usual;
    if (!isOwnMatter && !this.hasRoom(owner, added)) this.refuse(owner);
  }

  /** Whether a change finds room, or what the service adds by itself; it has to ask where nothing else limits it. */
  hasRoom(owner: string, added = 0): boolean {
    return this.isWithin(FOR_CHANGES, owner, added);
  }

  /** Why something was refused, and what its owner can do about it. */
  reason(owner: string): string {
    if (this.keptByPersonOf(owner) < PERSON / 2) {
      const hint = this.phones.has(owner) ? 'add an email address to your account, or ' : '';
      return `The service is full at the moment. Please ${hint}try again later.`;
    }
    const sums = new Map<string, number>();
    for (const [path, weight] of this.kept.get(owner) ?? []) {
      const [, name] = THINGS.find(([start]) => `${path}/`.startsWith(`${start}/`)) ?? [];
      if (name) sums.set(name, (sums.get(name) ?? 0) + weight);
    }
    const [[most] = []] = [...sums].sort(([, one], [, other]) => other - one);
    const isElsewhere = this.keptByPersonOf(owner) > 2 * this.of(owner);
    const hint = isElsewhere
      ? 'Most of it is taken by your other accounts with this mailbox: please delete something there'
      : most
        ? `Most of it is taken by your ${most}: please delete some of them`
        : 'Please delete something';
    return `There is no more room for what you keep here. ${hint} first.`;
  }

  private refuse(owner: string): never {
    throw new errors.BadRequest(this.reason(owner));
  }

  private isWithin(times: number, owner: string, added: number): boolean {
    const isOfPhone = this.phones.has(owner);
    const { usual, first, most } = isOfPhone ? PHONES : ALL;
    const kept = isOfPhone ? this.keptOfPhones : this.keptOfAll;
    return kept < most && this.keptByPersonOf(owner) + added <= times * (kept < usual ? PERSON : first);
  }

  private countOfPerson(owner: string, weight: number): void {
    this.keptOfPersons.set(this.persons.get(owner) ?? owner, this.keptByPersonOf(owner) + weight);
  }

  private keptByPersonOf(owner: string): number {
    return this.keptOfPersons.get(this.persons.get(owner) ?? owner) ?? 0;
  }

  private of(owner: string): number {
    return [...(this.kept.get(owner)?.values() ?? [])].reduce((sum, weight) => sum + weight, 0);
  }
}

/** Roughly the bytes that a value takes in memory; small values take far more there than in JSON. */
export function weigh(value: unknown): number {
  if (typeof value === 'string') return 16 + 2 * value.length;
  if (typeof value !== 'object' || value === null) return 8;
  let weight = 48;
  if (Array.isArray(value)) for (const one of value) weight += 8 + weigh(one);
  else
    for (const field in value) weight += 8 + field.length + weigh((value as Record<string, unknown>)[field]);
  return weight;
}
