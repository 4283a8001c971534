import { Component } from '@angular/core';

/** Marks what moves no real money; the words are the screen's own. */
@Component({
  selector: 'kit-dry-run',
  template: `<ng-content>Dry Run</ng-content>`,
  host: { class: 'badge bg-warning-soft text-warning' },
})
export class DryRunComponent {}
