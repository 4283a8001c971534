import { Component } from '@angular/core';

/** The sign that an agent is at work. */
@Component({
  selector: 'talk-answering',
  host: { class: 'inline-flex items-center gap-1 text-secondary', role: 'status' },
  template: `
    @for (delay of ['0ms', '150ms', '300ms']; track delay) {
      <span class="dot motion-safe:animate-bounce" [style.animation-delay]="delay"></span>
    }
    <ng-content />
  `,
})
export class AnsweringComponent {}
