import {
  CdkDrag,
  CdkDropList,
  CdkDropListGroup,
  moveItemInArray,
  type CdkDragDrop,
} from '@angular/cdk/drag-drop';
import { CdkScrollable } from '@angular/cdk/scrolling';
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  EnvironmentInjector,
  inject,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSidenavModule } from '@angular/material/sidenav';
import { MatTooltip } from '@angular/material/tooltip';
import { ActivatedRoute, NavigationEnd, Router, RouterLink, RouterOutlet } from '@angular/router';
import { filter, firstValueFrom, map, pairwise, startWith } from 'rxjs';
import { UserService } from '../../core/session/user.service';
import { capitalised } from '../../core/words';
import { LoadFailureComponent } from '../../kit/alert/load-failure.component';
import type { Objective, ObjectiveTask } from '../../records/objective';
import { BoardNotices } from '../board-notices.service';
import type { BoardColumn } from '../columns';
import { ObjectivesService } from '../objectives.service';
import { toneOfPriority } from '../priority';
import { AddTaskComponent } from './add-task.component';
import { reasonOfRefusal } from './refused-move';

/** The tasks of one objective by their state, and beside them the one that is open. */
@Component({
  selector: 'scrumboard-board',
  imports: [
    AddTaskComponent,
    CdkDrag,
    CdkDropList,
    CdkDropListGroup,
    CdkScrollable,
    LoadFailureComponent,
    MatButton,
    MatIcon,
    MatProgressSpinner,
    MatSidenavModule,
    MatTooltip,
    RouterLink,
    RouterOutlet,
  ],
  templateUrl: './objective-board.component.html',
  styleUrl: './objective-board.component.css',
  host: { class: 'block h-full' },
})
export class ObjectiveBoardComponent {
  private readonly store = inject(ObjectivesService);
  private readonly notices = inject(BoardNotices);
  private readonly users = inject(UserService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  /** Outlives the page, which may be gone when an answer comes. */
  private readonly injector = inject(EnvironmentInjector);

  private readonly title = viewChild<ElementRef<HTMLElement>>('title');

  protected readonly objective = toSignal(this.store.selectedObjective$);
  /** Whether the tasks aren't known yet. */
  protected readonly isPending = computed(() => this.store.loading().tasks && !this.store.tasks().length);
  protected readonly isRead = this.store.isBoardRead;
  protected readonly dragging = signal(false);
  /** A finger rests on a card before it takes it along: swipes scroll, and a task may not find its way back. */
  protected readonly dragDelay = { touch: 300, mouse: 0 };
  /** As in the store, until a card is moved. While one is in the air, the others stay where they are. */
  protected readonly columns = linkedSignal<{ columns: BoardColumn[]; dragging: boolean }, BoardColumn[]>({
    source: () => ({ columns: this.store.columns(), dragging: this.dragging() }),
    computation: ({ columns, dragging }, previous) => (dragging && previous ? previous.value : columns),
  });

  private readonly openTask$ = this.router.events.pipe(
    filter((event) => event instanceof NavigationEnd),
    startWith(null),
    map(() => this.route.snapshot.firstChild?.paramMap.get('cardId')),
  );
  protected readonly drawerOpened = toSignal(this.openTask$.pipe(map(Boolean)), { requireSync: true });

  protected readonly toneOfPriority = toneOfPriority;
  protected readonly capitalised = capitalised;

  constructor() {
    this.store.follow().pipe(takeUntilDestroyed()).subscribe();
    this.route.data.pipe(takeUntilDestroyed()).subscribe(({ board }) => {
      if (board) this.load(board);
    });
    this.store.selectedObjective$
      .pipe(pairwise(), takeUntilDestroyed())
      .subscribe(([before, now]) => before && !now && this.leave());
    this.openTask$
      .pipe(pairwise(), takeUntilDestroyed())
      .subscribe(([before, now]) => before && !now && this.keepFocus(before));
    inject(DestroyRef).onDestroy(() => this.store.clearSelectedObjective());
  }

  protected load(objective: Objective): void {
    this.store.selectObjective(objective).catch((error) => console.error('Error setting objective:', error));
  }

  protected taskDropped({
    previousContainer,
    container,
    item,
    previousIndex,
    currentIndex,
  }: CdkDragDrop<BoardColumn, BoardColumn, ObjectiveTask>): void {
    if (previousContainer !== container) {
      void this.moveTask(item.data, container.data, currentIndex);
      return;
    }
    const { id } = container.data;
    this.columns.update((columns) =>
      columns.map((column) => {
        if (column.id !== id) return column;
        const tasks = [...column.tasks];
        moveItemInArray(tasks, previousIndex, currentIndex);
        return { ...column, tasks };
      }),
    );
  }

  /** To the column beside this one, for those who can't drag; the first one follows the last. */
  protected async moveBy(step: 1 | -1, task: ObjectiveTask, event: Event): Promise<void> {
    event.preventDefault();
    const columns = this.columns();
    const place = columns.findIndex(({ tasks }) => tasks.includes(task));
    const moved = this.moveTask(task, columns[(place + step + columns.length) % columns.length], 0);
    this.keepFocus(task._id);
    await moved;
    this.keepFocus(task._id);
  }

  protected async addTask(title: string, columnId: string, form: AddTaskComponent): Promise<void> {
    const objectiveId = this.objective()?._id;
    const column = this.columns().find(({ id }) => id === columnId);
    if (!objectiveId || !title.trim() || !column) return;
    const { _id: userId, name, email } = await firstValueFrom(this.users.user$);
    try {
      const created = await firstValueFrom(
        this.store.createTask({
          title: title.trim(),
          objectiveId,
          state: column.state,
          priority: 'medium',
          author: { type: 'user', userId, name: name || email || 'Unknown User' },
        }),
      );
      console.log('Task created successfully:', created);
      this.notices.done('Task created successfully');
    } catch (error) {
      console.error('Error creating task:', error);
      this.notices.failed('Failed to create task. Please try again.', 4000);
      form.giveBack(title);
    }
  }

  protected openTaskDetails({ _id }: ObjectiveTask): void {
    void this.router.navigate(['card', _id], { relativeTo: this.route });
  }

  /** Another window has deleted the objective. */
  private leave(): void {
    this.notices.mention('This objective was deleted');
    void this.router.navigate(['/scrumboard'], { replaceUrl: true });
  }

  /**
   * A card that is drawn in another place has lost the focus, and so has who closes a task: without one, the next Tab
   * begins at the top of the page. A task that was deleted leaves it to the board's title.
   */
  private keepFocus(id: string): void {
    const focus = () => {
      if (document.activeElement !== document.body) return;
      (document.getElementById(`task-${id}`) ?? this.title()?.nativeElement)?.focus();
    };
    afterNextRender(focus, { injector: this.injector });
  }

  /** Shows the card in its new column at once; the back end decides whether it may stay there. */
  private async moveTask(
    task: ObjectiveTask,
    { id, title, state }: BoardColumn,
    place: number,
  ): Promise<void> {
    this.columns.update((columns) =>
      columns.map((column) => {
        const tasks = column.tasks.filter(({ _id }) => _id !== task._id);
        return { ...column, tasks: column.id === id ? tasks.toSpliced(place, 0, task) : tasks };
      }),
    );
    try {
      const moved = await firstValueFrom(this.store.moveTaskToState(task._id, state));
      console.log('Task moved successfully:', moved);
      this.notices.done(`Task moved to ${title}`);
    } catch (error) {
      console.error('Error moving task:', error);
      this.columns.set(this.store.columns());
      this.notices.failed(reasonOfRefusal(error), 5000);
    }
  }
}
