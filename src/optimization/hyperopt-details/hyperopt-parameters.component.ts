/*
 * Lists the best parameters of a hyperopt run in groups, each with titled or untitled blocks of
 * facts. The groups are computed from the run's parameter details, and a group without blocks
 * shows a text that depends on whether the run is still going on. A summary follows once the run
 * has results.
 */
import { Component, computed, input } from '@angular/core';
import { isUnderWay, type HyperoptRun } from '../../records/run';
import { FactRowsComponent } from '../result/fact-rows.component';
import { parameterGroups } from './parameter-groups';
import { ResultsSummaryComponent } from './results-summary.component';

/** The best parameters that a search has found. */
@Component({
  selector: 'hyperopt-parameters',
  imports: [FactRowsComponent, ResultsSummaryComponent],
  template: `
    <div>
      <h2 class="mb-6 text-2xl">Optimized Parameters</h2>
      <div class="grid gap-6 lg:grid-cols-2">
        @for (group of groups(); track group.heading) {
          <section>
            <h3 class="heading">{{ group.heading }}</h3>
            <div class="card overflow-hidden">
              @for (block of group.blocks; track block.title) {
                @if (block.title) {
                  <h4 class="border-t px-4 pt-3 pb-1 font-semibold first:border-t-0">{{ block.title }}</h4>
                }
                <fact-rows [class]="block.title ? 'ps-4' : '-mt-px'" [facts]="block.facts" />
              } @empty {
                <p class="p-4 text-secondary">{{ underWay() ? group.empty[0] : group.empty[1] }}</p>
              }
            </div>
          </section>
        }
      </div>
    </div>
    @if (run().results) {
      <results-summary [run]="run()" />
    }
  `,
  host: { class: 'flex flex-col gap-8 p-4 sm:p-6' },
})
export class HyperoptParametersComponent {
  readonly run = input.required<HyperoptRun>();

  /**
   * Before there are results, parameterGroups receives undefined and has to cope with it, because
   * the template loops over its return value without a check.
   */
  protected readonly groups = computed(() => parameterGroups(this.run().results?.params_details));
  /**
   * Chooses between a group's two empty texts: index 0 while the search is running, index 1
   * afterwards.
   */
  protected readonly underWay = computed(() => isUnderWay(this.run()));
}
