import { Component, input, model } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';

/**
 * A part of a page that can be folded away. Across from its heading stands what is marked `kitFoldNote`: a
 * few words, or a button.
 */
@Component({
  selector: 'kit-fold',
  imports: [MatExpansionModule],
  template: `
    <!-- Not inside the head, which is a button itself; it leaves the heading its room. -->
    <div
      class="pointer-events-none absolute start-4 end-12 top-0 z-1 flex h-14 items-center justify-between gap-3 text-xs text-secondary *:min-w-0 before:invisible before:shrink-0 before:text-base before:font-semibold before:content-[attr(data-heading)] [&_button]:pointer-events-auto"
      [attr.data-heading]="heading()"
    >
      <ng-content select="[kitFoldNote]" />
    </div>
    <mat-expansion-panel [(expanded)]="expanded">
      <mat-expansion-panel-header class="h-14 px-4">
        <mat-panel-title class="text-base font-semibold">{{ heading() }}</mat-panel-title>
      </mat-expansion-panel-header>
      <div class="-mx-2 text-sm"><ng-content /></div>
    </mat-expansion-panel>
  `,
  host: { class: 'relative block' },
})
export class FoldComponent {
  readonly heading = input.required<string>();
  readonly expanded = model(false);
}
