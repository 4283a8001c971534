import { inject, Injector, Service } from '@angular/core';
import type {
  MatSnackBarHorizontalPosition,
  MatSnackBarRef,
  MatSnackBarVerticalPosition,
  TextOnlySnackBar,
} from '@angular/material/snack-bar';

/** Short notices, one at a time; one without a duration stays until the next. */
@Service()
export class SnackBarService {
  private readonly injector = inject(Injector);

  /** Settles once the notice is shown: what draws it is loaded with the first one. */
  async open(
    message: string,
    action = '',
    horizontalPosition: MatSnackBarHorizontalPosition | '' = '',
    verticalPosition: MatSnackBarVerticalPosition | '' = '',
    style: string | string[] = '',
    duration?: number,
  ): Promise<MatSnackBarRef<TextOnlySnackBar>> {
    const { MatSnackBar } = await import('@angular/material/snack-bar');
    return this.injector.get(MatSnackBar).open(message, action, {
      horizontalPosition: horizontalPosition || 'center',
      verticalPosition: verticalPosition || 'top',
      panelClass: style,
      ...(duration !== undefined && { duration }),
    });
  }
}
