import { CryptoService } from '../crypto.service';
import { DashboardPage } from '../dashboard-page';
import { DecimalPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { RouterLink } from '@angular/router';
import { PhoneNewsComponent } from './phone-news.component';
import { PhoneSectionComponent } from './phone-section.component';

const SEVERITIES: Readonly<Record<string, string>> = {
  critical: 'bg-loss-soft text-loss',
  high: 'bg-loss-soft text-loss',
  medium: 'bg-warning-soft text-warning',
  low: 'text-secondary',
};

/** What the copilot says at the moment. Decisions on it are taken on its own page. */
@Component({
  selector: 'phone-copilot',
  imports: [
    DecimalPipe,
    MatButton,
    MatIcon,
    MatProgressSpinner,
    PhoneNewsComponent,
    PhoneSectionComponent,
    RouterLink,
  ],
  templateUrl: './phone-copilot.component.html',
  host: { class: 'block' },
})
export class PhoneCopilotComponent {
  protected readonly page = inject(DashboardPage);
  protected readonly store = inject(CryptoService);

  protected severityInk(severity: string): string {
    return SEVERITIES[severity] ?? '';
  }
}
