import { afterNextRender, Component, ElementRef, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { AlertComponent } from '../../kit/alert/alert.component';
import { BusyDirective } from '../../kit/busy/busy.directive';

/** What all steps have in common: where the user is, and the bar with the ways back and on. */
@Component({
  selector: 'step-frame',
  imports: [AlertComponent, BusyDirective, MatButton, MatIcon],
  templateUrl: './step-frame.component.html',
  host: { class: 'flex grow flex-col' },
})
export class StepFrameComponent {
  readonly number = input.required<number>();
  readonly task = input.required<string>();
  /** The label of the way on. */
  readonly action = input.required<string>();
  readonly icon = input('heroicons_solid:arrow-right');
  /** How many things are chosen, where it may be several. */
  readonly count = input(0);
  readonly ready = input(true);
  readonly loading = input(false);
  readonly first = input(false);

  readonly back = output();
  readonly next = output();

  constructor() {
    // What was there before may have been scrolled.
    const step: HTMLElement = inject(ElementRef).nativeElement;
    afterNextRender(() => step.scrollIntoView());
  }
}
