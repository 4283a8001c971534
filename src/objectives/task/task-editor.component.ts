/*
 * Edits one task in a form and sends only the fields that the user has changed. The form is filled
 * from the card, and a second effect carries newer values from the board into it. The dirty flag
 * of each control decides both what is saved and what the board may overwrite, so each way of
 * changing a field has to keep that flag right. Saving, refreshing and deleting wait for a
 * service's first answer and report failures through the OpenTask that this editor provides for
 * itself; a successful deletion ends by emitting closed.
 */
import { Component, effect, inject, input, output, signal, viewChild } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatMenuModule } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import type { DateTime } from 'luxon';
import { firstValueFrom } from 'rxjs';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { dateOf } from '../../core/timezone/typed-dates';
import { capitalised } from '../../core/words';
import { AlertComponent } from '../../kit/alert/alert.component';
import { GrowsDirective } from '../../kit/form-field/grows.directive';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { ObjectiveTask, TaskAssignee, TaskPriority } from '../../records/objective';
import { ObjectivesService } from '../objectives.service';
import { toneOfPriority } from '../priority';
import { ScrumboardService, type TaskCard } from '../scrumboard.service';
import { dueDay } from './due-day';
import { OpenTask } from './open-task';
import { TaskAssigneesComponent } from './task-assignees.component';
import { TaskCommentsComponent } from './task-comments.component';
import { TaskDependenciesComponent } from './task-dependencies.component';

/** One task: its own fields wait until they are saved, its lists are written at once. */
@Component({
  selector: 'task-editor',
  imports: [
    AlertComponent,
    GrowsDirective,
    MatButton,
    MatDatepickerModule,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatMenuModule,
    MatTooltip,
    ReactiveFormsModule,
    TaskAssigneesComponent,
    TaskCommentsComponent,
    TaskDependenciesComponent,
    TipDirective,
    TzDatePipe,
  ],
  providers: [OpenTask],
  templateUrl: './task-editor.component.html',
  host: { class: 'flex h-full flex-col low:overflow-y-auto' },
})
export class TaskEditorComponent {
  private readonly store = inject(ObjectivesService);
  private readonly cards = inject(ScrumboardService);
  private readonly zone = inject(TimezoneService);
  protected readonly task = inject(OpenTask);
  protected readonly card = this.task.card;
  private readonly comments = viewChild(TaskCommentsComponent);

  readonly availableAssignees = input.required<readonly TaskAssignee[]>();
  readonly closed = output<void>();

  protected readonly cardForm = new FormGroup({
    title: new FormControl('', { nonNullable: true, validators: Validators.required }),
    description: new FormControl('', { nonNullable: true }),
    priority: new FormControl<TaskPriority | null>('medium'),
    expiresAt: new FormControl<DateTime | null>(null),
  });
  protected readonly isSaving = signal(false);
  protected readonly isRefreshing = signal(false);
  protected readonly priorities: readonly (TaskPriority | null)[] = ['low', 'medium', 'high', 'urgent', null];
  protected readonly capitalised = capitalised;
  protected readonly toneOfPriority = toneOfPriority;

  constructor() {
    // Besides the values, reset makes the fields pristine, which is the state that the dirty
    // checks further down start from.
    effect(() => this.cardForm.reset(this.valuesOf(this.card())));
    // What others save shows at once, but never in a field that the user is changing.
    effect(() => {
      const task = this.task.onBoard();
      // An equal or earlier stamp on the board's copy means there is nothing newer than the card,
      // and the form is left alone.
      if (!task || task.updatedAt! <= this.card().updatedAt!) return;
      const values = this.valuesOf(task);
      // setValue leaves a pristine control pristine, so the next change on the board can replace
      // the value again. The cast is there because the loop loses track of which value type
      // belongs to which control.
      for (const [name, field] of Object.entries(this.cardForm.controls))
        if (field.pristine) field.setValue(values[name as keyof typeof values] as never);
    });
  }

  protected async saveTask(): Promise<void> {
    // A second press during a save does nothing, and neither does a press with an invalid form,
    // such as one with an empty title.
    if (this.cardForm.invalid || this.isSaving()) return;
    this.isSaving.set(true);
    const { title, description, priority, expiresAt } = this.cardForm.getRawValue();
    const values: Partial<ObjectiveTask> = {
      title,
      description: description.trim(),
      priority,
      expiresAt: expiresAt && expiresAt.toISO(),
    };
    // Has to be collected before markAsPristine below, which clears the very flags that this
    // filters by.
    const edited = Object.entries(this.cardForm.controls).filter(([, { dirty }]) => dirty);
    // If only title and priority were touched, changes holds just these two, and the description
    // as this user sees it is not sent along.
    const changes = Object.fromEntries(edited.map(([name]) => [name, values[name as keyof typeof values]]));
    this.cardForm.markAsPristine(); // what is typed from now on isn't saved yet
    try {
      await firstValueFrom(this.store.updateTask(this.card().id, changes));
      this.task.done('Task saved successfully!');
    } catch (error) {
      // Only the fields of this attempt become dirty again. The next save then includes them, and
      // the board can't replace them in the meantime.
      for (const [, field] of edited) field.markAsDirty();
      this.task.fail('saving task', 'Failed to save task', error);
    } finally {
      this.isSaving.set(false);
    }
  }

  protected async refreshTask(): Promise<void> {
    // One refresh at a time; the flag is cleared in finally, so a failure doesn't block the next
    // try.
    if (this.isRefreshing()) return;
    this.isRefreshing.set(true);
    try {
      await firstValueFrom(this.cards.getCard(this.card().id));
      // The comments may not be rendered, and then there is nothing to load and the refresh still
      // counts as done.
      await this.comments()?.loadComments();
      this.task.done('Task refreshed successfully!');
    } catch (error) {
      this.task.fail('refreshing task', 'Failed to refresh task', error);
    } finally {
      this.isRefreshing.set(false);
    }
  }

  protected canDeleteTask(): boolean {
    // A task can go only when its list of dependencies is empty; deleteTask checks this again for
    // itself.
    return !this.task.current().dependencies.length;
  }

  protected async deleteTask(): Promise<void> {
    const question = `Are you sure you want to delete the task "${this.task.current().title}"? This action cannot be undone.`;
    // The dependencies are checked first, so a task that can't be deleted doesn't bring up the
    // question.
    if (!this.canDeleteTask() || !confirm(question)) return;
    try {
      await firstValueFrom(this.store.deleteTask(this.card().id));
      this.closed.emit();
    } catch (error) {
      this.task.fail('deleting task', 'Failed to delete task', error);
    }
  }

  protected isOverdue(due: DateTime): boolean {
    // ISO days sort as text in calendar order: '2024-05-09' comes before '2024-05-10'. The
    // comparison is strict, so a task that is due on the current day is not overdue yet.
    return due.toISODate()! < this.zone.dayOf();
  }

  /**
   * Serves both the reset and the updates from the board, so that they fill the form alike. The
   * default 'medium' replaces only an undefined priority; null is a choice of its own and stays
   * null.
   */
  private valuesOf({ title, description, priority = 'medium', expiresAt }: TaskCard | ObjectiveTask) {
    return {
      title,
      description: description ?? '',
      priority,
      expiresAt: expiresAt ? dateOf(dueDay(expiresAt, this.zone.timezone)) : null,
    };
  }

  /**
   * For values that don't come from an input element: setValue alone would leave the control
   * pristine, so the value would neither be saved nor be kept when the board brings a newer one.
   */
  protected change<T>(field: FormControl<T>, value: T): void {
    field.setValue(value);
    field.markAsDirty();
  }
}
