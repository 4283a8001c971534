/** How many threads compute for bots at a time, and up to how many of them those may begin that take long. */
const AT_ONCE = { all: 4, slow: 2 };
/** So long a thread begins to compute for one more bot, in milliseconds. Which takes longer is slow. */
export const SLICE = 3000;

interface Work {
  userId: string;
  begin: () => void;
}

/**
 * Lets accounts take turns at computing what their bots trade. Next are those for which that took least the last time: who
 * has bots that need minutes holds up nobody else's.
 */
export class Threads {
  private readonly waiting: Work[] = [];
  private busy = 0;
  private readonly took = new Map<string, number>();

  async run<T>(userId: string, work: () => Promise<T>): Promise<T> {
    await new Promise<void>((begin) => {
      this.waiting.push({ userId, begin });
      this.beginNext();
    });
    const begun = Date.now();
    try {
      return await work();
    } finally {
      this.took.set(userId, Date.now() - begun);
      this.busy--;
      this.beginNext();
    }
  }

  private beginNext(): void {
    // Of a new account nobody knows yet.
    const last = ({ userId }: Work) => this.took.get(userId) ?? SLICE;
    const [next] = this.waiting.sort((a, b) => last(a) - last(b));
    if (!next || this.busy >= (last(next) < SLICE ? AT_ONCE.all : AT_ONCE.slow)) return;
    this.waiting.shift();
    this.busy++;
    next.begin();
  }
}
