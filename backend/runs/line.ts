import type { Backend } from '../core/backend.ts';
import { currentAddress } from '../core/limits/concurrency-limit.ts';

/** How many are computed at a time; the others wait in line. */
const AT_ONCE = 2;

/** Of an account's work that is computed, or waits for it. */
export interface Place {
  userId: string;
  /** From where it was asked for; after a restart nobody knows. */
  address: string | undefined;
  isComputed: boolean;
}

/** Lets accounts take turns at the engine, however much one of them asks for, or one person with many of them. */
export class Line {
  /** In the order in which they came. */
  private readonly places: Place[] = [];
  /** The number of the latest turn that an account had, or an address. */
  private readonly latest = new Map<string | undefined, number>();
  private turns = 0;

  join(userId: string): Place {
    const place = { userId, address: currentAddress(), isComputed: false };
    this.places.push(place);
    return place;
  }

  leave(place: Place): void {
    this.places.splice(this.places.indexOf(place), 1);
  }

  /** Next is work from where the last turn was longest ago, and there of the account for which that holds. */
  admits(place: Place): boolean {
    const waiting = this.places.filter((one) => !one.isComputed);
    if (this.places.length - waiting.length >= AT_ONCE) return false;
    const since = (owner: string | undefined) => this.latest.get(owner) ?? 0;
    waiting.sort((a, b) => since(a.address) - since(b.address) || since(a.userId) - since(b.userId));
    if (waiting[0] !== place) return false;
    place.isComputed = true;
    this.turns++;
    for (const owner of [place.address, place.userId]) this.latest.set(owner, this.turns);
    return true;
  }
}

const lines = new WeakMap<Backend, Line>();

/** Where backtests stand, and whatever else tests strategies for a user. */
export function lineOfTests(backend: Backend): Line {
  const line = lines.get(backend) ?? new Line();
  lines.set(backend, line);
  return line;
}
