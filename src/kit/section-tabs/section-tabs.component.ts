/*
 * Draws the tabs from `sections` and leaves the choice to the parent: a click only emits the
 * section's id through `choose`. The parent answers by changing `selected`, which marks the active
 * tab, and by projecting that section's content into the panel.
 */
import { Component, input, output } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TABS } from '../tabs/tabs';

/**
 * The `id` tells sections apart: tabs are tracked by it, compared with `selected` by it and
 * reported with it, so it must be unique within a row.
 */
export interface Section {
  id: string;
  title: string;
  icon?: string;
}

/**
 * A row of tabs, one for each section of a page, and below it the section itself, which scrolls alone; in low windows
 * all of the page does.
 */
@Component({
  selector: 'kit-section-tabs',
  imports: [MatIcon, TABS],
  template: `
    <nav mat-tab-nav-bar class="shrink-0" [attr.aria-label]="label()" [tabPanel]="panel">
      @for (section of sections(); track section.id) {
        <!-- A tab that takes the focus is scrolled into view, away from the pointer that is about to click it. -->
        <button
          type="button"
          mat-tab-link
          [active]="section.id === selected()"
          (click)="choose.emit(section.id)"
          (mousedown)="$event.preventDefault()"
        >
          @if (section.icon) {
            <mat-icon class="me-2 size-5" [svgIcon]="section.icon" />
          }
          {{ section.title }}
        </button>
      }
    </nav>
    <mat-tab-nav-panel
      #panel
      class="-outline-offset-2 block min-h-0 grow overflow-y-auto low:overflow-visible"
      tabindex="0"
      ><ng-content
    /></mat-tab-nav-panel>
  `,
  host: { class: 'flex min-h-0 grow flex-col' },
})
export class SectionTabsComponent {
  /**
   * Names the row of tabs for screen readers; it isn't drawn.
   */
  readonly label = input.required<string>();
  readonly sections = input.required<readonly Section[]>();
  /**
   * While this is undefined or matches no section, no tab is active.
   */
  readonly selected = input<string>();

  /**
   * Emitted for a click on the active tab, too.
   */
  readonly choose = output<string>();
}
