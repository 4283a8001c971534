import { inject, Injector, Service } from '@angular/core';
import type {
  MatSnackBar,
  MatSnackBarHorizontalPosition,
  MatSnackBarRef,
  MatSnackBarVerticalPosition,
  TextOnlySnackBar,
} from '@angular/material/snack-bar';
import { ConfigService } from '../../kit/config/config.service';

type Shown = MatSnackBarRef<TextOnlySnackBar>;

/** Short notices, one at a time; one without a duration stays until the next. */
@Service()
export class SnackBarService {
  private readonly injector = inject(Injector);
  private readonly kit = inject(ConfigService);
  /** The answer to the user that stands there, and has its time or its button. */
  private answer?: Shown;

  async open(
    message: string,
    action = '',
    horizontalPosition: MatSnackBarHorizontalPosition | '' = '',
    verticalPosition: MatSnackBarVerticalPosition | '' = '',
    style: string | string[] = '',
    duration?: number,
  ): Promise<Shown> {
    const shown = (await this.bar()).open(message, action, {
      horizontalPosition: horizontalPosition || 'center',
      verticalPosition: verticalPosition || 'top',
      panelClass: style,
      duration,
    });
    this.answer = duration || action ? shown : undefined;
    shown.afterDismissed().subscribe(() => {
      if (this.answer === shown) this.answer = undefined;
    });
    return shown;
  }

  dismiss(): void {
    this.answer?.dismiss();
  }

  /** News that nobody waits for: while an answer to the user stands there, they are left out. */
  async mention(message: string, duration?: number): Promise<Shown | undefined> {
    const bar = await this.bar();
    if (this.answer) return undefined;
    const { style, position } = this.kit.config().notification;
    const panelClass = ['snack-news', style].flat();
    return bar.open(message, '', { verticalPosition: position, panelClass, duration });
  }

  /** Loaded with the first notice, which is that of the connection: later ones can be shown without one. */
  private async bar(): Promise<MatSnackBar> {
    const { MatSnackBar } = await import('@angular/material/snack-bar');
    return this.injector.get(MatSnackBar);
  }
}
