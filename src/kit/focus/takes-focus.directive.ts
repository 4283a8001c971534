import { InputModalityDetector } from '@angular/cdk/a11y';
import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

/**
 * For what comes in the place of a view that was left with the keyboard: the button that was pressed has gone, and
 * without the focus here the next Tab would begin at the top of the page.
 */
@Directive({ selector: '[kitTakesFocus]' })
export class TakesFocusDirective {
  constructor() {
    const element: HTMLElement = inject(ElementRef).nativeElement;
    const isTyping = inject(InputModalityDetector).mostRecentModality === 'keyboard';
    afterNextRender(() => {
      if (isTyping && document.activeElement === document.body) element.focus();
    });
  }
}
