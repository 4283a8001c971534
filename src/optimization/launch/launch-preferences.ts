/*
 * Stores the preferences of a launch form under two keys for each kind of run, one for amounts by
 * currency and one for the last choices. Nothing is cached: each save reads what is stored, merges
 * its change and writes the whole back.
 */
import type { LoggerService } from '../../kit/logger/logger.service';
import { remember, remembered } from '../../kit/storage/remembered';
import type { RunKind } from '../execution.record';
import type { Amounts } from './launch-amounts';

interface GlobalPreferences {
  lastCurrency?: string;
  timeRange?: string;
}

/** What a launch form remembers in this browser: amounts for each stake currency, and the choices made last. */
export class LaunchPreferences {
  constructor(
    private readonly kind: RunKind,
    private readonly logger: Pick<LoggerService, 'warn'>,
  ) {}

  get global(): GlobalPreferences {
    return this.read(`${this.kind}_global_preferences`, `load global ${this.kind}`);
  }

  amountsFor(currency: string): Partial<Amounts> | undefined {
    return this.amounts[currency];
  }

  saveAmounts(currency: string, amounts: Amounts): void {
    // Other currencies stay as they are, but the entry of this one is replaced whole, so the
    // caller has to pass each amount it wants kept.
    const all = { ...this.amounts, [currency]: amounts };
    this.write(`${this.kind}_preferences`, all, `save ${this.kind}`);
    // Makes this the currency with which the next form of this kind begins.
    this.saveGlobal({ lastCurrency: currency });
  }

  saveGlobal(change: GlobalPreferences): void {
    const all = { ...this.global, ...change };
    this.write(`${this.kind}_global_preferences`, all, `save global ${this.kind}`);
  }

  private get amounts(): Record<string, Partial<Amounts> | undefined> {
    return this.read(`${this.kind}_preferences`, `parse ${this.kind}`);
  }

  private read(key: string, what: string): Record<string, never> {
    // The cast lets both getters return their own type, but the shape of the stored value isn't
    // checked here, so readers should treat its fields as optional.
    return remembered(key, this.warn(what)) as Record<string, never>;
  }

  private write(key: string, value: object, what: string): void {
    remember(key, value, this.warn(what));
  }

  private warn(what: string): (error: unknown) => void {
    return (error) => this.logger.warn(`Failed to ${what} preferences:`, error);
  }
}
