import { hash as digestOf, randomBytes, randomInt } from 'node:crypto';
import { MINUTE } from '../../src/records/time.ts';
import { Collection, type Stored } from '../core/collection.ts';
import { refuse } from '../core/reading.ts';
import type { Store } from '../core/store.ts';

type Kind = 'confirm' | 'reset' | 'email';

interface Issued extends Stored {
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
export class OneTimeTokens {
  private readonly issued: Collection<Issued>;

  constructor(store: Store) {
    this.issued = new Collection<Issued>('users/tickets', store, {});
  }

  /** A long token for a link, or six digits to be typed when it confirms a new address. */
  async issue(userId: string, kind: Kind, life: number, email?: string): Promise<string> {
    const former = kind === 'reset' ? { kind, expires: { $lt: Date.now() } } : { kind };
    await this.issued.remove(null, { scope: userId, query: former });
    const token =
      kind === 'email' ? String(randomInt(1_000_000)).padStart(6, '0') : randomBytes(24).toString('hex');
    const expires = Date.now() + life;
    await this.issued.create({
      userId,
      kind,
      hash: digestOf('sha256', token),
      expires,
      wrongTries: 0,
      ...(email && { email }),
    });
    return token;
  }

  /** Whether one of that kind was issued within the last minute and has not been used. */
  isFresh(userId: string, kind: Kind): boolean {
    return [...this.issued.all(userId)].some(
      (one) => one.kind === kind && Date.parse(one.createdAt!) > Date.now() - MINUTE,
    );
  }

  /** Makes all that was issued to an account worthless. */
  async void(userId: string): Promise<void> {
    await this.issued.remove(null, { scope: userId });
  }

  /** Takes a token back; six digits are only looked for among those of the signed-in account. */
  async redeem(kind: Kind, token: unknown, userId?: string): Promise<Issued> {
    const candidates = [...this.issued.all(userId)].filter((one) => one.kind === kind);
    const issued = candidates.find(
      ({ hash }) => typeof token === 'string' && hash === digestOf('sha256', token),
    );
    if (!issued || issued.expires < Date.now()) {
      if (!userId) refuse('This token is not valid any more. Please ask for a new one.');
      refuse(
        (await this.mayTryAgain(candidates[0]))
          ? 'This code is wrong. Please check it and type it again.'
          : 'This code is not valid any more. Please leave this page and open it again to get a new one.',
      );
    }
    await this.issued.remove(issued._id);
    return issued;
  }

  /** Counts a wrong try; the last one makes the token worthless. */
  private async mayTryAgain(issued: Issued | undefined): Promise<boolean> {
    if (!issued || issued.expires < Date.now()) return false;
    const wrongTries = issued.wrongTries + 1;
    if (wrongTries < MOST_TRIES) await this.issued.patch(issued._id, { wrongTries });
    else await this.issued.remove(issued._id);
    return wrongTries < MOST_TRIES;
  }
}
