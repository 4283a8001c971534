/*
 * Shows the templates it is given as buttons under role headings, and hands the chosen one to its
 * parent. The input feeds a computed grouping, the markup loops over that, and a click emits the
 * whole record. It fetches nothing and remembers no choice.
 */
import { Component, computed, input, output } from '@angular/core';
import { InitialComponent } from '../../kit/initial/initial.component';
import type { AgentTemplate } from '../../records/agent';

/** The built-in agents to start from, by their role. */
@Component({
  selector: 'agent-templates',
  imports: [InitialComponent],
  template: `
    <h2 class="p-4 text-base font-semibold sm:pt-6">Templates</h2>
    @for (group of groups(); track group.role) {
      <h3 class="border-t px-4 pt-3 pb-1 text-xs font-medium text-secondary uppercase">{{ group.role }}</h3>
      @for (template of group.templates; track template._id) {
        <button
          class="flex w-full cursor-pointer items-center gap-3 px-4 py-3 text-start hover:bg-raised"
          (click)="templateSelected.emit(template)"
        >
          <kit-initial class="size-10" [of]="template.name" />
          <span class="min-w-0">
            <span class="block truncate font-medium">{{ template.name }}</span>
            <span class="block truncate text-secondary">{{ template.description }}</span>
          </span>
        </button>
      }
    } @empty {
      <p class="p-4 text-secondary">There are no templates!</p>
    }
  `,
})
export class AgentTemplatesComponent {
  readonly templates = input<readonly AgentTemplate[]>([]);
  readonly templateSelected = output<AgentTemplate>();

  /**
   * A template without a role goes under the empty string, which sorts first. Within a group the
   * input order stays: roles B, A, B give A with one template, then B with two.
   */
  protected readonly groups = computed(() =>
    [...Map.groupBy(this.templates(), ({ role }) => role ?? '')]
      .map(([role, templates]) => ({ role, templates }))
      .sort((a, b) => a.role.localeCompare(b.role)),
  );
}
