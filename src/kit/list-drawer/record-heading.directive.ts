import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';
import { ListDrawerComponent } from './list-drawer.component';

/**
 * The heading of a record beside its list. Whoever has opened the record with the keyboard goes on here: else all the
 * rows that follow in the list would come first.
 */
@Directive({ selector: 'h2[kitRecordHeading]', host: { tabindex: '-1' } })
export class RecordHeadingDirective {
  constructor() {
    const heading: HTMLElement = inject(ElementRef).nativeElement;
    const drawer = inject(ListDrawerComponent, { optional: true });
    // Last: a field or button on the same page may be where the keyboard goes on.
    afterNextRender({ read: () => drawer?.goOnAt(heading) });
  }
}
