import { NgTemplateOutlet } from '@angular/common';
import { Component, input, output } from '@angular/core';

/** A figure over a list. Where `active` is given it is a button, which has the list show only what it counts. */
@Component({
  selector: 'count-card',
  imports: [NgTemplateOutlet],
  template: `
    @if (active() === undefined) {
      <div class="h-full card p-4"><ng-container [ngTemplateOutlet]="figure" /></div>
    } @else {
      <button
        type="button"
        class="size-full card p-4 text-start hover:bg-raised"
        [class]="active() ? 'ring-2 ring-current ' + (tone() || 'text-primary') : ''"
        [attr.aria-pressed]="active()"
        (click)="choose.emit()"
      >
        <ng-container [ngTemplateOutlet]="figure" />
      </button>
    }
    <ng-template #figure>
      <span class="block truncate text-xs font-medium text-secondary uppercase">{{ label() }}</span>
      @if (pending()) {
        <span class="mt-1 block h-8 w-14 skeleton" aria-busy="true"></span>
      } @else {
        <span class="mt-1 block text-2xl/8 font-medium" [class]="tone() || 'text-strong'">{{ value() }}</span>
      }
    </ng-template>
  `,
})
export class CountCardComponent {
  readonly label = input.required<string>();
  readonly value = input.required<number | string>();
  /** Whether the value isn't known yet. */
  readonly pending = input(false);
  /** Colour of the figure. */
  readonly tone = input('');
  readonly active = input<boolean>();

  readonly choose = output();
}
