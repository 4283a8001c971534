import type { Store } from './store.ts';

/** How often work is taken up again: it may be what has ended the server. */
const MOST = 3;
const PATH = 'interrupted';
const REASON =
  'The service was interrupted several times while it worked on this, and has given up. Please start it again.';

interface Work {
  goOn(): void;
  /** With the reason, in words for whoever waits for the work. */
  giveUp(reason: string): void;
}

/** Looks after work that was under way when the server ended, so that none of it ends the server at each start. */
export class Interrupted {
  private readonly store: Store;
  private readonly times: Map<string, number>;

  constructor(store: Store) {
    this.store = store;
    this.times = new Map(
      [...store.load<{ _id: string; times: number }>(PATH)].map((one) => [one._id, one.times]),
    );
  }

  /** Goes on with what the record with this id stands for, or gives it up. */
  takeUp(_id: string, { goOn, giveUp }: Work): void {
    const times = (this.times.get(_id) ?? 0) + 1;
    if (times > MOST) {
      this.store.drop(PATH, _id); // it may be asked for once more
      giveUp(REASON);
    } else {
      this.times.set(_id, times);
      this.store.save(PATH, _id, { _id, times });
      goOn();
    }
  }

  /** The server ends because it was told to: nothing that is under way is to blame. */
  forget(): void {
    for (const _id of this.times.keys()) this.store.drop(PATH, _id);
  }
}
