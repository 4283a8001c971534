import { inject, Injector, untracked, type Signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import {
  injectQuery,
  type CreateQueryOptions,
  type CreateQueryResult,
  type QueryKey,
} from '@tanstack/angular-query-experimental';
import { defer, type Observable } from 'rxjs';

/**
 * Like `injectQuery`, but nothing is sent before somebody looks at the answer: most screens need a store
 * without its lists. From then on the answer is kept fresh; a screen that wants that only as long as it is
 * open injects the options itself.
 */
export function injectQueryOnDemand<T, Key extends QueryKey>(
  options: () => CreateQueryOptions<T, Error, T, Key>,
): CreateQueryResult<T> {
  const injector = inject(Injector);
  let query: CreateQueryResult<T> | undefined;
  const start = () => untracked(() => injectQuery(options, { injector }));
  return new Proxy({} as CreateQueryResult<T>, {
    get: (_, name) => Reflect.get((query ??= start()), name),
  });
}

/** Like `toObservable`, but the signal is not read before somebody subscribes. */
export function toObservableOnDemand<T>(source: Signal<T>): Observable<T> {
  const injector = inject(Injector);
  let values: Observable<T> | undefined;
  return defer(() => (values ??= toObservable(source, { injector })));
}
