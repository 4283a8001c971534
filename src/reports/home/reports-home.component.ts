/*
 * Keeps the selected tab and the router's address in step, both ways. A chosen tab is marked and
 * its route opened; a finished navigation, such as going back, marks the tab that fits its
 * address.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { REPORT_TABS, tabOf } from './report-tabs';
import { PageHeaderComponent } from '../../kit/page-header/page-header.component';
import { SectionTabsComponent } from '../../kit/section-tabs/section-tabs.component';

/** The reports, each in a tab of its own. */
@Component({
  selector: 'reports-home',
  imports: [PageHeaderComponent, RouterOutlet, SectionTabsComponent],
  template: `
    <kit-page-header class="border-b-0" heading="Reports" />
    <kit-section-tabs label="Reports" [sections]="tabs" [selected]="selectedTab()" (choose)="goToTab($event)">
      <router-outlet />
    </kit-section-tabs>
  `,
  host: { class: 'flex h-full flex-col low:h-auto low:min-h-full' },
})
export class ReportsHomeComponent {
  private readonly router = inject(Router);

  protected readonly tabs = REPORT_TABS;
  protected readonly selectedTab = signal('all-trades');

  constructor() {
    // The navigation that led here may be over before the subscription below exists, so the
    // current address is read once by hand.
    this.selectTabOf(this.router.url);
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      // The address after redirects counts, since the bare path is redirected to the trades.
      if (event instanceof NavigationEnd) this.selectTabOf(event.urlAfterRedirects);
    });
  }

  protected goToTab(id: string): void {
    this.selectedTab.set(id);
    void this.router.navigateByUrl(REPORT_TABS.find((tab) => tab.id === id)!.route);
  }

  private selectTabOf(url: string): void {
    const tab = tabOf(url);
    // An address without a tab leaves the selection as it is.
    if (tab) this.selectedTab.set(tab.id);
  }
}
