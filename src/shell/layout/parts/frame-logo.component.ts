import { Component, input } from '@angular/core';

/** The theme's logo, with the name beside it where there is room. Both follow the size of the text. */
@Component({
  selector: 'frame-logo',
  host: { class: 'inline-flex items-center gap-[0.5em] font-semibold text-strong' },
  template: `
    <img class="size-[1.5em]" [src]="src()" [alt]="alt()" />
    @if (name() !== 'hidden') {
      <span aria-hidden="true" [class.max-lg:hidden]="name() === 'wide'">zentaro</span>
    }
  `,
})
export class FrameLogoComponent {
  readonly src = input.required<string>();
  readonly alt = input('zentaro');
  /** Whether the name is there: always, on wide screens, or not at all. */
  readonly name = input<'shown' | 'wide' | 'hidden'>('shown');
}
