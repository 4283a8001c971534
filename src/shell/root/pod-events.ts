import { inject } from '@angular/core';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { QueryService } from '../../core/backend/query.service';
import type { TraderEvent } from '../../records/trader';

/** Tells what the user's bots do, on whatever page. */
export function announcePodEvents(): void {
  const notices = inject(SnackBarService);
  inject(QueryService)
    .on<TraderEvent>('traders/pods/events', 'created')
    .subscribe(({ description }) => {
      const text = withoutMarkup(description ?? '');
      if (text) void notices.mention(text, 1500);
    });
}

/** Takes every tag out, also one that never ends. */
export function withoutMarkup(text: string): string {
  return text.replace(/<[^>]*(>|$)/g, '');
}
