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
    @let other = elsewhere();
    <site-panel
      muted
      [icon]="other.icon"
      [label]="other.label"
      [heading]="other.title"
      [text]="other.text ?? ''"
      [points]="marked(other.points, 'no')"
    />
    @let ours = here();
    <site-panel
      class="border-accent"
      [icon]="ours.icon"
      [label]="ours.label"
      [heading]="ours.title"
      [text]="ours.text ?? ''"
      [points]="marked(ours.points, 'yes')"
    />
  `,
})
export class SiteComparisonComponent {
  readonly elsewhere = input.required<ComparisonSide>();
  readonly here = input.required<ComparisonSide>();

  protected marked(points: string[], mark: 'yes' | 'no'): SitePoint[] {
    return points.map((text) => (mark === 'yes' ? { yes: text } : { no: text }));
  }
}
