import { inject, Service } from '@angular/core';
import { SnackBarService } from '../core/appearance/snack-bar.service';

/** What the board tells: below its columns, or above the drawer that covers them. */
@Service()
export class BoardNotices {
  private readonly bar = inject(SnackBarService);

  done(message: string, place?: 'above'): void {
    this.tell(message, 'snack-success', 3000, place);
  }

  failed(message: string, duration: number, place?: 'above'): void {
    this.tell(message, 'snack-error', duration, place);
  }

  /** Without a tone of its own. */
  mention(message: string): void {
    this.tell(message, '', 3000);
  }

  private tell(message: string, style: string, duration: number, place?: 'above'): void {
    const [across, up] = place ? (['right', 'top'] as const) : (['center', 'bottom'] as const);
    void this.bar.open(message, 'Close', across, up, style, duration);
  }
}
