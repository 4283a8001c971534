import { Component, computed, inject, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { CryptoService, type DashboardSection } from '../crypto.service';

/** What a tab is called, what it is for, and whether its content is still on its way. */
@Component({
  selector: 'dashboard-tab-label',
  imports: [MatIcon, MatProgressSpinner, MatTooltip],
  template: `
    @if (isLoading()) {
      <mat-spinner diameter="12" aria-label="Loading" />
    }
    @if (icon()) {
      <mat-icon class="-me-0.5 size-4" [svgIcon]="icon()" />
    }
    {{ title() }}
    @if (hint()) {
      <mat-icon
        class="size-4 text-quiet"
        svgIcon="heroicons_outline:information-circle"
        [matTooltip]="hint()"
      />
    }
  `,
  host: { class: 'flex items-center gap-1' },
})
export class TabLabelComponent {
  private readonly store = inject(CryptoService);

  readonly title = input.required<string>();
  readonly icon = input('');
  readonly hint = input('');
  readonly section = input<DashboardSection>();

  protected readonly isLoading = computed(() => {
    const section = this.section();
    return !!section && this.store.isLoadingSignal(section)();
  });
}
