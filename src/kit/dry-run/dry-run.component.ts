import { booleanAttribute, Component, input } from '@angular/core';

/** Marks what moves no real money; the words are the screen's own. */
@Component({
  selector: 'kit-dry-run',
  template: `<ng-content>Dry Run</ng-content>`,
  host: {
    class: 'badge text-warning',
    '[class]': "outlined() ? 'border border-warning bg-transparent' : 'bg-warning-soft'",
  },
})
export class DryRunComponent {
  readonly outlined = input(false, { transform: booleanAttribute });
}
