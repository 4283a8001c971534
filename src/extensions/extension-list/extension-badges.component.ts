/*
 * Renders the traits of one extension as a row of small badges. Version and group appear when they
 * are set. Public or private, and installed or available, are shown for custom extensions alone,
 * and being installed takes precedence over being installable. The read-only badge needs editable
 * to be exactly false, so an extension that leaves the field out gets none.
 */
import { Component, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import type { Extension } from '../../records/extension';

/** What kind of extension it is, at a glance. */
@Component({
  selector: 'extension-badges',
  imports: [MatIcon],
  template: `
    @let one = extension();
    @if (one.version) {
      <span class="badge text-primary">v{{ one.version }}</span>
    }
    @if (one.group) {
      <span class="badge bg-info-soft text-info">{{ one.group }}</span>
    }
    <span class="text-xs text-secondary">{{ one.author }}</span>
    @if (one.type === 'custom') {
      @if (one.public) {
        <span class="badge bg-violet-soft text-violet">Public</span>
      } @else {
        <span class="badge text-secondary">Private</span>
      }
      @if (one.isInstalled) {
        <span class="badge bg-profit-soft text-profit">
          <mat-icon class="size-3" svgIcon="heroicons_outline:check" />Installed
        </span>
      } @else if (one.canInstall) {
        <span class="badge bg-warning-soft text-warning">
          <mat-icon class="size-3" svgIcon="heroicons_outline:arrow-down-tray" />Available
        </span>
      }
    }
    @if (one.editable === false) {
      <span class="badge bg-warning-soft text-warning">Read-only</span>
    }
  `,
  host: { class: 'flex flex-wrap items-center gap-1.5' },
})
export class ExtensionBadgesComponent {
  /**
   * Read once in the template under a short alias, on which the conditions there depend.
   */
  readonly extension = input.required<Extension>();
}
