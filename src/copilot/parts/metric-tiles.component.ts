/*
 * Draws each `Metric` as a labelled tile inside the `dl` that carries the attribute. A pending
 * tile shows a skeleton in place of its value, note and earlier value, whether the flag comes from
 * the whole panel or from the metric. An awaited one keeps its value and puts a spinner beside it.
 * The change, the word and the lines below appear only if the metric has them.
 */
import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import type { Metric } from '../metrics';

/** Figures in a ruled panel. The host says how many stand side by side. */
@Component({
  selector: 'dl[metricTiles]',
  imports: [MatIcon, MatProgressSpinner, StatTileComponent],
  template: `
    @for (metric of metrics(); track metric.label) {
      <div statTile [hint]="metric.hint ?? ''" [label]="metric.label">
        @if (pending() || metric.pending) {
          <span class="block h-6 w-20 skeleton" aria-busy="true"></span>
        } @else {
          <span class="flex flex-wrap items-baseline gap-x-2">
            <span [class]="(metric.long ? 'text-sm/6 ' : 'text-base ') + (metric.ink ?? '')">{{
              metric.value
            }}</span>
            @if (metric.awaited) {
              <mat-spinner class="self-center" aria-label="Loading" diameter="18" />
            }
            @if (metric.change; as change) {
              <span class="inline-flex items-center gap-1 text-xs" [class]="change.ink">
                <mat-icon class="size-4" [svgIcon]="change.icon" />{{ change.text }}
              </span>
            }
            @if (metric.word; as word) {
              <span class="text-xs" [class]="word.ink">{{ word.text }}</span>
            }
          </span>
          @if (metric.note) {
            <span class="block text-xs font-normal text-secondary">{{ metric.note }}</span>
          }
          @if (metric.was) {
            <span class="block text-xs font-normal text-secondary">{{ metric.was }}</span>
          }
        }
      </div>
    }
  `,
  host: { class: 'ruled' },
})
export class MetricTilesComponent {
  /**
   * Tiles are tracked by label, so labels must be unique within one panel. With a stable label, a
   * new array updates the existing tile instead of building another.
   */
  readonly metrics = input.required<readonly Metric[]>();
  /** Whether none of them is known yet. */
  readonly pending = input(false);
}
