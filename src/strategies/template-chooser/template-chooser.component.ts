import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { DetailsHeaderComponent } from '../../kit/list-drawer/details-header.component';
import { StrategyPage } from '../strategy-details/strategy-page';

/** What a new strategy starts from. */
@Component({
  selector: 'template-chooser',
  imports: [DetailsHeaderComponent, MatButton],
  template: `
    <kit-details-header parent="Strategies" trail="Create new" heading="Start from a template" />
    <ul class="min-h-0 grow overflow-y-auto px-4 sm:px-6">
      @for (template of page.sortedTemplates(); track template._id) {
        <li class="py-1">
          <button
            class="card w-full p-4 text-start"
            [attr.aria-pressed]="page.selectedTemplateId() === template._id"
            [class.border-primary]="page.selectedTemplateId() === template._id"
            (click)="page.selectedTemplateId.set(template._id)"
          >
            {{ template.name }}
          </button>
        </li>
      }
    </ul>
    <footer class="flex justify-end gap-2 border-t p-4">
      <button matButton (click)="page.deleteStrategy()">Delete</button>
      <button
        matButton="filled"
        [disabled]="!page.selectedTemplateId()"
        (click)="page.selectWhichTemplate(page.selectedTemplateId()!)"
      >
        Continue
      </button>
    </footer>
  `,
  host: { class: 'flex min-h-0 grow flex-col' },
})
export class TemplateChooserComponent {
  protected readonly page = inject(StrategyPage);
}
