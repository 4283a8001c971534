import { Component, inject, input } from '@angular/core';
import { MatTabsModule } from '@angular/material/tabs';
import { Router } from '@angular/router';
import { TaxOptimizationComponent } from './optimization/tax-optimization.component';
import { TaxSummaryComponent } from './summary/tax-summary.component';
import { PageHeaderComponent } from '../kit/page-header/page-header.component';

/** What a year's trades mean for the user's taxes, and where to get advice. */
@Component({
  selector: 'tax-page',
  imports: [PageHeaderComponent, MatTabsModule, TaxOptimizationComponent, TaxSummaryComponent],
  template: `
    <kit-page-header
      class="border-b-0"
      heading="Tax Center"
      text="Track capital gains, transactions, and optimize your tax strategy"
    />
    <nav
      mat-tab-nav-bar
      aria-label="Tax Center"
      mat-stretch-tabs="false"
      [animationDuration]="0"
      [tabPanel]="panel"
    >
      @for (tab of tabs; track tab.id) {
        <button type="button" mat-tab-link [active]="tab.id === section()" (click)="goToTab(tab.id)">
          {{ tab.label }}
        </button>
      }
    </nav>
    <mat-tab-nav-panel #panel class="block p-4 sm:p-6">
      @switch (section()) {
        @case ('summary') {
          <tax-summary />
        }
        @case ('optimization') {
          <tax-optimization />
        }
      }
    </mat-tab-nav-panel>
  `,
  host: { class: 'block' },
})
export class TaxPageComponent {
  private readonly router = inject(Router);

  /** From the address. */
  readonly section = input('summary');

  protected readonly tabs = [
    { id: 'summary', label: 'Summary' },
    { id: 'optimization', label: 'Optimization' },
  ];

  protected goToTab(id: string): void {
    if (id !== this.section()) void this.router.navigate(['/tax', id]);
  }
}
