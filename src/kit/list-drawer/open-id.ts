import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';

/**
 * Which record the address names. One page serves all that are opened from the list; what belongs to a single
 * record is best built anew for each id (`@for (id of [openId()]; track id)`), so that nothing of one is left
 * when another is shown.
 */
export function injectOpenId(): Signal<string> {
  const ids = inject(ActivatedRoute).paramMap.pipe(map((params) => params.get('id') ?? ''));
  return toSignal(ids, { requireSync: true });
}
