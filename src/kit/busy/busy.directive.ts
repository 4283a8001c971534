import { Directive, effect, inject, input, ViewContainerRef } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatProgressSpinner } from '@angular/material/progress-spinner';

/** On the icon of a button: while the button's work is under way, a wheel turns in its place. */
@Directive({ selector: 'mat-icon[kitBusy]', host: { '[hidden]': 'kitBusy()' } })
export class BusyDirective {
  readonly kitBusy = input.required<boolean>();

  constructor() {
    const place = inject(ViewContainerRef);
    const size = inject(MatIconButton, { optional: true }) ? 20 : 18;
    effect(() => {
      place.clear();
      if (!this.kitBusy()) return;
      const wheel = place.createComponent(MatProgressSpinner);
      wheel.setInput('mode', 'indeterminate');
      wheel.setInput('diameter', size);
      const element: HTMLElement = wheel.location.nativeElement;
      element.classList.add('mat-icon'); // it has an icon's margins then
      element.ariaLabel = 'Please wait';
    });
  }
}
