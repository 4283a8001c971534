/*
 * Puts projected content into a Material expansion panel under a header with an icon, a heading
 * and a line of text. It keeps no state of its own: Material opens and closes the panel. The
 * content is created together with the parent, even while the panel is closed, because ng-content
 * doesn't wait.
 */
import { Component, input } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatIcon } from '@angular/material/icon';

/** A part of a panel that is closed at first, and says what is in it. */
@Component({
  selector: 'settings-fold',
  imports: [MatExpansionModule, MatIcon],
  template: `
    <mat-expansion-panel>
      <mat-expansion-panel-header class="h-auto px-4 py-3">
        <mat-panel-title class="items-center gap-4">
          <mat-icon class="text-secondary" [svgIcon]="icon()" />
          <span>
            <span class="block font-semibold">{{ heading() }}</span>
            <span class="block text-sm font-normal text-secondary">{{ text() }}</span>
          </span>
        </mat-panel-title>
      </mat-expansion-panel-header>
      <div class="-mx-2"><ng-content /></div>
    </mat-expansion-panel>
  `,
  host: { class: 'block' },
})
export class SettingsFoldComponent {
  /**
   * Goes to svgIcon, so it has to be a name that the icon registry knows.
   */
  readonly icon = input.required<string>();
  readonly heading = input.required<string>();
  readonly text = input.required<string>();
}
