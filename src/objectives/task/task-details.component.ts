/*
 * Shows the open card of the board in an editor, under a route that only gives the drawer a
 * full-size host. The card comes as a stream from the scrumboard service and is turned into a list
 * of none or one, so that the template's loop can build a new editor when the id changes.
 * Meanwhile the possible assignees are read once, users first and then agents, and are handed down
 * as they arrive.
 */
import { Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { map } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import type { TaskAssignee } from '../../records/objective';
import { ScrumboardService } from '../scrumboard.service';
import { TaskEditorComponent } from './task-editor.component';

/** The drawer beside the board: the task that the address names, and who could work on it. */
@Component({
  selector: 'scrumboard-card-details',
  imports: [TaskEditorComponent],
  template: `
    <!-- Anew for each task: nothing of one can show under another. -->
    @for (card of cards(); track card.id) {
      <task-editor [availableAssignees]="availableAssignees()" (closed)="closeDrawer()" />
    } @empty {
      <p class="p-6 text-center text-secondary">Loading card details...</p>
    }
  `,
  host: { class: 'block h-full' },
})
export class TaskDetailsComponent {
  private readonly queries = inject(QueryService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);

  /**
   * An empty list stands for no card and brings up the loading text. With requireSync the stream
   * has to emit on subscription, or toSignal throws; in return the signal is never undefined.
   */
  protected readonly cards = toSignal(
    inject(ScrumboardService).card$.pipe(map((card) => (card ? [card] : []))),
    { requireSync: true },
  );
  protected readonly availableAssignees = signal<readonly TaskAssignee[]>([]);

  constructor() {
    void this.loadAssignees();
  }

  /** To the board, whose address is two steps up. */
  protected closeDrawer(): void {
    void this.router.navigate(['../..'], { relativeTo: this.route });
  }

  /**
   * Nobody awaits this, so a failure has to end in the catch. Users are offered before the agents
   * are asked for: if the second read fails, the users stay available.
   */
  private async loadAssignees(): Promise<void> {
    try {
      const users = await this.queries.readRecords('users', { $limit: 100 });
      this.offer(
        users.map(({ _id, name, email }) => ({
          type: 'user',
          userId: _id,
          name: name || email || 'Unknown User',
        })),
      );
      const agents = await this.queries.readRecords('agents', { $limit: 100 });
      this.offer(
        agents.map(({ _id, name }) => ({ type: 'agent', agentId: _id, name: name || 'Unknown Agent' })),
      );
    } catch (error) {
      console.error('Error loading assignees:', error);
    }
  }

  private offer(assignees: TaskAssignee[]): void {
    // Makes a new array, because a signal compares by identity and would not notify of one that
    // was changed in place.
    this.availableAssignees.update((before) => [...before, ...assignees]);
  }
}

@Component({
  selector: 'scrumboard-card',
  imports: [TaskDetailsComponent],
  template: '<scrumboard-card-details />',
  host: { class: 'block h-full w-full' },
})
export class TaskRouteComponent {}
