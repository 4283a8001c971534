import { ErrorHandler, inject, makeStateKey, Service, TransferState, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, of, tap, type Observable } from 'rxjs';
import { SiteData, type SiteRecords } from '../../data/site-data.service';
import { COMPARISONS, type CompetitorComparison } from './competitor-comparison';

type Comparisons = SiteRecords<CompetitorComparison>;

const KEY = makeStateKey<Comparisons | null>(COMPARISONS);

/** The comparisons travel from server to browser as a whole: who has read one goes on to the next. */
@Service()
export class CompetitorComparisonsService {
  private readonly data = inject(SiteData);
  private readonly state = inject(TransferState);

  getAll(): Observable<Comparisons> {
    const known = this.state.get(KEY, null);
    if (known) return of(known);
    return this.data.read<Comparisons>(COMPARISONS).pipe(tap((all) => this.state.set(KEY, all)));
  }
}

/** For a page that is being made: undefined until they are there. */
export function injectComparisons(): Signal<Comparisons | undefined> {
  const errors = inject(ErrorHandler);
  const all = inject(CompetitorComparisonsService).getAll();
  return toSignal(all.pipe(catchError((error: unknown) => (errors.handleError(error), EMPTY))));
}
