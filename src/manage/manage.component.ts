/*
 * Frames the admin consoles: a row of tabs, and below it the console of the selected section,
 * created from a map. The address decides which one is selected; a click selects ahead of it and
 * then navigates there. A further console needs an entry in `CONSOLES` and one in `panels`, both
 * under the same id.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, inject, input, linkedSignal, type Type } from '@angular/core';
import { Router } from '@angular/router';
import { PageHeaderComponent } from '../kit/page-header/page-header.component';
import { SectionTabsComponent } from '../kit/section-tabs/section-tabs.component';
import { ManageAffiliatesComponent } from './affiliates/manage-affiliates.component';
import { ManageAgentsComponent } from './agents/manage-agents.component';
import { ManageTemplatesComponent } from './templates/manage-templates.component';
import { ManageTokensComponent } from './tokens/manage-tokens.component';
import { ManageTradersComponent } from './traders/manage-traders.component';
import { ManageUsersComponent } from './users/manage-users.component';

/** By the part of the address that names them. */
const CONSOLES = new Map<string | undefined, Type<unknown>>([
  ['users', ManageUsersComponent],
  ['affiliates', ManageAffiliatesComponent],
  ['templates', ManageTemplatesComponent],
  ['traders', ManageTradersComponent],
  ['tokens', ManageTokensComponent],
  ['agents', ManageAgentsComponent],
]);

/** The consoles in which staff look after all users' records. */
@Component({
  selector: 'manage',
  imports: [NgComponentOutlet, PageHeaderComponent, SectionTabsComponent],
  template: `
    <kit-page-header class="border-b-0" heading="Manage" text="Admin tools and management" />
    <kit-section-tabs
      label="Manage"
      [sections]="panels"
      [selected]="selectedPanel()"
      (choose)="goToPanel($event)"
    >
      <ng-container [ngComponentOutlet]="consoles.get(selectedPanel()) ?? null" />
    </kit-section-tabs>
  `,
  host: { class: 'accented flex h-full flex-col low:h-auto low:min-h-full' },
})
export class ManageComponent {
  private readonly router = inject(Router);

  /** From the address. */
  readonly section = input<string>();

  /**
   * A section without an entry gives undefined, which the template turns into null, so the outlet
   * draws nothing.
   */
  protected readonly consoles = CONSOLES;
  /**
   * Tabs stand in this order. Each id serves as key of `CONSOLES` and as the last segment of the
   * address.
   */
  protected readonly panels = [
    { id: 'users', title: 'Users', icon: 'heroicons_outline:users' },
    { id: 'affiliates', title: 'Affiliates', icon: 'heroicons_outline:user-group' },
    { id: 'templates', title: 'Templates', icon: 'heroicons_outline:document-duplicate' },
    { id: 'traders', title: 'Traders', icon: 'heroicons_outline:cpu-chip' },
    { id: 'tokens', title: 'Tokens', icon: 'heroicons_outline:calculator' },
    { id: 'agents', title: 'Agents', icon: 'heroicons_outline:chat-bubble-left-right' },
  ];
  /** The tab that was clicked shows at once, before the address has changed. */
  protected readonly selectedPanel = linkedSignal(() => this.section());

  protected goToPanel(id: string): void {
    // A click on the open tab would otherwise navigate to where one already is.
    if (id === this.selectedPanel()) return;
    // This value holds only until `section` changes, when the linked signal takes the new section.
    // The browser's back button therefore still moves the tabs after a click.
    this.selectedPanel.set(id);
    void this.router.navigate(['/manage', id]);
  }
}
