/*
 * Frames the partner area: tabs, the chosen section below them, and a notice when something could
 * not be read. The section follows the address, but a click sets it first and navigates
 * afterwards. This component has the shared service load the data on opening and on each entry of
 * the first section, and refreshes it without the spinner when the service reports a change. While
 * the partner's own profile is unknown, no section is drawn.
 */
import { Component, computed, effect, inject, input, linkedSignal, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { Router } from '@angular/router';
import { throttleTime } from 'rxjs';
import { LoadFailureComponent } from '../kit/alert/load-failure.component';
import { PageHeaderComponent } from '../kit/page-header/page-header.component';
import { SectionTabsComponent } from '../kit/section-tabs/section-tabs.component';
import { AffiliatesService } from './affiliates.service';
import { AffiliatesCouponsComponent } from './coupons/affiliates-coupons.component';
import { AffiliatesInsightsComponent } from './insights/affiliates-insights.component';
import { AffiliatesOverviewComponent } from './overview/affiliates-overview.component';
import { AffiliatesCommissionsComponent } from './tables/affiliates-commissions.component';
import { AffiliatesPayoutsComponent } from './tables/affiliates-payouts.component';
import { AffiliatesReferralsComponent } from './tables/affiliates-referrals.component';

/**
 * Shown when the address names no section, and loaded anew whenever it is entered. The template's
 * switch spells the same word out, so both must change together.
 */
const FIRST = 'dashboard';

/** What a partner has brought and earned, in sections. */
@Component({
  selector: 'affiliates-dashboard',
  imports: [
    AffiliatesCommissionsComponent,
    AffiliatesCouponsComponent,
    AffiliatesInsightsComponent,
    AffiliatesOverviewComponent,
    AffiliatesPayoutsComponent,
    AffiliatesReferralsComponent,
    LoadFailureComponent,
    MatProgressSpinner,
    PageHeaderComponent,
    SectionTabsComponent,
  ],
  template: `
    <kit-page-header
      class="border-b-0"
      heading="Affiliate Program"
      text="Track your referrals, commissions, and earnings"
    />
    <kit-section-tabs
      label="Affiliate Program"
      [sections]="panels"
      [selected]="selectedPanel()"
      (choose)="goToPanel($event)"
    >
      @if (loading()) {
        <mat-spinner class="mx-auto my-16" diameter="40" aria-label="Loading" />
      } @else {
        <div class="p-4 sm:p-6">
          @if (incomplete()) {
            <kit-load-failure class="mb-6" (again)="load()">
              @if (isUnknown()) {
                Your partner account could not be loaded.
              } @else {
                Not everything could be loaded, so figures may be missing here.
              }
            </kit-load-failure>
          }
          @switch (isUnknown() ? '' : selectedPanel()) {
            @case ('dashboard') {
              <affiliates-dashboard-overview />
            }
            @case ('coupons') {
              <affiliates-coupons />
            }
            @case ('commissions') {
              <affiliates-commissions />
            }
            @case ('payouts') {
              <affiliates-payouts />
            }
            @case ('referrals') {
              <affiliates-referrals />
            }
            @case ('insights') {
              <affiliates-insights />
            }
          }
        </div>
      }
    </kit-section-tabs>
  `,
  host: { class: 'flex h-full flex-col low:h-auto low:min-h-full' },
})
export class AffiliatesDashboardComponent {
  private readonly router = inject(Router);
  private readonly store = inject(AffiliatesService);

  /** From the address. */
  readonly section = input<string>();

  /** The tab that was clicked shows at once, before the address has changed. */
  protected readonly selectedPanel = linkedSignal(() => this.section() ?? FIRST);
  /**
   * True from the start, so the spinner is there before the first load has begun.
   */
  protected readonly loading = signal(true);
  protected readonly incomplete = this.store.incomplete;
  /** Then nobody knows whether there is anything to show, or a programme to join. */
  protected readonly isUnknown = computed(() => this.store.isUnknown('affiliate'));
  /**
   * Each id is a segment of the address, a value of selectedPanel and a case in the template. If
   * they disagree, the tab opens on an empty panel.
   */
  protected readonly panels = [
    { id: FIRST, title: 'Dashboard', icon: 'heroicons_outline:chart-bar-square' },
    { id: 'coupons', title: 'Coupons', icon: 'heroicons_outline:tag' },
    { id: 'commissions', title: 'Commissions', icon: 'heroicons_outline:banknotes' },
    { id: 'payouts', title: 'Payouts', icon: 'heroicons_outline:credit-card' },
    { id: 'referrals', title: 'Referrals', icon: 'heroicons_outline:user-group' },
    { id: 'insights', title: 'Insights', icon: 'heroicons_outline:light-bulb' },
  ];

  constructor() {
    // A plain variable and no signal, so that writing it does not run the effect again.
    let isOpen = false;
    // Opening at 'coupons' loads once, going on to 'payouts' loads nothing, and going to
    // 'dashboard' loads again. untracked keeps signals that are read during the load from becoming
    // further causes of a run.
    effect(() => {
      // When the area opens, and whenever its first section is entered; the others show what is there.
      if (this.selectedPanel() === FIRST || !isOpen) untracked(() => void this.load());
      // Set after the check, so that the first run loads whichever section the address names.
      isOpen = true;
    });
    // Of a burst of changes the first refreshes at once and the last when the second is over, so
    // the final state is not missed. takeUntilDestroyed stands last and thereby also ends a
    // throttled refresh that is still waiting.
    this.store
      .watch()
      .pipe(throttleTime(1000, undefined, { leading: true, trailing: true }), takeUntilDestroyed())
      .subscribe(() => void this.store.refresh());
  }

  protected goToPanel(id: string): void {
    // Choosing the open tab again neither navigates nor loads.
    if (id === this.selectedPanel()) return;
    // When the address follows with the same id, the linked signal comes to the same value, so the
    // effect does not run a second time.
    this.selectedPanel.set(id);
    void this.router.navigate(['/affiliate', id]);
  }

  protected async load(): Promise<void> {
    // Takes the open section out of the page until the load is over, so the section is built anew
    // and loses its own state; a refresh leaves it in place.
    this.loading.set(true);
    await this.store.loadAll();
    this.loading.set(false);
  }
}
