import { inject, InjectionToken, Service } from '@angular/core';

const LEVELS = ['trace', 'debug', 'info', 'log', 'warn', 'error', 'fatal'] as const;
export type LogLevel = (typeof LEVELS)[number] | 'off';

const COLOURS = ['#9FE2BF', '#40E0D0', '#6495ED', '#DFFF00', '#FFBF00', '#DE3163', '#DE3163'];

/** The lowest level that is written. */
export const LOG_LEVEL = new InjectionToken<LogLevel>('LOG_LEVEL', { factory: () => 'off' });

/** Writes to the console what is at or above the configured level. */
@Service()
export class LoggerService {
  private readonly lowest = inject(LOG_LEVEL);

  readonly trace = this.writer('trace', console.debug);
  readonly debug = this.writer('debug', console.debug);
  readonly info = this.writer('info', console.info);
  readonly log = this.writer('log', console.log);
  readonly warn = this.writer('warn', console.warn);
  readonly error = this.writer('error', console.error);
  readonly fatal = this.writer('fatal', console.error);

  private writer(level: Exclude<LogLevel, 'off'>, write: (...parts: unknown[]) => void) {
    const rank = LEVELS.indexOf(level);
    const on = this.lowest !== 'off' && rank >= LEVELS.indexOf(this.lowest);
    return (...parts: unknown[]): void => {
      if (on) write(`%c${level.toUpperCase()}`, `color:${COLOURS[rank]}`, ...parts);
    };
  }
}
