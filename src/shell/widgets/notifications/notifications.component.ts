/*
 * Fetches the application's announcements and lists them in a header panel, with their number on
 * the button. One signal feeds both the count and the list, and an empty list shows a placeholder
 * instead.
 */
import { HttpClient } from '@angular/common/http';
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatIcon } from '@angular/material/icon';
import { HeaderPanelComponent } from '../panel/header-panel.component';

interface Announcement {
  /**
   * Tracks the rows of the list, so it has to be unique within one answer.
   */
  id: string;
  title?: string;
  description?: string;
}

/** What the application itself has to announce, apart from the user's messages. */
@Component({
  selector: 'notifications',
  exportAs: 'notifications',
  imports: [HeaderPanelComponent, MatIcon],
  template: `
    <header-panel
      icon="heroicons_outline:megaphone"
      label="Announcements"
      heading="Announcements"
      [count]="announcements().length"
    >
      <ng-template #body>
        <ul class="min-h-0 overflow-y-auto">
          @for (announcement of announcements(); track announcement.id) {
            <li class="border-b px-4 py-3 last:border-0">
              <span class="block font-medium">{{ announcement.title }}</span>
              <span class="block text-secondary">{{ announcement.description }}</span>
            </li>
          } @empty {
            <li class="flex flex-col items-center px-6 py-12 text-center">
              <mat-icon class="size-8 text-secondary" svgIcon="heroicons_outline:megaphone" />
              <span class="mt-2 font-semibold">No announcements</span>
              <span class="text-secondary">News about the application will appear here.</span>
            </li>
          }
        </ul>
      </ng-template>
    </header-panel>
  `,
})
export class NotificationsComponent {
  /**
   * The request goes out when the component is created, not when the panel opens, because the
   * button needs the count beforehand. Until the answer comes the list is empty, and a count of 0
   * shows no number.
   */
  protected readonly announcements = toSignal(
    inject(HttpClient).get<Announcement[]>('api/common/notifications'),
    { initialValue: [] },
  );
}
