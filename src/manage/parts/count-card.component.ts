import { NgTemplateOutlet } from '@angular/common';
import { Component, input, output } from '@angular/core';
import { FigureComponent } from '../../kit/state/figure.component';

/** A figure over a list. Where `active` is given it is a button, which has the list show only what it counts. */
@Component({
  selector: 'count-card',
  imports: [FigureComponent, NgTemplateOutlet],
  template: `
    @if (active() === undefined) {
      <div class="h-full card p-4"><ng-container [ngTemplateOutlet]="figure" /></div>
    } @else {
      <button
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
      <span class="mt-1 block text-2xl/8 font-medium" [class]="tone() || 'text-strong'"
        ><kit-figure [failed]="failed()" [pending]="pending()">{{ value() }}</kit-figure></span
      >
    </ng-template>
  `,
})
export class CountCardComponent {
  readonly label = input.required<string>();
  readonly value = input.required<number | string>();
  /** Whether the value isn't known yet. */
  readonly pending = input(false);
  /** Whether what it is made of couldn't be read. */
  readonly failed = input(false);
  /** Colour of the figure. */
  readonly tone = input('');
  readonly active = input<boolean>();

  readonly choose = output();
}
