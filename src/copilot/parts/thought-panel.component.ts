/*
 * Wraps a Material expansion panel with a heading, a hint and two slots for projected content. The
 * parent's wish comes in through `expanded`, and what the panel really did goes out through
 * `toggled`; the component holds no state of its own between the two.
 */
import { CdkMonitorFocus } from '@angular/cdk/a11y';
import { Component, input, output } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';

/** A part of the overview that a click on its heading folds away. What is marked `panelAction` stands across from it. */
@Component({
  selector: 'thought-panel',
  imports: [CdkMonitorFocus, MatExpansionModule, MatIcon, MatTooltip],
  template: `
    <!-- Not inside the head, which is a button itself. -->
    <div class="absolute end-4 top-0 z-1 flex h-12 items-center text-xs font-medium">
      <ng-content select="[panelAction]" />
    </div>
    <mat-expansion-panel
      hideToggle
      [expanded]="expanded()"
      (closed)="toggled.emit(false)"
      (opened)="toggled.emit(true)"
    >
      <mat-expansion-panel-header
        class="h-12 px-4"
        [attr.aria-description]="hint()"
        cdkMonitorElementFocus
        (cdkFocusChange)="$event === 'keyboard' ? tip.show() : tip.hide()"
      >
        <mat-panel-title class="gap-1 text-xs font-semibold tracking-wider text-secondary uppercase">
          {{ heading() }}
          <mat-icon
            #tip="matTooltip"
            class="size-4 text-quiet"
            svgIcon="heroicons_outline:information-circle"
            [matTooltip]="hint()"
          />
        </mat-panel-title>
      </mat-expansion-panel-header>
      <div class="-mx-2 text-sm"><ng-content /></div>
    </mat-expansion-panel>
  `,
  host: { class: 'relative block' },
})
export class ThoughtPanelComponent {
  readonly heading = input.required<string>();
  /**
   * Serves twice, as the tooltip of the icon and as the description of the header for screen
   * readers. The icon takes no focus, so the header shows the tooltip when it is reached by
   * keyboard and hides it on any other focus change.
   */
  readonly hint = input.required<string>();
  readonly expanded = input(false);

  /**
   * True after opening, false after closing. The panel also opens by itself on a click, so a
   * parent that wants to control it later has to store this value and pass it back as `expanded`.
   */
  readonly toggled = output<boolean>();
}
