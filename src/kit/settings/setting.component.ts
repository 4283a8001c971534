import { Component, input } from '@angular/core';

/** One setting in a card of them: its name and what it does; the control goes inside, with a name of its own. */
@Component({
  selector: 'kit-setting',
  template: `
    <div class="min-w-0 grow basis-60">
      <p class="font-medium">{{ label() }}</p>
      <p class="mt-0.5 text-secondary">{{ hint() }}</p>
    </div>
    <ng-content />
    <div class="contents" aria-live="polite">
      @if (effect()) {
        <p class="basis-full text-warning">{{ effect() }}</p>
      }
    </div>
  `,
  host: { class: 'flex flex-wrap items-center gap-x-6 gap-y-3 p-4' },
})
export class SettingComponent {
  readonly label = input.required<string>();
  readonly hint = input('');
  /** What else the present choice brings about, where somebody should know that before saving it. */
  readonly effect = input('');
}
