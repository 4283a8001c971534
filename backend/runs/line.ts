import type { Backend } from '../core/backend.ts';

/** How many are computed at a time; the others wait in line. */
const AT_ONCE = 2;

/** Of an account's work that is computed, or waits for it. */
export interface Place {
  userId: string;
  isComputed: boolean;
}

/** Lets accounts take turns at the engine, however much one of them asks for. */
export class Line {
  /** In the order in which they came. */
  private readonly places: Place[] = [];

  join(userId: string): Place {
    const place = { userId, isComputed: false };
    this.places.push(place);
    return place;
  }

  leave(place: Place): void {
    this.places.splice(this.places.indexOf(place), 1);
  }

  /** Next is work of the account for which least is computed, so that nobody holds up the others. */
  admits(place: Place): boolean {
    const [computed = [], waiting = []] = [true, false].map((isComputed) =>
      this.places.filter((one) => one.isComputed === isComputed),
    );
    const share = ({ userId }: Place) => computed.filter((one) => one.userId === userId).length;
    place.isComputed = computed.length < AT_ONCE && waiting.sort((a, b) => share(a) - share(b))[0] === place;
    return place.isComputed;
  }
}

const lines = new WeakMap<Backend, Line>();

/** Where backtests stand, and whatever else tests strategies for a user. */
export function lineOfTests(backend: Backend): Line {
  const line = lines.get(backend) ?? new Line();
  lines.set(backend, line);
  return line;
}
