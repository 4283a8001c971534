import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';

/** Which trader the address names: one page serves all that are opened from the list. */
@Service({ autoProvided: false })
export class TraderRoute {
  private readonly ids = inject(ActivatedRoute).paramMap.pipe(map((params) => params.get('id') ?? ''));

  readonly activeId = toSignal(this.ids, { initialValue: '' });
}
