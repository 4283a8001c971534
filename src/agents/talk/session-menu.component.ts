/*
 * Draws the menu of sessions from its inputs and reports each click through an output; it loads,
 * creates and deletes nothing itself. The parent therefore has to pass in a new list, and a new
 * `current`, after it has acted on an output. Spinner, list and the notes for an empty list are
 * chosen independently enough that a reload leaves the present entries in sight.
 */
import { Component, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatDivider } from '@angular/material/divider';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import { TipDirective } from '../../kit/tip/tip.directive';

/** A talk in the menu: its name and, where talks work on something, how far it is. */
export interface SessionEntry {
  /**
   * Has to be unique in the list: rows are tracked by it, it is compared with `current`, and
   * `choose` and `remove` hand it out.
   */
  _id: string;
  name: string;
  /**
   * `label` becomes the title of the dot and `color` its CSS class, so a class name belongs there,
   * not a colour value. Without a status no dot is drawn.
   */
  status?: { label: string; color: string };
}

/** The button that opens the list of all talks with an agent, to begin, continue or delete one. */
@Component({
  selector: 'talk-session-menu',
  imports: [
    KeepsFocusDirective,
    MatDivider,
    MatIcon,
    MatIconButton,
    MatMenuModule,
    MatProgressSpinner,
    TipDirective,
  ],
  template: `
    <button matIconButton tip="Sessions" [matMenuTriggerFor]="menu">
      <mat-icon svgIcon="heroicons_outline:squares-2x2" />
    </button>
    <mat-menu #menu="matMenu" xPosition="before">
      <p class="px-4 pt-2 pb-1 font-semibold">Session Management</p>
      <button mat-menu-item (click)="create.emit()">
        <mat-icon svgIcon="heroicons_outline:plus" />New Session
      </button>
      <mat-divider />
      <p class="px-4 pt-3 pb-1 text-xs tracking-wider text-secondary uppercase">
        Sessions ({{ sessions().length }})
      </p>
      @if (loading()) {
        <mat-spinner class="mx-auto my-2" aria-label="Loading sessions" diameter="20" />
      }
      <div kitKeepsFocus>
        @for (session of sessions(); track session._id) {
          <div class="flex" [class.bg-info-soft]="session._id === current()">
            <button class="min-w-0 grow py-1.5" mat-menu-item (click)="choose.emit(session._id)">
              <span class="flex items-baseline gap-2">
                @if (session.status; as status) {
                  <span class="dot size-2 shrink-0" [attr.title]="status.label" [class]="status.color"></span>
                }
                <span class="wrap-anywhere">{{ session.name }}</span>
              </span>
            </button>
            <button
              class="w-10 shrink-0 justify-center p-0 text-loss"
              mat-menu-item
              tip="Delete session"
              [tipOf]="session.name"
              (click)="remove.emit({ id: session._id, event: $event })"
            >
              <mat-icon class="m-0 size-4 text-loss" svgIcon="heroicons_outline:trash" />
            </button>
          </div>
        } @empty {
          @if (failed()) {
            <p class="px-4 py-2 text-secondary" role="alert">The sessions could not be loaded.</p>
          } @else if (!loading()) {
            <p class="px-4 py-2 text-secondary">No sessions yet</p>
          }
        }
      </div>
    </mat-menu>
  `,
})
export class SessionMenuComponent {
  /**
   * Shown in the order given; the heading counts its length, so it says 0 until the first list is
   * there.
   */
  readonly sessions = input.required<readonly SessionEntry[]>();
  /**
   * The `_id` of the row to highlight; left out or unknown, no row is.
   */
  readonly current = input<string>();
  /**
   * Puts a spinner above the list and holds back 'No sessions yet', which would be premature.
   */
  readonly loading = input(false);
  /**
   * Shows only while the list is empty, and then takes precedence over the note that there are
   * none. Entries already there stay, without the alert.
   */
  readonly failed = input(false);

  readonly create = output();
  readonly choose = output<string>();
  /** With the click, which must not close the menu. */
  readonly remove = output<{ id: string; event: Event }>();
}
