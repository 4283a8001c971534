import errors from '@feathersjs/errors';
import type { Path } from './records.ts';

/** In bytes of memory, since all records are held there: what an account may have before nothing new is taken. */
const LARGEST = 60_000_000;
/**
 * Phones make themselves accounts without an address, and nobody knows how many are one person's. All of them together
 * have this; each may have a part of what is still free, so that a new one finds room, however many others take theirs.
 */
const OF_PHONES = 300_000_000;
const PART = 1 / 50;
/**
 * Changes, and what the service adds by itself, still find room then, up to so many times as much: work on what there is
 * comes nowhere near, but whoever has many small records could fill each of them.
 */
const FOR_CHANGES = 2;

export const NO_ROOM = 'You keep as much here as there is room for. Please delete something first.';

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
export class Shares {
  private readonly kept = new Map<string, number>();
  private readonly phones = new Set<string>();
  private keptOfPhones = 0;

  /** Something has been added to what an account has, or gone from it. */
  count(owner: string, weight: number): void {
    this.kept.set(owner, this.of(owner) + weight);
    if (this.phones.has(owner)) this.keptOfPhones += weight;
  }

  /** Tells accounts that phones have made for themselves from those that have an address, as they may get later. */
  assign(owner: string, isOfPhone: boolean): void {
    if (this.phones.has(owner) === isOfPhone) return;
    if (isOfPhone) this.phones.add(owner);
    else this.phones.delete(owner);
    this.keptOfPhones += isOfPhone ? this.of(owner) : -this.of(owner);
  }

  /** Refuses what a user asks for, once there is enough. */
  refuseNew(owner: string, added = 0): void {
    if (!this.isWithin(1, owner, added)) throw new errors.BadRequest(NO_ROOM);
  }

  refuseChange(owner: string, added: number): void {
    if (!this.hasRoom(owner, added)) throw new errors.BadRequest(NO_ROOM);
  }

  /** Whether a change finds room, or what the service adds by itself; it has to ask where nothing else limits it. */
  hasRoom(owner: string, added = 0): boolean {
    return this.isWithin(FOR_CHANGES, owner, added);
  }

  private isWithin(times: number, owner: string, added: number): boolean {
    const share = this.phones.has(owner) ? (times * OF_PHONES - this.keptOfPhones) * PART : times * LARGEST;
    return this.of(owner) + added <= share;
  }

  private of(owner: string): number {
    return this.kept.get(owner) ?? 0;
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
