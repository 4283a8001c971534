import { Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';

/** For every address that leads nowhere. */
@Component({
  selector: 'not-found',
  imports: [MatButton, MatIcon],
  host: { class: 'grid min-h-dvh place-items-center p-6 text-center' },
  template: `
    <main>
      <mat-icon class="size-8 text-secondary" svgIcon="heroicons_outline:map" />
      <h1 class="mt-4 text-2xl">This page doesn't exist</h1>
      <p class="mt-1 text-secondary">The address may be mistyped, or the page has moved.</p>
      <a matButton="filled" class="mt-6" href="./">Go to the start</a>
    </main>
  `,
})
export class NotFoundComponent {}
