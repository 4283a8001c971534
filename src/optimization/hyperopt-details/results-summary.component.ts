/*
 * Draws three figures of a hyperopt run: its loss, its epochs and whether the result is the best
 * one. A computed list holds labels, values and captions, and the template loops over it, so a
 * further figure needs an entry there and no markup. The explained flag changes the last caption
 * and lets the explanation appear below the figures.
 */
import { Component, computed, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { digits } from '../../core/figures';
import type { HyperoptRun } from '../../records/run';

/** How good the best parameters are, and how far the search has come. */
@Component({
  selector: 'results-summary',
  imports: [MatIcon],
  template: `
    <h2 class="heading">Optimization Results Summary</h2>
    <div class="ruled grid-cols-1 @xl:grid-cols-3">
      <dl class="contents">
        @for (block of blocks(); track block.label) {
          <div class="p-4">
            <dt class="text-xs text-secondary">{{ block.label }}</dt>
            <dd class="mt-1 flex items-center gap-2 text-2xl font-medium">
              {{ block.value }}
              @if (block.star) {
                <mat-icon class="size-5 text-warning" svgIcon="heroicons_solid:star" />
              }
            </dd>
            <dd class="mt-1 text-xs text-secondary">{{ block.caption }}</dd>
          </div>
        }
      </dl>
      @if (explained() && run().results?.results_explanation; as explanation) {
        <div class="col-span-full p-4">
          <h3 class="text-xs text-secondary">Performance Summary</h3>
          <p class="mt-1">{{ explanation }}</p>
        </div>
      }
    </div>
  `,
  host: { class: '@container block' },
})
export class ResultsSummaryComponent {
  readonly run = input.required<HyperoptRun>();
  /** Whether it also tells where the parameters come from, and what they brought. */
  readonly explained = input(false);

  /**
   * The template tracks the entries by label, so the labels have to stay distinct.
   */
  protected readonly blocks = computed(() => {
    const { function: loss, epochs, results } = this.run();
    // A random point that isn't the initial one reads 'Optimized point (Random)'. It is shown only
    // when explained is set.
    const origin =
      (results?.is_initial_point ? 'Initial point' : 'Optimized point') +
      (results?.is_random ? ' (Random)' : '');
    // Also works before there are results: with 300 epochs requested it shows 0 above 'of 300
    // requested', and the status is 'Candidate' without a star.
    return [
      { label: 'Loss Function', value: digits(results?.loss, 4), caption: loss },
      { label: 'Epochs Completed', value: results?.current_epoch ?? 0, caption: `of ${epochs} requested` },
      {
        label: 'Optimization Status',
        value: results?.is_best ? 'Best Result' : 'Candidate',
        star: results?.is_best,
        caption: this.explained() ? origin : 'Optimization quality indicator',
      },
    ];
  });
}
