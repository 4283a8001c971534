import errors from '@feathersjs/errors';
import type { Path } from '../records.ts';

// Storage quotas: how much is kept for an account, a person, and all together.

/**
 * In bytes of memory, since all records are held there. All accounts together have this; each person may have a part of
 * what is still free, so that a new one finds room, however many others take theirs.
 */
const FOR_ALL = { sum: 800_000_000, part: 1 / 20 };
/** Phones make themselves accounts without an address, and nobody knows how many are one person's. */
const FOR_PHONES = { sum: 300_000_000, part: 1 / 50 };
/**
 * Changes, and what the service adds by itself, still find room then, up to so many times as much: work on what there is
 * comes nowhere near, but whoever has many small records could fill each of them. And then one can still ask for help.
 */
const FOR_CHANGES = 2;
const FOR_HELP = 3;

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

/** What bots trade and tell, and what comes from others: nobody can make room for that. */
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
  /** The mailboxes of accounts: those that have the same one are one person's. */
  private readonly mailboxes = new Map<string, string>();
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
  assign(owner: string, mailbox: string, isOfPhone: boolean): void {
    const own = this.of(owner);
    if (this.mailboxes.get(owner) !== mailbox) {
      this.countOfPerson(owner, -own);
      this.mailboxes.set(owner, mailbox);
      this.countOfPerson(owner, own);
    }
    if (this.phones.has(owner) === isOfPhone) return;
    if (isOfPhone) this.phones.add(owner);
    else this.phones.delete(owner);
    this.keptOfPhones += isOfPhone ? own : -own;
  }

  /** Refuses what a user asks for, once there is enough. */
  refuseNew(owner: string, added = 0, path = ''): void {
    this.refuseBeyond(path === 'support' ? FOR_HELP : 1, owner, added);
  }

  refuseChange(owner: string, added: number): void {
    this.refuseBeyond(FOR_CHANGES, owner, added);
  }

  /** Whether a change finds room, or what the service adds by itself; it has to ask where nothing else limits it. */
  hasRoom(owner: string, added = 0): boolean {
    return this.isWithin(FOR_CHANGES, owner, added);
  }

  /** Why something was refused, and what its owner can do about it. */
  reason(owner: string): string {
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

  private refuseBeyond(times: number, owner: string, added: number): void {
    if (!this.isWithin(times, owner, added)) throw new errors.BadRequest(this.reason(owner));
  }

  private isWithin(times: number, owner: string, added: number): boolean {
    const shares = [FOR_ALL.part * (FOR_ALL.sum - this.keptOfAll)];
    if (this.phones.has(owner)) shares.push(FOR_PHONES.part * (FOR_PHONES.sum - this.keptOfPhones));
    return this.keptByPersonOf(owner) + added <= times * Math.min(...shares);
  }

  private countOfPerson(owner: string, weight: number): void {
    this.keptOfPersons.set(this.mailboxes.get(owner) ?? owner, this.keptByPersonOf(owner) + weight);
  }

  private keptByPersonOf(owner: string): number {
    return this.keptOfPersons.get(this.mailboxes.get(owner) ?? owner) ?? 0;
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
