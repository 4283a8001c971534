import { afterRenderEffect, DestroyRef, Directive, ElementRef, inject, input, output } from '@angular/core';

/** How far from its end a list asks for more, in pixels. */
const DISTANCE = 100;

/** Asks for more rows when its element is scrolled close to its end, or isn't filled by what it holds. */
@Directive({ selector: '[kitNearEnd]' })
export class NearEndDirective {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  /** How many rows there are: after each change there may be room for more. */
  readonly rows = input.required<number>({ alias: 'kitNearEnd' });

  readonly nearEnd = output();

  constructor() {
    // Not a host listener: that would draw the whole list anew at every step of the scrolling.
    const check = () => {
      const { scrollHeight, scrollTop, clientHeight } = this.host;
      if (clientHeight && scrollHeight - scrollTop - clientHeight < DISTANCE) this.nearEnd.emit();
    };
    this.host.addEventListener('scroll', check, { passive: true });
    inject(DestroyRef).onDestroy(() => this.host.removeEventListener('scroll', check));
    afterRenderEffect({ read: () => void (this.rows(), check()) });
  }
}
