/*
 * Holds the objectives, the selected one and its tasks in three subjects, from which the columns
 * are worked out. Readings replace these lists, writes publish their answers into them, and
 * follow() feeds in what the back end announces. Two things keep them in order: changes announced
 * during a reading are applied at once and again after it, and a numbered question lets only the
 * latest answer reach the board. An objective has to be selected before its tasks are loaded, or
 * the answer may count as another board's.
 */
import { computed, inject, Service, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, defer, merge, tap, type Observable } from 'rxjs';
import { messageOf, UNREACHABLE } from '../core/backend/failure';
import { QueryService } from '../core/backend/query.service';
import { RecordWrites } from '../core/store/record-writes.service';
import { LoggerService } from '../kit/logger/logger.service';
import type { Objective, ObjectiveTask, TaskState } from '../records/objective';
import { STATIC_COLUMNS, type BoardColumn } from './columns';

/**
 * The two kinds of reading, and the creating and updating of objectives; writes to tasks and
 * deletions raise no flag.
 */
type Busy = 'objectives' | 'tasks' | 'creating' | 'updating';

/**
 * The user's objectives with their tasks, and the board of the one that is open. Writes are sent when subscribed;
 * like all else here, they fail with the back end's error, and whoever asked tells the user.
 */
@Service()
export class ObjectivesService {
  private readonly queries = inject(QueryService);
  private readonly logger = inject(LoggerService);
  private readonly records = inject(RecordWrites);

  private readonly objectives = new BehaviorSubject<Objective[]>([]);
  private readonly selectedObjective = new BehaviorSubject<Objective | null>(null);
  private readonly taskList = new BehaviorSubject<ObjectiveTask[]>([]);
  /** What has been announced since each list under way was asked for: the list may lack it. */
  private readonly missed = new Set<(() => void)[]>();
  /** The number of the last question for the board's tasks: answers to earlier ones are late. */
  private question = 0;

  readonly objectives$ = this.objectives.asObservable();
  readonly selectedObjective$ = this.selectedObjective.asObservable();
  /** Those of the selected objective, the newest first. */
  readonly tasks$ = this.taskList.asObservable();
  readonly tasks = toSignal(this.tasks$, { requireSync: true });
  /**
   * Within a column the tasks keep the order of the list. One whose state has no column appears in
   * none.
   */
  readonly columns = computed<BoardColumn[]>(() =>
    STATIC_COLUMNS.map((column) => ({
      ...column,
      tasks: this.tasks().filter(({ state }) => state === column.state),
    })),
  );
  readonly loading = signal<Record<Busy, boolean>>({
    objectives: false,
    tasks: false,
    creating: false,
    updating: false,
  });

  /** Whether all of the list could be read the last time; missing before the first answer. */
  readonly isListed = signal<boolean | undefined>(undefined);
  /** The same for the board's tasks: without them it looks like an empty one. */
  readonly isBoardRead = signal(true);

  constructor() {
    this.logger.debug('ObjectivesService initialized');
  }

  /** One request for the objectives, then one for the tasks of each, all at once. */
  async loadObjectives(): Promise<Objective[]> {
    return this.load('objectives', async () => {
      let objectives: Objective[];
      try {
        objectives = await this.queries.readRecords('objectives', { $sort: { _id: -1 } });
      } catch (error) {
        this.logger.error('Error loading objectives from backend:', error);
        // Cut off, the known list stays and counts as read unless it is empty; after any other
        // error it is emptied.
        const left = leftBy(error, this.objectives.value);
        this.objectives.next(left);
        this.isListed.set(left.length > 0);
        throw error;
      }
      this.logger.debug('Loaded objectives (before tasks):', objectives);
      // tasksFor turns a failure into undefined and doesn't reject, so one refused reading can't
      // spoil the others.
      const tasks = await Promise.all(objectives.map((objective) => this.tasksFor(objective)));
      // Promise.all keeps the order of the questions, so the same place belongs to the same
      // objective.
      const complete = objectives.map((objective, place) => ({ ...objective, tasks: tasks[place] ?? [] }));
      this.logger.debug('Loaded objectives with tasks:', complete);
      this.objectives.next(complete);
      // An empty array is an objective without tasks; undefined is one whose tasks couldn't be
      // read.
      this.isListed.set(!tasks.includes(undefined));
      return complete;
    });
  }

  async getObjective(id: string): Promise<Objective> {
    try {
      const objective = await this.queries.service('objectives').get<Objective>(id);
      this.logger.debug('Retrieved objective:', objective);
      // Selects without loading tasks: if another objective was selected, the board is empty until
      // loadTasksForObjective is called.
      this.select(objective);
      return objective;
    } catch (error) {
      this.logger.error('Error getting objective:', error);
      throw error;
    }
  }

  createObjective(data: Partial<Objective>): Observable<Objective> {
    const create = () => this.records.create<Objective>('objectives', data, 'objective');
    return this.write(
      'Created objective:',
      'Error creating objective:',
      () => this.busy('creating', create),
      (created) => this.objectives.next(withFirst(this.objectives.value, created)),
    );
  }

  updateObjective(id: string, data: Partial<Objective>): Observable<Objective> {
    return this.write(
      'Updated objective:',
      'Error updating objective:',
      () => this.busy('updating', () => this.records.change<Objective>('objectives', id, () => data)),
      (updated) => {
        this.objectives.next(withChanged(this.objectives.value, updated));
        // The board's objective is a value of its own beside the list, so it has to be replaced as
        // well.
        if (this.selectedObjective.value?._id === id) this.selectedObjective.next(updated);
      },
    );
  }

  deleteObjective(id: string): Observable<unknown> {
    return this.write(
      'Deleted objective:',
      'Error deleting objective:',
      () => this.queries.service('objectives').remove(id),
      () => this.dropObjective(id),
      id,
    );
  }

  /** Shows them on the board, unless that is another objective's by now. */
  async loadTasksForObjective(objectiveId: string): Promise<ObjectiveTask[]> {
    // Takes the next number, unless another objective is selected: undefined never equals a
    // number, so that answer is returned but not shown. Selecting A empties the board (1) and asks
    // (2); selecting B then makes 3 and 4, and A's answer, still carrying 2, is dropped.
    const question = this.isElsewhere(objectiveId) ? undefined : ++this.question;
    const publish = (tasks: ObjectiveTask[], isRead: boolean) => {
      if (question !== this.question) return;
      this.taskList.next(tasks);
      this.isBoardRead.set(isRead);
    };
    return this.load('tasks', async () => {
      try {
        const tasks = await this.queries.readRecords('tasks', { objectiveId, $sort: { createdAt: -1 } });
        this.logger.debug('Loaded tasks for objective:', objectiveId, tasks);
        publish(tasks, true);
        return tasks;
      } catch (error) {
        this.logger.error('Error loading tasks for objective:', error);
        // Read when the failure comes and not when the question was asked, so it has what was
        // announced in between.
        const left = leftBy(error, this.taskList.value);
        publish(left, left.length > 0);
        throw error;
      }
    });
  }

  createTask(data: Omit<ObjectiveTask, '_id'>): Observable<ObjectiveTask> {
    return this.write(
      'Created task:',
      'Error creating task:',
      () => this.records.create<ObjectiveTask>('tasks', data, 'task'),
      (created) => {
        // Only the board's list gets the answer; the tasks under the objective follow from the
        // announcement, through take.
        if (!this.isElsewhere(created.objectiveId))
          this.taskList.next(withFirst(this.taskList.value, created));
      },
    );
  }

  /** Null when it can't be read. */
  async getTask(id: string): Promise<ObjectiveTask | null> {
    try {
      const task = await this.queries.service('tasks').get<ObjectiveTask>(id);
      this.logger.debug('Loaded task:', task);
      return task;
    } catch (error) {
      this.logger.error('Error loading task:', error);
      return null;
    }
  }

  updateTask(id: string, data: Partial<ObjectiveTask>): Observable<ObjectiveTask> {
    // The same changes whatever the task holds by now; use changeTask when they depend on it.
    return this.changeTask(id, () => data);
  }

  /** For changes that are made from the task itself, such as one more entry in a list. */
  changeTask(
    id: string,
    changesOf: (task: ObjectiveTask) => Partial<ObjectiveTask>,
  ): Observable<ObjectiveTask> {
    return this.write(
      'Updated task:',
      'Error updating task:',
      () => this.records.change('tasks', id, changesOf),
      (updated) => this.taskList.next(withNewer(this.taskList.value, updated)),
    );
  }

  deleteTask(id: string): Observable<unknown> {
    return this.write(
      'Deleted task:',
      'Error deleting task:',
      () => this.queries.service('tasks').remove(id),
      () => this.taskList.next(without(this.taskList.value, id)),
      id,
    );
  }

  moveTaskToState(id: string, state: TaskState): Observable<ObjectiveTask> {
    // The back end may refuse the step; the error then reaches the subscriber and the list stays
    // as it was.
    return this.updateTask(id, { state });
  }

  async selectObjective(objective: Objective): Promise<void> {
    // Has to come before the loading: with the former objective still selected, the answer would
    // be taken for another board's and not shown.
    this.select(objective);
    if (objective._id) await this.loadTasksForObjective(objective._id);
  }

  clearSelectedObjective(): void {
    // The null tells subscribers that nothing is open, and emptying the board also makes an answer
    // still under way late.
    this.selectedObjective.next(null);
    this.emptyBoard();
  }

  getStaticColumns(): BoardColumn[] {
    // A new array, but the column objects in it are the shared ones.
    return [...STATIC_COLUMNS];
  }

  async refresh(): Promise<void> {
    await this.loadObjectives();
    // Looked up after the wait, since another objective may have been selected meanwhile.
    const id = this.selectedObjective.value?._id;
    if (id) await this.loadTasksForObjective(id);
  }

  /** As long as somebody subscribes, lists and board show what agents and other windows do. */
  follow(): Observable<unknown> {
    const { queries } = this;
    // Task events and removals carry all that is needed and are applied directly. A new objective
    // or a restored connection leads to a fresh reading; its errors are swallowed here because
    // they have been logged and the flags set, and nobody awaits the promise.
    return merge(
      queries.on<ObjectiveTask>('tasks', 'created').pipe(tap((task) => this.hear(() => this.take(task)))),
      queries.on<ObjectiveTask>('tasks', 'patched').pipe(tap((task) => this.hear(() => this.take(task)))),
      queries.on<ObjectiveTask>('tasks', 'removed').pipe(tap((task) => this.hear(() => this.drop(task)))),
      queries.on('objectives', 'created').pipe(tap(() => void this.loadObjectives().catch(() => undefined))),
      queries
        .on<Objective>('objectives', 'removed')
        .pipe(tap(({ _id }) => this.hear(() => this.dropObjective(_id)))),
      queries.watchReconnection().pipe(tap(() => void this.refresh().catch(() => undefined))),
    );
  }

  private hear(change: () => void): void {
    // A change may run twice, now and after a reading, so it must give the same result on a list
    // that already has it.
    change();
    // Every reading under way gets its own copy, as each may have been answered before the change
    // was made.
    for (const changes of this.missed) changes.push(change);
  }

  private dropObjective(id: string): void {
    this.objectives.next(without(this.objectives.value, id));
    // The board component takes the step from an objective to null as its sign to leave the page.
    if (this.selectedObjective.value?._id === id) this.selectedObjective.next(null);
  }

  private take(task: ObjectiveTask): void {
    // An unknown task is put first, a known one is replaced in its place unless the list has a
    // newer version. This also covers an announcement that comes after the answer to the same
    // write.
    const change = (tasks: ObjectiveTask[]) =>
      tasks.some(({ _id }) => _id === task._id) ? withNewer(tasks, task) : withFirst(tasks, task);
    this.changeTasks(task.objectiveId, change);
  }

  private drop({ _id, objectiveId }: ObjectiveTask): void {
    this.changeTasks(objectiveId, (tasks) => without(tasks, _id));
  }

  private changeTasks(id: string, change: (tasks: ObjectiveTask[]) => ObjectiveTask[]): void {
    // The board and the list hold the tasks separately, so the change is made on both. An
    // objective that isn't listed yet is passed over; the reading that brings it repeats the
    // change.
    if (this.selectedObjective.value?._id === id) this.taskList.next(change(this.taskList.value));
    const objective = this.objectives.value.find(({ _id }) => _id === id);
    if (!objective) return;
    // Copied and not altered in place, so whatever compares by identity sees a new objective.
    const changed = { ...objective, tasks: change(objective.tasks ?? []) };
    this.objectives.next(withChanged(this.objectives.value, changed));
  }

  private select(objective: Objective): void {
    // Selecting the same one again keeps its tasks in view until the new answer; for another they
    // must go first, or they would stand under the wrong objective.
    if (this.selectedObjective.value?._id !== objective._id) this.emptyBoard();
    this.selectedObjective.next(objective);
  }

  private emptyBoard(): void {
    // Counting on makes every answer still under way late, so none can fill the board after it was
    // emptied.
    this.question++;
    this.taskList.next([]);
    // Nothing has failed yet, so the empty board isn't shown as unread.
    this.isBoardRead.set(true);
  }

  /** Whether the board shows another objective than this one. */
  private isElsewhere(objectiveId: string): boolean {
    const selected = this.selectedObjective.value;
    // With nothing selected this is false, and the tasks asked for may be shown.
    return !!selected && selected._id !== objectiveId;
  }

  /** Nothing when they can't be read. */
  private async tasksFor({ _id: objectiveId }: Objective): Promise<ObjectiveTask[] | undefined> {
    try {
      const tasks = await this.queries.readRecords('tasks', { objectiveId, $sort: { createdAt: -1 } });
      this.logger.debug(`Loaded ${tasks.length} tasks for objective ${objectiveId}:`, tasks);
      return tasks;
    } catch (error) {
      this.logger.error(`Error loading tasks for objective ${objectiveId}:`, error);
      return undefined;
    }
  }

  /** Sends when subscribed, and publishes the answer before it is handed on. */
  private write<T>(
    success: string,
    failure: string,
    send: () => Promise<T>,
    publish: (answer: T) => void,
    named?: string,
  ): Observable<T> {
    // Each subscription sends anew, so subscribe once for each write. The answer is published in
    // tap, before the subscriber gets it: whoever awaits the write finds the lists up to date.
    return defer(send).pipe(
      tap({
        next: (answer) => {
          this.logger.debug(success, named ?? answer);
          publish(answer);
        },
        error: (error) => this.logger.error(failure, error),
      }),
    );
  }

  /** Reads a list, and repeats on it what was announced meanwhile. */
  private async load<T>(flag: Busy, read: () => Promise<T>): Promise<T> {
    // One array for each call, so readings that overlap repeat just what was announced since they
    // began.
    const changes: (() => void)[] = [];
    this.missed.add(changes);
    try {
      // Without the await, the finally block would run while the reading is still under way and
      // repeat the changes too early.
      return await this.busy(flag, read);
    } finally {
      // Taken out first, so nothing more is collected. The changes are run directly and not
      // through hear, since other readings have their own copies. After a failed reading they run
      // too, which does no harm to a list that has them.
      this.missed.delete(changes);
      for (const change of changes) change();
    }
  }

  private async busy<T>(flag: Busy, work: () => Promise<T>): Promise<T> {
    this.loading.update((loading) => ({ ...loading, [flag]: true }));
    try {
      // Awaited so that the flag falls when the work has ended, whether it succeeded or failed,
      // and not when it has begun.
      return await work();
    } finally {
      this.loading.update((loading) => ({ ...loading, [flag]: false }));
    }
  }
}

/** Without a connection, what is known stays: it will be read again once there is one. */
function leftBy<T>(error: unknown, known: T[]): T[] {
  return messageOf(error) === UNREACHABLE ? known : [];
}

function withFirst<T extends { _id: string }>(list: readonly T[], record: T): T[] {
  // Any entry with the same id is removed first, so an answer and its announcement leave one
  // entry, whichever comes first.
  return [record, ...without(list, record._id)];
}

function withChanged<T extends { _id: string }>(list: readonly T[], record: T): T[] {
  // Keeps the order, and doesn't add a record that isn't in the list.
  return list.map((one) => (one._id === record._id ? record : one));
}

/** An answer may come after the announcement of what an agent has done since. */
function withNewer(list: readonly ObjectiveTask[], task: ObjectiveTask): ObjectiveTask[] {
  // With 2 in the list, a late answer stamped 1 is ignored; equal stamps let the incoming task in.
  // So does a missing stamp, as the comparison is then false.
  return list.map((one) => (one._id !== task._id || one.updatedAt! > task.updatedAt! ? one : task));
}

function without<T extends { _id: string }>(list: readonly T[], id: string): T[] {
  // An id that isn't there changes nothing, so a removal can be repeated.
  return list.filter(({ _id }) => _id !== id);
}
