import { Component, type ElementRef, output, viewChildren } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import type { RunKind } from '../execution.record';
import { RunListToggleComponent } from '../run-list-toggle.component';

const CARDS: { kind: RunKind; icon: string; tone: string; title: string; text: string; chip: string }[] = [
  {
    kind: 'backtest',
    icon: 'heroicons_outline:backward',
    tone: 'bg-violet-soft text-violet',
    title: 'Backtesting',
    text: 'Test your trading strategies against historical market data to evaluate performance, risk metrics, and profitability before deploying to live markets.',
    chip: 'Strategy Validation',
  },
  {
    kind: 'hyperopt',
    icon: 'heroicons_outline:cpu-chip',
    tone: 'bg-info-soft text-info',
    title: 'Hyperparameter Optimization',
    text: 'Automatically find the optimal parameters for your trading strategies using advanced algorithms like Bayesian optimization and genetic algorithms.',
    chip: 'Parameter Tuning',
  },
];

/** Where new runs begin. */
@Component({
  selector: 'optimization-home',
  imports: [MatIcon, RunListToggleComponent],
  template: `
    <div class="mx-auto max-w-4xl p-4 sm:p-6 lg:px-12 lg:py-16">
      <header class="flex flex-col gap-4">
        <div class="flex items-center justify-between">
          <mat-icon class="size-8 text-secondary" svgIcon="heroicons_outline:chart-bar" />
          <run-list-toggle [worded]="true" />
        </div>
        <div>
          <h1 class="text-2xl">Strategy Optimization Hub</h1>
          <p class="mt-2 max-w-2xl text-base text-secondary">
            Optimize and validate your trading strategies with powerful backtesting and hyperparameter
            optimization tools. Run comprehensive analyses to improve performance and reduce risk.
          </p>
        </div>
      </header>
      <h2 class="heading mt-8">Optimization Tools</h2>
      <div class="grid gap-4 @2xl:grid-cols-2">
        @for (card of cards; track card.kind) {
          <button
            #tool
            type="button"
            class="flex card flex-col items-start p-6 text-start hover:bg-raised"
            (click)="navigateToCreate.emit(card.kind)"
          >
            <span class="flex size-10 items-center justify-center rounded-md" [class]="card.tone">
              <mat-icon class="size-5" [svgIcon]="card.icon" />
            </span>
            <span class="mt-4 text-base font-semibold">{{ card.title }}</span>
            <span class="mt-1 mb-6 text-secondary">{{ card.text }}</span>
            <span class="mt-auto flex w-full items-center justify-between">
              <span class="badge" [class]="card.tone">{{ card.chip }}</span>
              <mat-icon class="size-5 text-secondary" svgIcon="heroicons_outline:arrow-right" />
            </span>
          </button>
        }
      </div>
    </div>
  `,
  host: { class: '@container block' },
})
export class OptimizationHomeComponent {
  readonly navigateToCreate = output<RunKind>();

  protected readonly cards = CARDS;
  private readonly tools = viewChildren<ElementRef<HTMLElement>>('tool');

  /** Moves the keyboard, and with it the eye, to the first tool. */
  focus(): void {
    this.tools()
      .at(0)
      ?.nativeElement.focus({ focusVisible: true } as FocusOptions);
  }
}
