import { Component, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';

const SYSTEM_TYPES = [
  {
    icon: 'heroicons_outline:user-group',
    title: 'Agent Templates',
    text: 'Pre-configured AI agent templates for common use cases like trading analysis, portfolio management, and risk assessment.',
  },
  {
    icon: 'heroicons_outline:cpu-chip',
    title: 'AI Models',
    text: 'Language models and AI integrations including GPT-4, Claude, and other LLMs for powering your agents.',
  },
  {
    icon: 'heroicons_outline:cog-6-tooth',
    title: 'Actions',
    text: 'Custom actions and tools that your agents can use to interact with external services and APIs.',
  },
  {
    icon: 'heroicons_outline:chart-line',
    title: 'Strategies',
    text: 'Trading and investment strategies that can be executed by your AI agents.',
  },
];

/** What extensions are good for, until one is opened. */
@Component({
  selector: 'extension-home',
  imports: [MatButton, MatIcon],
  template: `
    <div class="mx-auto max-w-4xl p-4 sm:p-6 @3xl:py-12">
      <h2 class="text-2xl">Supercharge Your AI Agents</h2>
      <p class="mt-2 max-w-2xl text-base text-secondary">
        Extend your AI agents' capabilities with our powerful extension system. Create custom actions,
        integrate with external services, or use community-built extensions to enhance your trading
        strategies.
      </p>
      <button matButton="filled" type="button" class="mt-6" (click)="create.emit()">
        Create New Extension
      </button>

      <h3 class="mt-10 heading">Extension Types</h3>
      <ul class="grid gap-4 @xl:grid-cols-2">
        @for (type of types; track type.title) {
          <li class="flex flex-col items-start card p-4">
            <mat-icon class="text-secondary" [svgIcon]="type.icon" />
            <h4 class="mt-3 text-base font-semibold">{{ type.title }}</h4>
            <p class="mt-1 mb-4 text-secondary">{{ type.text }}</p>
            <span class="mt-auto badge text-secondary">System Managed</span>
          </li>
        }
        <li class="@xl:col-span-2">
          <button
            type="button"
            class="flex w-full cursor-pointer flex-col items-start card p-4 text-start hover:bg-raised"
            (click)="create.emit()"
          >
            <mat-icon class="text-secondary" svgIcon="heroicons_outline:puzzle-piece" />
            <span class="mt-3 text-base font-semibold">Custom Extensions</span>
            <span class="mt-1 mb-4 text-secondary">
              Build your own extensions with OpenAPI specifications for complete customization.
            </span>
            <span class="mt-auto flex items-center gap-1 font-medium text-primary">
              <mat-icon class="size-4" svgIcon="heroicons_outline:plus" />Create New
            </span>
          </button>
        </li>
      </ul>
    </div>
  `,
  host: { class: '@container block' },
})
export class ExtensionHomeComponent {
  readonly create = output();

  protected readonly types = SYSTEM_TYPES;
}
