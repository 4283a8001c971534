import { Component, input, output } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';

/**
 * A part of a page that can be folded away. Beside its heading stands what is marked `kitFoldNote`; a button
 * there works without folding.
 */
@Component({
  selector: 'kit-fold',
  imports: [MatExpansionModule],
  template: `
    <mat-expansion-panel [expanded]="expanded()" (opened)="opened.emit()" (closed)="closed.emit()">
      <mat-expansion-panel-header class="h-14 px-4">
        <mat-panel-title class="grow basis-0 text-base font-semibold">{{ heading() }}</mat-panel-title>
        <mat-panel-description
          class="grow-0 basis-auto text-xs font-normal"
          (click)="keepFold($event)"
          (keydown)="keepFold($event)"
          ><ng-content select="[kitFoldNote]"
        /></mat-panel-description>
      </mat-expansion-panel-header>
      <div class="-mx-2 text-sm"><ng-content /></div>
    </mat-expansion-panel>
  `,
  host: { class: 'block' },
})
export class FoldComponent {
  readonly heading = input.required<string>();
  readonly expanded = input(false);

  readonly opened = output();
  readonly closed = output();

  protected keepFold(event: Event): void {
    if ((event.target as Element).closest('button')) event.stopPropagation();
  }
}
