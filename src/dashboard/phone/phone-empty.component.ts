import { Component, computed, inject, input } from '@angular/core';
import { LoadingRowsComponent } from '../lists/loading-rows.component';
import { CryptoService, type DashboardSection } from '../crypto.service';

/** One line in the place of a list: that there is nothing, once that is known. */
@Component({
  selector: 'phone-empty',
  imports: [LoadingRowsComponent],
  template: `
    @if (isLoading()) {
      <loading-rows class="min-h-[50vh]!" />
    } @else {
      <p class="p-4"><ng-content /></p>
    }
  `,
  host: { class: 'block border-b text-center text-xs text-secondary' },
})
export class PhoneEmptyComponent {
  private readonly store = inject(CryptoService);

  readonly section = input.required<DashboardSection>();

  protected readonly isLoading = computed(() => this.store.isLoadingSignal(this.section())());
}
