import { computed, inject, linkedSignal, Service, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { filter, firstValueFrom } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import type { ObjectiveTask } from '../../records/objective';
import { BoardNotices } from '../board-notices.service';
import { ObjectivesService } from '../objectives.service';
import { ScrumboardService, type TaskCard } from '../scrumboard.service';
import { extractErrorMessage } from './failure-text';

/** The task that the drawer shows, for all its parts; made anew for each task. */
@Service({ autoProvided: false })
export class OpenTask {
  private readonly store = inject(ObjectivesService);
  private readonly cards = inject(ScrumboardService);
  private readonly notices = inject(BoardNotices);

  /** As it was opened or loaded again. When another one is opened, what is still under way keeps to its own. */
  readonly card = linkedSignal<TaskCard, TaskCard>({
    source: toSignal(this.cards.card$.pipe(filter((card) => !!card)), { requireSync: true }),
    computation: (card, previous) => (previous && previous.value.id !== card.id ? previous.value : card),
  });
  /** As the board has it, where agents and other windows go on. Missing for a task of another objective. */
  readonly onBoard = computed(() => this.store.tasks().find(({ _id }) => _id === this.card().id));
  /** What is known of it last. */
  readonly current = linkedSignal<TaskCard[], TaskCard>({
    source: () => {
      const task = this.onBoard();
      return [this.card(), ...(task ? [this.cards.convertTaskToCard(task)] : [])];
    },
    computation: (cards, previous) =>
      [...cards, ...(previous ? [previous.value] : [])].reduce((newest, card) =>
        card.updatedAt! > newest.updatedAt! ? card : newest,
      ),
  });

  /** Assignees or dependencies are on their way: the next change has to wait for the answer. */
  readonly isChanging = signal(false);
  /** Whether it has been deleted, maybe in another window. */
  readonly isGone = signal(false);

  constructor() {
    inject(QueryService)
      .on<ObjectiveTask>('tasks', 'removed')
      .pipe(
        filter(({ _id }) => _id === this.card().id),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.isGone.set(true));
  }

  /** Writes such a list. Resolves with whether that worked; if not, the user has been told. */
  async change(
    changesOf: (task: ObjectiveTask) => Pick<Partial<ObjectiveTask>, 'assignees' | 'dependencies'>,
    work: string,
    failure: string,
  ): Promise<boolean> {
    if (this.isChanging()) return false;
    this.isChanging.set(true);
    try {
      const task = await firstValueFrom(this.store.changeTask(this.card().id, changesOf));
      this.current.set(this.cards.convertTaskToCard(task));
      return true;
    } catch (error) {
      this.fail(work, failure, error);
      return false;
    } finally {
      this.isChanging.set(false);
    }
  }

  done(message: string): void {
    this.notices.done(message, 'above');
  }

  fail(work: string, failure: string, error: unknown): void {
    console.error(`Error ${work}:`, error);
    this.notices.failed(extractErrorMessage(error, failure), 5000, 'above');
  }
}
