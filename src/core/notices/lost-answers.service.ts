import { inject, Service } from '@angular/core';
import { Unavailable } from '@feathersjs/errors';
import { SnackBarService } from '../appearance/snack-bar.service';
import { messageOf, UNREACHABLE, wasSent } from '../backend/failure';

interface Outcome<T> {
  /** What the user is told as long as nobody knows. */
  maybe: string;
  /** And then, unless whoever has asked for the write says so anyway. */
  done?: string;
  not: string;
  /** Reads what the answer would have told; nothing as long as there is no sign of the write. */
  find: () => Promise<T | undefined>;
  /** Whether what isn't found isn't there; it is, unless said otherwise. */
  isCertain?: () => boolean;
}

const PAUSE = 500;
/** A write can still be under way when the connection is back. */
const UNDER_WAY = 3000;

/**
 * For writes that the user mustn't be misled about: without an answer, one may have been carried out or not. The user
 * hears that at once, and the call ends with what holds as soon as that can be read.
 */
@Service()
export class LostAnswers {
  private readonly bar = inject(SnackBarService);

  async follow<T>(write: Promise<T>, outcome: Outcome<T>): Promise<T> {
    const { maybe, done, not, find, isCertain = () => true } = outcome;
    try {
      return await write;
    } catch (error) {
      if (!wasSent(error)) throw error;
    }
    const warn = () => this.bar.open(maybe, 'Ok', 'right', 'bottom', 'snack-warning');
    const notice = await warn();
    try {
      const found = await this.search(find);
      if (!found) {
        const isGone = isCertain();
        if (!isGone) setTimeout(warn); // the last word, whatever the one who asked makes of the failure
        throw new Unavailable(isGone ? not : maybe);
      }
      if (done) void this.bar.open(done, '', 'right', 'bottom', 'snack-success', 3000);
      return found;
    } finally {
      notice.dismiss();
    }
  }

  private async search<T>(find: () => Promise<T | undefined>): Promise<T | undefined> {
    let reached = Infinity;
    for (;;) {
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
      try {
        const found = await find();
        reached = Math.min(reached, Date.now());
        if (found || Date.now() - reached > UNDER_WAY) return found;
      } catch (error) {
        if (messageOf(error) !== UNREACHABLE) throw error;
      }
    }
  }
}
