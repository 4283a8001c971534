/*
 * Loads the comments of the open task, keeps them in a signal and lets the user write and delete
 * them. The list is read anew whenever the card is set. In between, it is kept up to date from two
 * sides: the answers to the user's own writes and the events of the backend. Both end in the same
 * two methods, which go by _id, so a comment that is reported twice does no harm.
 */
import { Component, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { ErrorStateMatcher, ShowOnDirtyErrorStateMatcher } from '@angular/material/core';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatMenuModule } from '@angular/material/menu';
import { firstValueFrom } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import { UserService } from '../../core/session/user.service';
import { RecordWrites } from '../../core/store/record-writes.service';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { capitalised } from '../../core/words';
import { GrowsDirective } from '../../kit/form-field/grows.directive';
import type { TaskAssignee, TaskComment } from '../../records/objective';
import { BoardNotices } from '../board-notices.service';
import { OpenTask } from './open-task';

const PATH = 'tasks/comments';
const LONGEST = 3000;

/** What users and agents say about the task, the newest first. */
@Component({
  selector: 'task-comments',
  imports: [GrowsDirective, MatIcon, MatInputModule, MatMenuModule, ReactiveFormsModule, TzDatePipe],
  templateUrl: './task-comments.component.html',
  // The box is empty again after each comment.
  providers: [{ provide: ErrorStateMatcher, useClass: ShowOnDirtyErrorStateMatcher }],
  host: { class: 'flex flex-col' },
})
export class TaskCommentsComponent {
  private readonly queries = inject(QueryService);
  private readonly records = inject(RecordWrites);
  private readonly users = inject(UserService);
  private readonly notices = inject(BoardNotices);
  private readonly task = inject(OpenTask);

  protected readonly comments = signal<readonly TaskComment[]>([]);
  /** Only a known list can be empty. */
  protected readonly answer = signal<'awaited' | 'known' | 'failed'>('awaited');
  /**
   * Set from the start of a submission until its end, so a second Enter can't send the same text
   * again.
   */
  protected readonly isAddingComment = signal(false);
  protected readonly content = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, Validators.maxLength(LONGEST)],
  });
  protected readonly longest = LONGEST;
  protected readonly capitalised = capitalised;

  constructor() {
    // Only the card should start a load. Without untracked, any signal read at the start of
    // loadComments would do so, too.
    effect(() => {
      this.task.card(); // also when the same one is loaded again
      untracked(() => void this.loadComments());
    });
    this.queries
      .on<TaskComment>(PATH, 'created')
      .pipe(takeUntilDestroyed())
      .subscribe((comment) => {
        // Events come for comments on other tasks as well. Removals need no such check, because
        // dropping an unknown _id takes nothing out.
        if (comment.taskId === this.task.card().id) this.add(comment);
      });
    this.queries
      .on<TaskComment>(PATH, 'removed')
      .pipe(takeUntilDestroyed())
      .subscribe((comment) => this.drop(comment));
  }

  /**
   * Asks for the newest first, the order that add keeps by putting a comment in front.
   */
  async loadComments(): Promise<void> {
    const query = { taskId: this.task.card().id, $sort: { createdAt: -1 } };
    try {
      this.comments.set(await this.queries.readRecords(PATH, query));
      this.answer.set('known');
    } catch (error) {
      console.error('Error loading comments:', error);
      // Once a list was known, a failed reload leaves it in place and the state at 'known'; only a
      // first load that fails turns to 'failed'. A later success turns that into 'known'.
      if (this.answer() === 'awaited') this.answer.set('failed');
      this.notices.mention('Failed to load comments');
    }
  }

  protected onCommentKeydown(event: KeyboardEvent): void {
    // Shift+Enter still makes a new line, and an Enter that confirms a word in an input method
    // doesn't send.
    if (event.key !== 'Enter' || event.shiftKey || event.isComposing) return;
    event.preventDefault();
    void this.addComment();
  }

  /**
   * Sends the text as it was at the start, while the user may go on typing. The box is only
   * changed after success, so a failure loses nothing.
   */
  protected async addComment(): Promise<void> {
    if (this.content.invalid || this.isAddingComment()) return;
    this.isAddingComment.set(true);
    const content = this.content.value;
    try {
      const { _id } = await firstValueFrom(this.users.user$);
      // Leaving from here still passes through finally, so the box can be used again.
      if (!_id) return this.notices.mention('User not found');
      const data = {
        taskId: this.task.card().id,
        content,
        author: { type: 'user', userId: String(_id) },
      };
      const comment = await this.records.create<TaskComment>(PATH, data, 'comment', { done: 'been added' });
      this.add(comment);
      const written = this.content.value; // which may have gone on meanwhile
      // Takes away only what was sent: after "Done", a box with "Done and tested" keeps "and
      // tested". If the beginning was edited meanwhile, the whole text stays. The reset also makes
      // the control pristine, so the empty box shows no error.
      this.content.reset(written.startsWith(content) ? written.slice(content.length).trimStart() : written);
    } catch (error) {
      console.error('Error adding comment:', error);
      this.notices.mention('Failed to add comment');
    } finally {
      this.isAddingComment.set(false);
    }
  }

  /**
   * The comment leaves the list only after the backend has answered, so it stays when that fails.
   */
  protected async deleteComment(comment: TaskComment): Promise<void> {
    if (!confirm('Are you sure you want to delete this comment?')) return;
    try {
      await this.queries.service(PATH).remove(comment._id);
      this.drop(comment);
      this.notices.mention('Comment deleted successfully');
    } catch (error) {
      console.error('Error deleting comment:', error);
      this.notices.mention('Failed to delete comment');
    }
  }

  /**
   * Users are not told apart here; an agent goes by its id, if it has one.
   */
  protected nameOf({ type, agentId }: TaskAssignee): string {
    return type === 'user' ? 'User' : agentId || 'Agent';
  }

  /** The answer and the announcement bring the same comment. */
  private add(comment: TaskComment): void {
    // Without this, a comment that is both answered and announced would be listed twice.
    this.drop(comment);
    this.comments.update((comments) => [comment, ...comments]);
  }

  private drop({ _id }: TaskComment): void {
    this.comments.update((comments) => comments.filter((one) => one._id !== _id));
  }
}
