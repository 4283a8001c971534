import { createHash, randomBytes, randomInt } from 'node:crypto';
import errors from '@feathersjs/errors';
import { Collection, type Stored } from './collection.ts';
import type { Store } from './store.ts';

type Kind = 'confirm' | 'reset' | 'email';

interface Ticket extends Stored {
  userId: string;
  kind: Kind;
  /** The token itself stands only in the mail. */
  hash: string;
  expires: number;
  wrongTries: number;
  /** The new address, when this confirms one. */
  email?: string;
}

const MOST_TRIES = 5;

/**
 * What the links and codes in mails stand for: good for one use. An account holds one of each kind, but several links to
 * a new password, since anybody can ask for one: the next mustn't make worthless what its owner is about to follow.
 */
export class Tickets {
  private readonly tickets: Collection<Ticket>;

  constructor(store: Store) {
    this.tickets = new Collection<Ticket>('users/tickets', store, {});
  }

  /** A long token for a link, or six digits to be typed when it confirms a new address. */
  async issue(userId: string, kind: Kind, life: number, email?: string): Promise<string> {
    const former = kind === 'reset' ? { kind, expires: { $lt: Date.now() } } : { kind };
    await this.tickets.remove(null, { scope: userId, query: former });
    const token =
      kind === 'email' ? String(randomInt(1_000_000)).padStart(6, '0') : randomBytes(24).toString('hex');
    const expires = Date.now() + life;
    await this.tickets.create({
      userId,
      kind,
      hash: digest(token),
      expires,
      wrongTries: 0,
      ...(email && { email }),
    });
    return token;
  }

  /** Whether one of that kind was issued within the last milliseconds and has not been used. */
  isFresh(userId: string, kind: Kind, age: number): boolean {
    return [...this.tickets.all(userId)].some(
      (ticket) => ticket.kind === kind && Date.parse(ticket.createdAt!) > Date.now() - age,
    );
  }

  /** Makes all that was issued to an account worthless. */
  async void(userId: string): Promise<void> {
    await this.tickets.remove(null, { scope: userId });
  }

  /** Takes a token back; six digits are only looked for among the tickets of the signed-in account. */
  async redeem(kind: Kind, token: unknown, userId?: string): Promise<Ticket> {
    const candidates = [...this.tickets.all(userId)].filter((ticket) => ticket.kind === kind);
    const ticket = candidates.find(({ hash }) => typeof token === 'string' && hash === digest(token));
    if (!ticket || ticket.expires < Date.now()) {
      if (!userId) throw new errors.BadRequest('This token is not valid any more. Please ask for a new one.');
      throw new errors.BadRequest(
        (await this.mayTryAgain(candidates[0]))
          ? 'This code is wrong. Please check it and type it again.'
          : 'This code is not valid any more. Please leave this page and open it again to get a new one.',
      );
    }
    await this.tickets.remove(ticket._id);
    return ticket;
  }

  /** Counts a wrong try; the last one makes the ticket worthless. */
  private async mayTryAgain(ticket: Ticket | undefined): Promise<boolean> {
    if (!ticket || ticket.expires < Date.now()) return false;
    const wrongTries = ticket.wrongTries + 1;
    if (wrongTries < MOST_TRIES) await this.tickets.patch(ticket._id, { wrongTries });
    else await this.tickets.remove(ticket._id);
    return wrongTries < MOST_TRIES;
  }
}

function digest(token: string): string {
  return createHash('sha256').update(token).digest('hex');
}
