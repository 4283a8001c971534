import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TakesFocusDirective } from '../../kit/focus/takes-focus.directive';

export interface Feature {
  title: string;
  line: string;
  icon: string;
}

/** What a step is about: its heading, the text that goes inside, and what speaks for it. */
@Component({
  selector: 'step-introduction',
  imports: [MatIcon, TakesFocusDirective],
  host: { class: 'ruled' },
  template: `
    <header class="p-4 sm:p-6">
      <h1 kitTakesFocus class="text-2xl outline-none" tabindex="-1">{{ heading() }}</h1>
      <div class="mt-2 flex max-w-3xl flex-col gap-1 text-secondary"><ng-content /></div>
    </header>
    @if (features().length) {
      <ul class="grid grid-cols-2 max-sm:py-2 xl:grid-cols-4" [class]="wide() ? 'max-xl:hidden' : ''">
        @for (feature of features(); track feature.title) {
          <li class="flex gap-2 px-4 py-2 sm:gap-3 sm:px-6 sm:py-4">
            <mat-icon class="size-5 shrink-0 text-secondary" [svgIcon]="feature.icon" />
            <div>
              <h2 class="font-semibold">{{ feature.title }}</h2>
              <p class="text-xs text-secondary">{{ feature.line }}</p>
            </div>
          </li>
        }
      </ul>
    }
  `,
})
export class StepIntroductionComponent {
  readonly heading = input.required<string>();
  readonly features = input<readonly Feature[]>([]);
  /** Whether the features are left out where they would push the choice off the screen. */
  readonly wide = input(false);
}
