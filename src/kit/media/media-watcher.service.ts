import { BreakpointObserver } from '@angular/cdk/layout';
import { inject, Service, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map, shareReplay, type Observable } from 'rxjs';
import { ConfigService } from '../config/config.service';

/** Which of the configured breakpoints the window has reached. */
@Service()
export class MediaWatcherService {
  private readonly observer = inject(BreakpointObserver);
  private readonly queries = Object.entries(inject(ConfigService).config().screens).map(
    ([name, width]) => [name, `(min-width: ${width})`] as const,
  );

  /** The names of the reached breakpoints, at once and after every crossing. */
  readonly onMediaChange$ = this.observer.observe(this.queries.map(([, query]) => query)).pipe(
    map(({ breakpoints }) => this.queries.filter(([, query]) => breakpoints[query]).map(([name]) => name)),
    shareReplay({ bufferSize: 1, refCount: true }),
  );

  private readonly reached = toSignal(this.onMediaChange$);
  /** Where the styles' `low` holds. */
  readonly isLow = this.mediaQuery('(height < 500px)');

  /** Whether a breakpoint is reached; a window that has not reported yet counts as wide. */
  matches(name: string): boolean {
    return this.reached()?.includes(name) ?? true;
  }

  onMediaQueryChange$(query: string): Observable<boolean> {
    return this.observer.observe(query).pipe(map(({ matches }) => matches));
  }

  mediaQuery(query: string): Signal<boolean> {
    return toSignal(this.onMediaQueryChange$(query), { initialValue: false });
  }
}
