/*
 * Presents the kinds of extension and offers two ways to begin a custom one. The heading, text and
 * cards go into the shared introduction component, and the two buttons are projected into it. Both
 * buttons emit the same output, and what creating means is left to the parent.
 */
import { Component, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { IntroductionComponent, type IntroductionCard } from '../../kit/list-drawer/introduction.component';

/** What extensions are good for, until one is opened. */
@Component({
  selector: 'extension-home',
  imports: [IntroductionComponent, MatButton, MatIcon],
  template: `
    <kit-introduction
      icon="puzzle-piece"
      heading="Supercharge Your AI Agents"
      subheading="Extension Types"
      text="Extend your AI agents' capabilities with our powerful extension system. Create custom actions, integrate with external services, or use community-built extensions to enhance your trading strategies."
      [cards]="types"
    >
      <button kitBegin matButton="filled" class="mt-6" (click)="create.emit()">Create New Extension</button>
      <button
        class="flex cursor-pointer flex-col items-start card p-4 text-start hover:bg-raised @2xl:col-span-2"
        (click)="create.emit()"
      >
        <mat-icon class="size-6 text-secondary" svgIcon="heroicons_outline:puzzle-piece" />
        <span class="mt-3 text-base font-semibold">Custom Extensions</span>
        <span class="mt-1 mb-4 text-secondary">
          Build your own extensions with OpenAPI specifications for complete customization.
        </span>
        <span class="mt-auto flex items-center gap-1 font-medium text-primary">
          <mat-icon class="size-4" svgIcon="heroicons_outline:plus" />Create New
        </span>
      </button>
    </kit-introduction>
  `,
  host: { class: 'block min-h-full' },
})
export class ExtensionHomeComponent {
  /**
   * Carries no value, as either button asks for the same thing: a new, empty extension.
   */
  readonly create = output();

  /**
   * These cards are for reading only: they are plain data, and no click on them is handled here.
   * The badge tells which kinds the user does not make. Custom extensions are missing from the
   * array because their card is a button, written out in the template, that spans two columns when
   * the container is wide enough. A new kind that the user can create would need a button there,
   * not an entry here.
   */
  protected readonly types: IntroductionCard[] = [
    {
      icon: 'user-group',
      title: 'Agent Templates',
      text: 'Pre-configured AI agent templates for common use cases like trading analysis, portfolio management, and risk assessment.',
      badge: 'System Managed',
    },
    {
      icon: 'cpu-chip',
      title: 'AI Models',
      text: 'Language models and AI integrations including GPT-4, Claude, and other LLMs for powering your agents.',
      badge: 'System Managed',
    },
    {
      icon: 'cog-6-tooth',
      title: 'Actions',
      text: 'Custom actions and tools that your agents can use to interact with external services and APIs.',
      badge: 'System Managed',
    },
    {
      icon: 'chart-line',
      title: 'Strategies',
      text: 'Trading and investment strategies that can be executed by your AI agents.',
      badge: 'System Managed',
    },
  ];
}
