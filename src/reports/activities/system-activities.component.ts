/*
 * Fills the coming-soon placeholder with the wording, icon and date for system activities, and
 * reads no data itself. The host takes the full height and scrolls on its own.
 */
import { Component } from '@angular/core';
import { ComingSoonComponent } from './coming-soon.component';

@Component({
  selector: 'system-activities',
  imports: [ComingSoonComponent],
  template: `
    <coming-soon
      [title]="'System Activities'"
      description="Monitor system activity logs, user actions, and operational events."
      icon="heroicons_outline:document-text"
      estimatedDate="Q1 2026"
    />
  `,
  host: { class: 'block h-full overflow-y-auto' },
})
export class SystemActivitiesComponent {}
