/*
 * Shows the tasks that the open one depends on and lets the user add and remove them. The menu
 * offers tasks from a cache that is filled on demand, less the task itself and its present
 * dependencies, narrowed by the search. A change goes through OpenTask, whose current card then
 * updates both lists; after a success the cache is loaded again. As the task holds only ids,
 * titles and states are looked up in the board's tasks and in the cache.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatMenu, MatMenuTrigger } from '@angular/material/menu';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { inWords } from '../../core/words';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import type { ObjectiveTask } from '../../records/objective';
import { ObjectivesService } from '../objectives.service';
import { OpenTask } from './open-task';
import { getTaskIcon } from './task-states';

/** What has to be done before the task. */
@Component({
  selector: 'task-dependencies',
  imports: [
    KeepsFocusDirective,
    MatButton,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatMenu,
    MatMenuTrigger,
    MatProgressSpinner,
    MatTooltip,
  ],
  templateUrl: './task-dependencies.component.html',
  host: { class: 'block' },
})
export class TaskDependenciesComponent {
  private readonly store = inject(ObjectivesService);
  protected readonly task = inject(OpenTask);

  /** Every task of the objective, as the menu loaded them last. */
  private readonly allTasksCache = signal<readonly ObjectiveTask[]>([]);
  protected readonly dependencySearchTerm = signal('');
  protected readonly isLoadingTasks = signal(false);

  protected readonly dependencies = computed(() => this.task.current().dependencies);
  protected readonly availableTasks = computed(() =>
    this.allTasksCache().filter(({ _id }) => _id !== this.task.card().id && !this.isDependencyAdded(_id)),
  );
  /**
   * An empty search keeps everything, since each text includes ''. The underscore of a state is
   * replaced, so "on hold" finds a task that is on_hold.
   */
  protected readonly filteredAvailableTasks = computed(() => {
    const text = this.dependencySearchTerm().trim().toLowerCase();
    return this.availableTasks().filter(({ title, description = '', state }) =>
      [title, description, state.replace('_', ' ')].some((part) => part.toLowerCase().includes(text)),
    );
  });

  protected readonly getTaskIcon = getTaskIcon;
  protected readonly inWords = inWords;

  /**
   * A call during a load returns at once and leaves the result to the one under way.
   */
  protected async loadAvailableTasks(): Promise<void> {
    const { boardId } = this.task.card();
    if (this.isLoadingTasks() || !boardId) return;
    this.isLoadingTasks.set(true);
    try {
      this.allTasksCache.set(await this.store.loadTasksForObjective(boardId));
    } catch (error) {
      // After a failure the menu offers nothing, rather than tasks of an earlier load.
      this.allTasksCache.set([]);
      const failure = 'Failed to load available tasks for dependencies';
      // The text is passed as the error, too, so the user reads this sentence and not the message
      // of the real error, which goes to the console below.
      this.task.fail('loading available tasks', failure, failure);
      console.error(error);
    } finally {
      this.isLoadingTasks.set(false);
    }
  }

  protected async addDependency({ _id, title }: ObjectiveTask): Promise<void> {
    if (this.isDependencyAdded(_id)) return;
    // Another window may have added it, too.
    const withIt = ({ dependencies = [] }: ObjectiveTask) => ({
      dependencies: [...new Set([...dependencies, _id])],
    });
    // False means that another change was under way or that the write failed. The search text then
    // stays for another try.
    if (!(await this.task.change(withIt, 'adding dependency', 'Failed to add dependency'))) return;
    this.dependencySearchTerm.set('');
    this.task.done(`Added "${title}" as a dependency`);
    await this.loadAvailableTasks();
  }

  /**
   * Works from the task handed in, so dependencies added elsewhere survive. An id that has already
   * gone leaves the list as it is.
   */
  protected async removeDependency(id: string): Promise<void> {
    const withoutIt = ({ dependencies = [] }: ObjectiveTask) => ({
      dependencies: dependencies.filter((one) => one !== id),
    });
    if (await this.task.change(withoutIt, 'removing dependency', 'Failed to remove dependency'))
      await this.loadAvailableTasks();
  }

  protected isDependencyAdded(id: string): boolean {
    return this.dependencies().includes(id);
  }

  /**
   * A task in neither list is named by the start of its id: "a1b2c3d4e5f6" gives "Task
   * a1b2c3d4...".
   */
  protected getDependencyTitle(id: string): string {
    return this.find(id)?.title ?? `Task ${id.slice(0, 8)}...`;
  }

  /**
   * 'unknown' stands for a task found in neither list, for instance before the menu has loaded
   * any.
   */
  protected getDependencyState(id: string): string {
    return this.find(id)?.state ?? 'unknown';
  }

  /** The board hears of changes, what the menu has loaded grows old. */
  private find(id: string): ObjectiveTask | undefined {
    // The first match wins, so the tasks of the board have to come before the cache.
    return [...this.store.tasks(), ...this.allTasksCache()].find(({ _id }) => _id === id);
  }
}
