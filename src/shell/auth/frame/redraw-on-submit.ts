import { ChangeDetectorRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormGroupDirective } from '@angular/forms';

/** For fields in components of their own: an attempt to submit the form around them brings out their errors. */
export function redrawOnSubmit(): void {
  const field = inject(ChangeDetectorRef);
  inject(FormGroupDirective)
    .ngSubmit.pipe(takeUntilDestroyed())
    .subscribe(() => field.markForCheck());
}
