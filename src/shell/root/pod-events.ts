import { inject } from '@angular/core';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { UserService } from '../../core/session/user.service';
import type { TraderEvent } from '../../records/trader';

/** Tells what the user's bots do, on whatever page. */
export function announcePodEvents(): void {
  const notices = inject(SnackBarService);
  inject(UserService)
    .watchOwn<TraderEvent>('created', 'traders/pods/events')
    .subscribe(({ description }) => {
      const text = withoutMarkup(description ?? '');
      if (text) void notices.mention(text, 1500);
    });
}

/** Takes every tag out, also one that never ends. */
export function withoutMarkup(text: string): string {
  return text.replace(/<[^>]*(>|$)/g, '');
}
