import { Component, input } from '@angular/core';

/** A part of a settings form: heading and explanation, and beside them what can be set. */
@Component({
  selector: 'kit-settings-section',
  template: `
    <section class="grid gap-x-6 gap-y-5 @3xl:grid-cols-3">
      <div>
        <h3 class="text-base font-semibold">{{ heading() }}</h3>
        <p class="mt-1 text-secondary">{{ text() }}</p>
        <ng-content select="[kitNote]" />
      </div>
      <div class="min-w-0 @3xl:col-span-2"><ng-content /></div>
    </section>
  `,
  host: { class: 'block' },
})
export class SettingsSectionComponent {
  readonly heading = input.required<string>();
  readonly text = input('');
}
