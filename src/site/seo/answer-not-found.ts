import { effect, inject, RESPONSE_INIT } from '@angular/core';

/** Search engines are told that there is nothing at this address; in a browser the answer has long been given. */
export function answerNotFound(missing: () => unknown = () => true): void {
  const response = inject(RESPONSE_INIT, { optional: true });
  if (!response) return;
  effect(() => {
    if (missing()) response.status = 404;
  });
}
