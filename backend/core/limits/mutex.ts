/**
 * A mutex for each key. Lets what belongs together follow each other, such as what an account does with its money: calls
 * that arrive together would otherwise all be checked against the same state, and two bots begin with the same balance.
 */
export class Mutex {
  private readonly last = new Map<string, Promise<unknown>>();

  async run<T>(whose: string, work: () => Promise<T>): Promise<T> {
    const turn = (this.last.get(whose) ?? Promise.resolve()).then(work);
    const settled = turn.catch(() => undefined);
    this.last.set(whose, settled);
    try {
      return await turn;
    } finally {
      if (this.last.get(whose) === settled) this.last.delete(whose);
    }
  }
}
