import { Component, input } from '@angular/core';
import { InitialPipe } from './initial.pipe';

/** Stands for the picture of what has only a name. The size comes from outside; a mark on it goes inside. */
@Component({
  selector: 'kit-initial',
  imports: [InitialPipe],
  template: `{{ of() | initial }}<ng-content />`,
  host: {
    class: 'flex shrink-0 items-center justify-center rounded-full bg-muted font-medium uppercase',
    'aria-hidden': 'true',
  },
})
export class InitialComponent {
  readonly of = input<string>();
}
