import { Component, computed, inject } from '@angular/core';
import { MatProgressBar } from '@angular/material/progress-bar';
import { Router } from '@angular/router';
import { LoadingBarService } from './loading-bar.service';

/**
 * A thin line across the top of the window while any HTTP request runs, and while the page that was left still stands
 * because the next one waits for something. What takes no time doesn't make it flash.
 */
@Component({
  selector: 'kit-loading-bar',
  imports: [MatProgressBar],
  host: { class: 'pointer-events-none fixed inset-x-0 top-0 z-50 print:hidden' },
  template: `
    @if (visible()) {
      <mat-progress-bar
        class="animate-fade [animation-delay:200ms] [animation-fill-mode:backwards]"
        mode="indeterminate"
        aria-label="Loading"
      />
    }
  `,
})
export class LoadingBarComponent {
  private readonly bar = inject(LoadingBarService);
  private readonly router = inject(Router);

  protected readonly visible = computed(
    // The first page has an outline of its own.
    () => this.bar.visible() || (this.router.currentNavigation() !== null && this.router.navigated),
  );
}
