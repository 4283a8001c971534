/*
 * Shows the assignees of the open task as badges, removes them and adds others from a menu. It
 * keeps no list of its own: the badges are computed from OpenTask, and a click hands OpenTask a
 * function that makes the new list out of the task. Once the write is answered, the current card
 * changes and the badges follow. Meanwhile the remove buttons and the button of the menu are
 * disabled.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { capitalised } from '../../core/words';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import { InitialPipe } from '../../kit/initial/initial.pipe';
import { isSameAssignee, type ObjectiveTask, type TaskAssignee } from '../../records/objective';
import { OpenTask } from './open-task';

/** Who works on the task. */
@Component({
  selector: 'task-assignees',
  imports: [InitialPipe, MatButton, MatIcon, MatMenuModule],
  hostDirectives: [KeepsFocusDirective],
  template: `
    <span class="text-secondary">Assigned to:</span>
    @for (assignee of assignees(); track assignee.userId ?? assignee.agentId) {
      <span class="badge h-7 rounded-full ps-1">
        <span class="flex size-5 items-center justify-center rounded-full bg-surface uppercase">{{
          assignee.name || assignee.type | initial
        }}</span>
        {{ assignee.name || capitalised(assignee.type) }}
        <button
          type="button"
          class="-me-0.5 flex rounded-full p-0.5 text-secondary hover:text-strong disabled:opacity-40"
          [attr.aria-label]="'Remove ' + (assignee.name || assignee.type)"
          [disabled]="task.isChanging()"
          (click)="removeAssignee(assignee)"
        >
          <mat-icon class="size-4" svgIcon="heroicons_outline:x-mark" />
        </button>
      </span>
    } @empty {
      <span>No assignees</span>
    }
    @if (choices().length) {
      <button matButton type="button" class="dense" [disabled]="task.isChanging()" [matMenuTriggerFor]="menu">
        <mat-icon svgIcon="heroicons_outline:user-plus" />Add Assignee
      </button>
      <mat-menu #menu>
        @for (choice of choices(); track $index) {
          <button
            mat-menu-item
            type="button"
            [disabled]="isAssigneeAssigned(choice)"
            (click)="addAssignee(choice)"
          >
            <span
              class="me-2 inline-flex size-6 items-center justify-center rounded-full bg-muted text-xs uppercase"
              >{{ choice.name || choice.type | initial }}</span
            >
            {{ choice.name || capitalised(choice.type) }}
            <span class="text-secondary">({{ capitalised(choice.type) }})</span>
          </button>
        }
      </mat-menu>
    }
  `,
  host: { class: 'flex flex-wrap items-center gap-2' },
})
export class TaskAssigneesComponent {
  /**
   * Not provided by default, so an injector above has to do it. Its isChanging is shared with the
   * dependencies: a change there disables the buttons here, too.
   */
  protected readonly task = inject(OpenTask);

  /**
   * Without choices there is no menu at all. Those already assigned stay in it, but disabled.
   */
  readonly choices = input.required<readonly TaskAssignee[]>();

  /**
   * Follows the newest known version of the task, so changes that reach the board from elsewhere
   * show up here as well.
   */
  protected readonly assignees = computed(() => this.task.current().assignees);
  protected readonly capitalised = capitalised;

  protected isAssigneeAssigned(assignee: TaskAssignee): boolean {
    return this.assignees().some((one) => isSameAssignee(one, assignee));
  }

  /**
   * The check spares a write that would only move the assignee to the end of the list.
   */
  protected addAssignee(assignee: TaskAssignee): void {
    if (this.isAssigneeAssigned(assignee)) return;
    // The promise can be left alone, as change catches a failure and tells the user. The list is
    // built from the task handed in, which may already have this assignee; taking them out first
    // avoids a double: A and B plus B stays A and B.
    void this.task.change(
      (task) => ({ assignees: [...othersThan(assignee, task), assignee] }),
      'adding assignee',
      'Failed to add assignee',
    );
  }

  /**
   * If the assignee has gone from the task meanwhile, the list is written as it is.
   */
  protected removeAssignee(assignee: TaskAssignee): void {
    void this.task.change(
      (task) => ({ assignees: othersThan(assignee, task) }),
      'removing assignee',
      'Failed to remove assignee',
    );
  }
}

/**
 * Compares with isSameAssignee, since the same assignee may come as different objects. Makes a new
 * array and takes a missing list for an empty one.
 */
function othersThan(assignee: TaskAssignee, { assignees = [] }: ObjectiveTask): TaskAssignee[] {
  return assignees.filter((one) => !isSameAssignee(one, assignee));
}
