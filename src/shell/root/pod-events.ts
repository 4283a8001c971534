import { inject } from '@angular/core';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { QueryService } from '../../core/backend/query.service';
import { ConfigService } from '../../kit/config/config.service';
import type { TraderEvent } from '../../records/trader';

/** Tells what the user's bots do, on whatever page. */
export function announcePodEvents(): void {
  const notices = inject(SnackBarService);
  const kit = inject(ConfigService);
  inject(QueryService)
    .on<TraderEvent>('traders/pods/events', 'created')
    .subscribe(({ description }) => {
      const text = withoutMarkup(description ?? '');
      if (text) notices.open(text, '', 'center', 'top', kit.config().notification.style, 1500);
    });
}

/** Takes every tag out, also one that never ends. */
export function withoutMarkup(text: string): string {
  return text.replace(/<[^>]*(>|$)/g, '');
}
