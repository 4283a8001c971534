/**
 * Lets what an account does with its money follow each other: calls that arrive together would otherwise all be
 * checked against the same state, and two bots begin with the same balance.
 */
export class Turns {
  private readonly last = new Map<string, Promise<unknown>>();

  async take<T>(userId: string, work: () => Promise<T>): Promise<T> {
    const turn = (this.last.get(userId) ?? Promise.resolve()).then(work);
    const settled = turn.catch(() => undefined);
    this.last.set(userId, settled);
    try {
      return await turn;
    } finally {
      if (this.last.get(userId) === settled) this.last.delete(userId);
    }
  }
}
