/*
 * Connects the knowledge list to `CopilotPage`, which owns the entries, the filters and the opened
 * entry. Data goes down through inputs, choices come back through two-way bindings, and `again`
 * makes the page reload.
 */
import { Component, inject } from '@angular/core';
import { CopilotPage } from '../copilot-page';
import { KnowledgeListComponent } from './knowledge-list.component';

/** The collective knowledge as the copilot's page shows it; the search stays when another tab is opened. */
@Component({
  selector: 'copilot-knowledge',
  imports: [KnowledgeListComponent],
  template: `
    <h2 class="text-base font-semibold">Collective Knowledge</h2>
    <p class="text-secondary">Agent memory — written and read exclusively by agents.</p>
    <knowledge-list
      [entries]="page.knowledges()"
      [failed]="page.knowledgesFailed()"
      [loading]="page.isLoadingKnowledges()"
      [(category)]="page.knowledgeCategory"
      [(openId)]="page.knowledgeExpandedId"
      [(sentiment)]="page.knowledgeSentiment"
      [(status)]="page.knowledgeStatus"
      [(text)]="page.knowledgeSearchText"
      (again)="page.reloadKnowledges()"
    />
  `,
  host: { class: 'block' },
})
export class CopilotKnowledgeComponent {
  /**
   * The two-way bindings are given the page's signals themselves, uncalled, so these must stay
   * writable; the plain inputs are given their values.
   */
  protected readonly page = inject(CopilotPage);
}
