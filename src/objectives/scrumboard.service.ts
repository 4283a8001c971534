/*
 * Reads a task from the store, turns it into the card that the drawer edits and announces it on
 * card$. Whoever subscribes to getCard sets this off; listeners to card$ only follow. The
 * conversion stands on its own, so tasks that come from elsewhere can be turned into cards without
 * being announced.
 */
import { inject, Service } from '@angular/core';
import { BehaviorSubject, defer, tap, type Observable } from 'rxjs';
import type { ObjectiveTask } from '../records/objective';
import { ObjectivesService } from './objectives.service';

/** One task as its drawer edits it. */
export interface TaskCard
  extends
    Pick<ObjectiveTask, 'title' | 'state' | 'createdAt' | 'updatedAt'>,
    Required<
      Pick<ObjectiveTask, 'priority' | 'author' | 'assignees' | 'dependencies' | 'context' | 'output'>
    > {
  id: string;
  /** The objective. */
  boardId: string;
  /** The state, which is the column. */
  listId: string;
  position: number;
  description: string | null;
  labels: { id: string; boardId: string; title: string }[];
  /**
   * Both this and expiresAt come from the task's expiresAt. Without one, this is null and the
   * other an empty string.
   */
  dueDate: string | null;
  expiresAt: string;
}

/** The task that is open in the drawer. */
@Service()
export class ScrumboardService {
  private readonly objectives = inject(ObjectivesService);
  private readonly card = new BehaviorSubject<TaskCard | null>(null);

  /**
   * Starts with null and hands the latest card to late subscribers, so they have to filter out the
   * null.
   */
  readonly card$ = this.card.asObservable();

  /**
   * Nothing is read before someone subscribes, and each subscription reads anew. A missing task
   * ends in an error, and card$ then keeps the card it had.
   */
  getCard(id: string): Observable<TaskCard> {
    return defer(async () => {
      const task = await this.objectives.getTask(id);
      if (!task) throw new Error(`Could not find the task with id of ${id}!`);
      return this.convertTaskToCard(task);
    }).pipe(tap((card) => this.card.next(card)));
  }

  /**
   * Fills the gaps of a stored task, so that the drawer needn't check for missing lists or
   * objects. An empty description becomes null.
   */
  convertTaskToCard(task: ObjectiveTask): TaskCard {
    return {
      id: task._id,
      boardId: task.objectiveId,
      listId: task.state,
      position: 0,
      title: task.title,
      description: task.description || null,
      labels: [],
      dueDate: task.expiresAt || null,
      expiresAt: task.expiresAt ?? '',
      state: task.state ?? 'created',
      priority: task.priority ?? 'medium',
      author: task.author ?? { type: 'user', userId: '' },
      assignees: task.assignees ?? [],
      dependencies: task.dependencies ?? [],
      context: task.context ?? {},
      output: task.output ?? {},
      createdAt: task.createdAt,
      updatedAt: task.updatedAt,
    };
  }
}
