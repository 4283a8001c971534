/*
 * Introduces the optimization tools and offers one button for each kind of run. The buttons are
 * drawn from the cards list, and a click emits the kind of its card to the parent, which decides
 * where to go. A parent can also call focus() to put the keyboard on the first button, which is
 * found through the template reference shared by the buttons.
 */
import { Component, type ElementRef, output, viewChildren } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { IntroductionComponent } from '../../kit/list-drawer/introduction.component';
import type { RunKind } from '../execution.record';
import { RunListToggleComponent } from '../run-list-toggle.component';

/** Where new runs begin. */
@Component({
  selector: 'optimization-home',
  imports: [IntroductionComponent, MatIcon, RunListToggleComponent],
  template: `
    <kit-introduction
      icon="chart-bar"
      heading="Strategy Optimization Hub"
      subheading="Optimization Tools"
      text="Optimize and validate your trading strategies with powerful backtesting and hyperparameter optimization tools. Run comprehensive analyses to improve performance and reduce risk."
    >
      <run-list-toggle kitBegin class="[&_button]:mt-4" [worded]="true" />
      @for (card of cards; track card.kind) {
        <button
          #tool
          class="flex card flex-col items-start p-4 text-start hover:bg-raised"
          (click)="navigateToCreate.emit(card.kind)"
        >
          <mat-icon class="size-6" [class]="card.ink" [svgIcon]="card.icon" />
          <span class="mt-3 text-base font-semibold">{{ card.title }}</span>
          <span class="mt-1 mb-4 text-secondary">{{ card.text }}</span>
          <span class="mt-auto flex w-full items-center justify-between">
            <span class="badge" [class]="card.tone">{{ card.chip }}</span>
            <mat-icon class="size-5 text-secondary" svgIcon="heroicons_outline:arrow-right" />
          </span>
        </button>
      }
    </kit-introduction>
  `,
  host: { class: 'block min-h-full' },
})
export class OptimizationHomeComponent {
  /**
   * Carries the kind of the clicked card; this component does no navigation of its own.
   */
  readonly navigateToCreate = output<RunKind>();

  /**
   * The order here is the order on the page, so the first entry is also the one that focus()
   * reaches. "as const" keeps each kind as the literal 'backtest' or 'hyperopt'; widened to
   * string, it would no longer fit the RunKind that the output emits.
   */
  protected readonly cards = [
    {
      kind: 'backtest',
      icon: 'heroicons_outline:backward',
      ink: 'text-violet',
      tone: 'bg-violet-soft text-violet',
      title: 'Backtesting',
      text: 'Test your trading strategies against historical market data to evaluate performance, risk metrics, and profitability before deploying to live markets.',
      chip: 'Strategy Validation',
    },
    {
      kind: 'hyperopt',
      icon: 'heroicons_outline:cpu-chip',
      ink: 'text-info',
      tone: 'bg-info-soft text-info',
      title: 'Hyperparameter Optimization',
      text: 'Automatically find the optimal parameters for your trading strategies using advanced algorithms like Bayesian optimization and genetic algorithms.',
      chip: 'Parameter Tuning',
    },
  ] as const;
  /**
   * Collects the elements marked #tool in the template. The list is empty until the view has been
   * rendered.
   */
  private readonly tools = viewChildren<ElementRef<HTMLElement>>('tool');

  /** Moves the keyboard, and with it the eye, to the first tool. */
  focus(): void {
    // With no button rendered yet, at(0) gives undefined and the call does nothing. focusVisible
    // asks the browser to draw the focus ring even if the user last used the mouse, and the cast
    // admits the option where the DOM typings do not list it.
    this.tools()
      .at(0)
      ?.nativeElement.focus({ focusVisible: true } as FocusOptions);
  }
}
