import { inject, Service } from '@angular/core';
import {
  MatSnackBar,
  type MatSnackBarHorizontalPosition,
  type MatSnackBarRef,
  type MatSnackBarVerticalPosition,
  type TextOnlySnackBar,
} from '@angular/material/snack-bar';

/** Short notices, one at a time; one without a duration stays until the next. */
@Service()
export class SnackBarService {
  private readonly snackBar = inject(MatSnackBar);

  open(
    message: string,
    action = '',
    horizontalPosition: MatSnackBarHorizontalPosition | '' = '',
    verticalPosition: MatSnackBarVerticalPosition | '' = '',
    style: string | string[] = '',
    duration?: number,
  ): MatSnackBarRef<TextOnlySnackBar> {
    return this.snackBar.open(message, action, {
      horizontalPosition: horizontalPosition || 'center',
      verticalPosition: verticalPosition || 'top',
      panelClass: style,
      ...(duration !== undefined && { duration }),
    });
  }
}
