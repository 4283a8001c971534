/*
 * Shows one of two tax views, picked by the section input. Choosing a tab doesn't set that input:
 * goToTab navigates to '/tax' plus the tab's id, which the ':section' route takes up, and the
 * template's switch follows the input from there. The address is thus the one place where the open
 * tab is kept.
 */
import { Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TaxOptimizationComponent } from './optimization/tax-optimization.component';
import { TaxSummaryComponent } from './summary/tax-summary.component';
import { PageHeaderComponent } from '../kit/page-header/page-header.component';
import { SectionTabsComponent } from '../kit/section-tabs/section-tabs.component';

/** What a year's trades mean for the user's taxes, and where to get advice. */
@Component({
  selector: 'tax-page',
  imports: [PageHeaderComponent, SectionTabsComponent, TaxOptimizationComponent, TaxSummaryComponent],
  template: `
    <kit-page-header
      class="border-b-0"
      heading="Tax Center"
      text="Track capital gains, transactions, and optimize your tax strategy"
    />
    <kit-section-tabs label="Tax Center" [sections]="tabs" [selected]="section()" (choose)="goToTab($event)">
      <div class="p-4 sm:p-6">
        @switch (section()) {
          @case ('summary') {
            <tax-summary />
          }
          @case ('optimization') {
            <tax-optimization />
          }
        }
      </div>
    </kit-section-tabs>
  `,
  host: { class: 'flex h-full flex-col low:h-auto low:min-h-full' },
})
export class TaxPageComponent {
  private readonly router = inject(Router);

  /** From the address. */
  readonly section = input('summary');

  protected readonly tabs = [
    { id: 'summary', title: 'Summary' },
    { id: 'optimization', title: 'Optimization' },
  ];

  protected goToTab(id: string): void {
    // A second click on the open tab asks for no navigation. Nothing here waits for the router's
    // promise, so it is dropped.
    if (id !== this.section()) void this.router.navigate(['/tax', id]);
  }
}
