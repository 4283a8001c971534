import errors from '@feathersjs/errors';
import { HOUR } from '../../../src/records/time.ts';
import { currentAddress } from './concurrency-limit.ts';

/**
 * A rate limit, by the hour, for what visitors leave here for ever: nobody knows how many addresses one of them comes
 * from. From each address only a part is taken, so that whoever has one can't keep out all others.
 */
export class RateLimit {
  private readonly most: number;
  private begun = 0;
  private count = 0;
  private readonly ofAddresses = new Map<string | undefined, number>();

  constructor(most: number) {
    this.most = most;
  }

  /** Refuses what is too much for this hour. */
  take(): void {
    if (Math.abs(Date.now() - this.begun) > HOUR) {
      [this.begun, this.count] = [Date.now(), 0];
      this.ofAddresses.clear();
    }
    const address = currentAddress();
    const ofAddress = this.ofAddresses.get(address) ?? 0;
    if (this.count >= this.most || ofAddress >= this.most / 10)
      throw new errors.TooManyRequests('Too much has arrived here lately. Please try again in an hour.');
    this.count++;
    this.ofAddresses.set(address, ofAddress + 1);
  }
}
