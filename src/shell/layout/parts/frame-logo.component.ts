import { Component, computed, input } from '@angular/core';

const SIZES = { shown: 'size-[1.5em]', wide: 'size-8 lg:size-[1.5em]', hidden: 'size-8' };

/** Mark and name together are this many times as wide as their text is high. */
const PROPORTION = 5.5;

/** The theme's logo: 32 pixels wide, or as wide as asked for with the name beside it. */
@Component({
  selector: 'frame-logo',
  host: {
    class: 'inline-flex items-center gap-[0.5em] font-semibold text-strong',
    '[style.font-size.px]': 'width() / proportion',
  },
  template: `
    <img [class]="size()" [src]="src()" [alt]="alt()" />
    @if (name() !== 'hidden') {
      <span aria-hidden="true" [class.max-lg:hidden]="name() === 'wide'">zentaro</span>
    }
  `,
})
export class FrameLogoComponent {
  readonly src = input.required<string>();
  readonly alt = input('zentaro');
  /** Whether the name is there: always, on wide screens, or not at all. */
  readonly name = input<keyof typeof SIZES>('shown');

  readonly width = input(96);

  protected readonly proportion = PROPORTION;
  protected readonly size = computed(() => SIZES[this.name()]);
}
