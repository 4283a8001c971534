import { Component } from '@angular/core';

/** A line across the column with a few words in it, between two ways in. */
@Component({
  selector: 'auth-divider',
  host: {
    class:
      'my-6 flex items-center gap-4 text-center text-xs text-secondary before:h-px before:grow before:bg-line after:h-px after:grow after:bg-line',
  },
  template: '<ng-content />',
})
export class AuthDividerComponent {}
