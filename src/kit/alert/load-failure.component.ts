import { Component, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { AlertComponent } from './alert.component';

/** Says above a page what could not be loaded of it, and offers to try again. */
@Component({
  selector: 'kit-load-failure',
  imports: [AlertComponent, MatButton],
  template: `
    <kit-alert type="error">
      <div class="flex flex-wrap items-center justify-between gap-2">
        <span><ng-content /></span>
        <button matButton type="button" class="dense" (click)="again.emit()">Try again</button>
      </div>
    </kit-alert>
  `,
  host: { class: 'block' },
})
export class LoadFailureComponent {
  readonly again = output();
}
