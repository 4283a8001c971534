import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatTabsModule } from '@angular/material/tabs';
import { NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { REPORT_TABS, tabOf, type ReportTab } from './report-tabs';
import { PageHeaderComponent } from '../../kit/page-header/page-header.component';

/** The reports, each in a tab of its own. */
@Component({
  selector: 'reports-home',
  imports: [PageHeaderComponent, MatTabsModule, RouterOutlet],
  template: `
    <kit-page-header class="border-b-0" heading="Reports" />
    <nav
      mat-tab-nav-bar
      class="shrink-0"
      aria-label="Reports"
      mat-stretch-tabs="false"
      [animationDuration]="0"
      [tabPanel]="panel"
    >
      @for (tab of tabs; track tab.id) {
        <button type="button" mat-tab-link [active]="tab.id === selectedTab()" (click)="goToTab(tab)">
          {{ tab.title }}
        </button>
      }
    </nav>
    <mat-tab-nav-panel #panel class="min-h-0 grow"><router-outlet /></mat-tab-nav-panel>
  `,
  host: { class: 'flex h-full flex-col' },
})
export class ReportsHomeComponent {
  private readonly router = inject(Router);

  protected readonly tabs = REPORT_TABS;
  protected readonly selectedTab = signal('all-trades');

  constructor() {
    this.selectTabOf(this.router.url);
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationEnd) this.selectTabOf(event.urlAfterRedirects);
    });
  }

  protected goToTab({ id, route }: ReportTab): void {
    this.selectedTab.set(id);
    void this.router.navigateByUrl(route);
  }

  private selectTabOf(url: string): void {
    const tab = tabOf(url);
    if (tab) this.selectedTab.set(tab.id);
  }
}
