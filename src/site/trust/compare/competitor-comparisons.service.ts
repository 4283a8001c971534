import {
  effect,
  ErrorHandler,
  inject,
  makeStateKey,
  Service,
  signal,
  TransferState,
  untracked,
  type Signal,
} from '@angular/core';
import { of, tap, type Observable } from 'rxjs';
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

/** Undefined until they are there. After a failure, a page that stays open asks again when its address changes. */
export function injectComparisons(address: () => string = () => ''): Signal<Comparisons | undefined> {
  const errors = inject(ErrorHandler);
  const comparisons = inject(CompetitorComparisonsService);
  const all = signal<Comparisons | undefined>(undefined);
  effect((onCleanup) => {
    address();
    if (untracked(all)) return;
    const reading = comparisons.getAll().subscribe({
      next: (answer) => all.set(answer),
      error: (error: unknown) => errors.handleError(error),
    });
    onCleanup(() => reading.unsubscribe());
  });
  return all.asReadonly();
}
