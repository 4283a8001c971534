import { Component, input } from '@angular/core';
import { FactRowsComponent, type Fact } from './fact-rows.component';

/** Facts under a heading. What belongs above or below them goes inside. */
@Component({
  selector: 'fact-card',
  imports: [FactRowsComponent],
  template: `
    <h3 class="heading">{{ heading() }}</h3>
    <div class="card overflow-hidden">
      <ng-content select="[above]" />
      <fact-rows class="-mt-px" [facts]="facts()" />
      <ng-content />
    </div>
  `,
  host: { class: 'block' },
})
export class FactCardComponent {
  readonly heading = input.required<string>();
  readonly facts = input.required<Fact[]>();
}
