import { afterEveryRender, Directive, ElementRef, inject } from '@angular/core';

/**
 * On a list of many equal buttons: Tab stops there once, and not at each of them. Inside, arrows lead on, up and down by
 * whole rows, and Home and End to both ends.
 */
@Directive({
  selector: '[kitOneStop]',
  host: { '(focusin)': 'remember($event)', '(keydown)': 'move($event)' },
})
export class OneStopDirective {
  private readonly list: HTMLElement = inject(ElementRef).nativeElement;
  private stop?: EventTarget | null;

  constructor() {
    afterEveryRender({ write: () => this.leaveOneStop() });
  }

  protected remember({ target }: Event): void {
    this.stop = target;
    this.leaveOneStop();
  }

  protected move(event: KeyboardEvent): void {
    const buttons = this.buttons();
    const place = buttons.indexOf(event.target as HTMLButtonElement);
    const tops = buttons.map((button) => button.getBoundingClientRect().top);
    const row = tops.lastIndexOf(tops[0]) + 1;
    const places: Partial<Record<string, number>> = {
      ArrowLeft: place - 1,
      ArrowRight: place + 1,
      ArrowUp: place - row,
      ArrowDown: place + row,
      Home: 0,
      End: buttons.length - 1,
    };
    const next = places[event.key];
    if (next === undefined) return;
    event.preventDefault(); // the page would scroll
    buttons[next]?.focus();
  }

  private leaveOneStop(): void {
    const buttons = this.buttons();
    const stop = buttons.find((button) => button === this.stop) ?? buttons[0];
    for (const button of buttons) button.tabIndex = button === stop ? 0 : -1;
  }

  private buttons(): HTMLButtonElement[] {
    return [...this.list.querySelectorAll('button')];
  }
}
