/*
 * Draws a comparison table in which a cell holds either a yes/no value or a short text. The rows
 * come in as an input, and the template puts `theirs` before `ours` in the body, in the same order
 * as the `other` and `own` heads. Only a strict `true` or `false` turns into a labelled icon; a
 * string is printed as it stands. The host scrolls sideways and takes the keyboard focus, so the
 * hidden columns can be reached without a mouse, while the first column stays in place.
 */
import { Component, input } from '@angular/core';
import { SiteIconComponent } from './site-icon.component';

/**
 * `capability` is also the key by which the template tracks its rows, so it has to be unique
 * within one table.
 */
export interface SiteTableRow {
  capability: string;
  /** Whether it is there, or what there is instead. */
  theirs: boolean | string;
  ours: boolean | string;
}

/**
 * Both values have the same type, so the compiler doesn't notice when they are swapped: the other
 * product comes first.
 */
export const row = (
  capability: string,
  theirs: SiteTableRow['theirs'],
  ours: SiteTableRow['ours'],
): SiteTableRow => ({ capability, theirs, ours });

/** Two products side by side, capability by capability. */
@Component({
  selector: 'site-table',
  imports: [SiteIconComponent],
  host: {
    class: 'mt-10 block overflow-x-auto card',
    tabindex: '0',
    role: 'region',
    'aria-label': 'Feature comparison',
  },
  template: `
    <table class="w-full text-start text-sm sm:text-base">
      <thead>
        <tr class="border-b">
          <th class="sticky start-0 bg-card px-2 py-4 sm:px-6 md:w-1/2 text-start font-semibold" scope="col">
            Capability
          </th>
          <th class="w-1/3 px-2 py-4 sm:px-6 md:w-1/4 text-center font-semibold text-secondary" scope="col">
            {{ other() }}
          </th>
          <th class="w-1/3 px-2 py-4 sm:px-6 md:w-1/4 text-center font-semibold text-primary" scope="col">
            {{ own() }}
          </th>
        </tr>
      </thead>
      <tbody class="divide-y">
        @for (row of rows(); track row.capability) {
          <tr>
            <th class="sticky start-0 bg-card px-2 py-4 sm:px-6 text-start font-normal" scope="row">
              {{ row.capability }}
            </th>
            @for (cell of [row.theirs, row.ours]; track $index) {
              <td class="px-2 py-4 sm:px-6 text-center" [class.text-secondary]="$index === 0">
                @if (cell === true) {
                  <site-icon
                    class="mx-auto size-6 rounded-full bg-accent p-1 text-on-accent"
                    name="feather:check"
                    label="Yes"
                  />
                } @else if (cell === false) {
                  <site-icon class="mx-auto size-6 text-loss" name="feather:x" label="No" />
                } @else {
                  {{ cell }}
                }
              </td>
            }
          </tr>
        }
      </tbody>
    </table>
  `,
})
export class SiteTableComponent {
  /**
   * Required, as is `other`: Angular throws if either is read before it has been set.
   */
  readonly rows = input.required<SiteTableRow[]>();
  /** The names of the two products, as the columns' heads. */
  readonly other = input.required<string>();
  readonly own = input('zentaro');
}
