/*
 * Sets two panels side by side, the other way first and our own last. Being last is what gives a
 * panel its accent border, its ticks and its unmuted look, so the order of the array in the
 * template carries meaning.
 */
import { Component, input } from '@angular/core';
import type { SiteIconName } from './site-icons';
import { SitePanelComponent } from './site-panel.component';
import type { SitePoint } from './site-points.component';

export interface ComparisonSide {
  icon: SiteIconName;
  label: string;
  title: string;
  text?: string;
  points: string[];
}

/** How it is done elsewhere, and how here. */
@Component({
  selector: 'site-comparison',
  imports: [SitePanelComponent],
  host: { class: 'mt-10 grid gap-4 md:grid-cols-2' },
  template: `
    @for (side of [elsewhere(), here()]; track $index; let ours = $last) {
      <site-panel
        [class.border-accent]="ours"
        [muted]="!ours"
        [icon]="side.icon"
        [label]="side.label"
        [heading]="side.title"
        [text]="side.text ?? ''"
        [points]="marked(side.points, ours ? 'yes' : 'no')"
      />
    }
  `,
})
export class SiteComparisonComponent {
  readonly elsewhere = input.required<ComparisonSide>();
  readonly here = input.required<ComparisonSide>();

  /**
   * Wraps plain strings in the shape that the panel's list takes: 'Slow' marked 'no' becomes { no:
   * 'Slow' }, which is drawn with a cross.
   */
  protected marked(points: string[], mark: 'yes' | 'no'): SitePoint[] {
    return points.map((text) => (mark === 'yes' ? { yes: text } : { no: text }));
  }
}
