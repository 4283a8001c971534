import { inject } from '@angular/core';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { UserService } from '../../core/session/user.service';
import { plainText } from '../../kit/markup/plain-text';
import type { TraderEvent } from '../../records/trader';

/** Tells what the user's bots do, on whatever page. */
export function announcePodEvents(): void {
  const notices = inject(SnackBarService);
  inject(UserService)
    .watchOwn<TraderEvent>('created', 'traders/pods/events')
    .subscribe(({ description }) => {
      const text = plainText(description ?? '');
      if (text) void notices.mention(text, 1500);
    });
}
