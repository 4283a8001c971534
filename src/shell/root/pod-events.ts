import { inject } from '@angular/core';
import { map, switchMap, takeUntil, timer } from 'rxjs';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { UserService } from '../../core/session/user.service';
import { plainText } from '../../kit/markup/plain-text';
import type { TraderEvent } from '../../records/trader';

/** Tells what the user's bots do, on whatever page. */
export function announcePodEvents(): void {
  const notices = inject(SnackBarService);
  const user = inject(UserService);
  const messages = user.watchOwn('created', 'messages');
  user
    .watchOwn<TraderEvent>('created', 'traders/pods/events')
    // Most are followed by a message, whose notice says more.
    .pipe(
      switchMap((event) =>
        timer(200).pipe(
          map(() => event),
          takeUntil(messages),
        ),
      ),
    )
    .subscribe(({ description }) => {
      const text = plainText(description ?? '');
      if (text) void notices.mention(text, 1500);
    });
}
