import errors from '@feathersjs/errors';
import { HOUR } from '../../src/records/time.ts';

/** Limits what visitors leave here for ever: nobody knows how many addresses one of them comes from. */
export class Hourly {
  private readonly most: number;
  private begun = 0;
  private count = 0;

  constructor(most: number) {
    this.most = most;
  }

  /** Refuses what is too much for this hour. */
  take(): void {
    if (Math.abs(Date.now() - this.begun) > HOUR) [this.begun, this.count] = [Date.now(), 0];
    if (++this.count > this.most)
      throw new errors.TooManyRequests('Too much has arrived here lately. Please try again in an hour.');
  }
}
