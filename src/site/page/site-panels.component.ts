/*
 * Builds a grid of panels from plain data, one panel for each entry.
 */
import { Component, input } from '@angular/core';
import type { SiteIconName } from './site-icons';
import { SitePanelComponent, type PanelAccent, type PanelTint } from './site-panel.component';
import type { SitePoint } from './site-points.component';

export interface PanelTexts {
  icon: SiteIconName;
  /**
   * Missing optional fields get their defaults in the template, because binding undefined would
   * replace the default of the panel's input instead of keeping it.
   */
  tint?: PanelTint;
  accent?: PanelAccent;
  label?: string;
  /**
   * Also the track key, so headings need to differ.
   */
  heading: string;
  text: string;
  points?: SitePoint[];
}

/** Wide cards, two to a row. */
@Component({
  selector: 'site-panels',
  imports: [SitePanelComponent],
  host: { class: 'mt-10 grid gap-4 md:grid-cols-2' },
  template: `
    @for (panel of panels(); track panel.heading) {
      <site-panel
        [icon]="panel.icon"
        [tint]="panel.tint ?? 'accent'"
        [accent]="panel.accent ?? 'accent'"
        [label]="panel.label ?? ''"
        [heading]="panel.heading"
        [text]="panel.text"
        [points]="panel.points ?? []"
      />
    }
  `,
})
export class SitePanelsComponent {
  readonly panels = input.required<PanelTexts[]>();
}
