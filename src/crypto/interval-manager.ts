/*
 * Keeps timers in a map by name: starting a name that is taken leaves the first timer as it is,
 * and cancelling frees the name for a new start.
 */
import type { LoggerService } from '../kit/logger/logger.service';

/** Repeating timers, at most one of each name. */
export class IntervalManager {
  private readonly timers = new Map<string, ReturnType<typeof setInterval>>();

  constructor(private readonly logger: Pick<LoggerService, 'trace'>) {}

  startInterval(name: string, run: () => void, period: number): void {
    if (this.timers.has(name)) {
      this.logger.trace(`Interval with name "${name}" is already running.`);
      return;
    }
    // The first run comes after one period, not at once.
    this.timers.set(name, setInterval(run, period));
  }

  cancelInterval(name: string): void {
    if (!this.timers.has(name)) {
      this.logger.trace(`No interval found with name "${name}".`);
      return;
    }
    this.clear(name);
  }

  cancelAllIntervals(): void {
    this.logger.trace('Cancelling all intervals');
    // A Map may lose the visited entry during the loop without skipping others.
    for (const name of this.timers.keys()) {
      this.clear(name);
      this.logger.trace(`Interval "${name}" cleared`);
    }
  }

  private clear(name: string): void {
    clearInterval(this.timers.get(name));
    this.timers.delete(name);
  }
}
