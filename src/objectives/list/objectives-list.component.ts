/*
 * Lists the objectives, creates one from the text in the box and deletes one after a question. The
 * store holds the list: this component subscribes to its live changes, asks for a first reading
 * and shows what the store publishes. A write is sent by firstValueFrom, its outcome goes to the
 * notices, and the list is then read again without waiting for it. The status beside an objective
 * comes from its tasks, except that a new one shows a timed series of messages first.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatFormField, MatInput } from '@angular/material/input';
import { MatProgressBar } from '@angular/material/progress-bar';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { concat, delay, firstValueFrom, of } from 'rxjs';
import { LoadFailureComponent } from '../../kit/alert/load-failure.component';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { ToComeComponent } from '../../kit/state/to-come.component';
import type { Objective } from '../../records/objective';
import { BoardNotices } from '../board-notices.service';
import { ObjectivesService } from '../objectives.service';
import { progressOf, statusOf } from './objective-status';

/** What is told of a new objective: each text, and how long after the one before. The last one makes room. */
const FIRST_WORDS = [
  [0, 'Objective created and analyzed by AI ✨'],
  [2000, 'Delegating to your dedicated financial manager 👤'],
  [2000, 'Waiting for financial manager to pick up the task 📋'],
  [30_000, ''],
] as const;

/** The user's objectives, and the box in which a new one is put into words. */
@Component({
  selector: 'scrumboard-boards',
  imports: [
    KeepsFocusDirective,
    LoadFailureComponent,
    MatFormField,
    MatIcon,
    MatIconButton,
    MatInput,
    MatProgressBar,
    MatProgressSpinner,
    MatTooltip,
    RouterLink,
    ToComeComponent,
  ],
  templateUrl: './objectives-list.component.html',
  host: { class: 'flex min-h-full flex-col' },
})
export class ObjectivesListComponent {
  private readonly store = inject(ObjectivesService);
  private readonly notices = inject(BoardNotices);
  private readonly destroyed = inject(DestroyRef);
  private readonly injector = inject(Injector);
  protected readonly isLow = inject(MediaWatcherService).isLow;
  /**
   * Required, so reading it throws unless the template has drawn the box.
   */
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');

  /**
   * The store's subject has a value from the start, which requireSync relies on.
   */
  protected readonly objectives = toSignal(this.store.objectives$, { requireSync: true });
  protected readonly newObjectiveDescription = signal('');
  protected readonly isCreating = signal(false);
  protected readonly isListed = this.store.isListed;
  /** Stand in place of the status for a while, by the objective's id. */
  protected readonly objectiveStatusMessages = signal<Readonly<Record<string, string>>>({});

  /**
   * Keyed by the objective object itself, so a lookup needs the very object that objectives()
   * holds. It is worked out again when the list changes and also when a message does, since
   * statusOf reads that signal.
   */
  protected readonly statuses = computed(
    () => new Map(this.objectives().map((objective) => [objective, this.statusOf(objective)])),
  );

  protected readonly abilities = [
    {
      icon: 'heroicons_outline:chart-bar',
      tone: 'bg-info-soft text-info',
      title: 'Strategic Planning',
      text: 'Break down complex trading goals into actionable steps',
    },
    {
      icon: 'heroicons_outline:academic-cap',
      tone: 'bg-profit-soft text-profit',
      title: 'Learning Paths',
      text: 'Create personalized education roadmaps for trading skills',
    },
    {
      icon: 'heroicons_outline:cog-6-tooth',
      tone: 'bg-violet-soft text-violet',
      title: 'Automation',
      text: 'Set up intelligent agents to execute your strategies',
    },
  ];

  constructor() {
    // Subscribed before the first reading, so that changes announced during it are heard and
    // repeated on the list.
    this.store.follow().pipe(takeUntilDestroyed()).subscribe();
    void this.load();
  }

  protected async load(): Promise<void> {
    try {
      // Rejects only when the objectives themselves can't be read; tasks that can't be read show
      // in isListed alone. The store has set that flag either way, so logging is enough here.
      await this.store.loadObjectives();
    } catch (error) {
      console.error('Error loading objectives:', error);
    }
  }

  protected onDescriptionKeyDown(event: KeyboardEvent): void {
    // Shift+Enter stays a line break, and the Enter that confirms a word in an input method
    // doesn't send.
    if (event.key !== 'Enter' || event.shiftKey || event.isComposing) return;
    event.preventDefault();
    // A key held down is still kept from adding lines, but sends just once.
    if (!event.repeat) void this.createObjectiveFromDescription();
  }

  protected async createObjectiveFromDescription(): Promise<void> {
    const description = this.newObjectiveDescription().trim();
    // The flag is set below before anything is awaited, so a second call finds it and leaves
    // without reaching the finally block.
    if (this.isCreating()) return;
    if (!description) return this.notices.failed('Please enter a description for your objective', 3000);
    this.isCreating.set(true);
    try {
      const created = await firstValueFrom(this.store.createObjective({ description }));
      console.log('Objective created successfully:', created);
      // Cleared only on success: after a failure the text is still there for another try.
      this.newObjectiveDescription.set('');
      this.notices.done('Objective created successfully!');
      // Kept by id and not on the objective, the messages outlast the reload below, which replaces
      // the objects.
      this.startStatusMessageSequence(created._id);
      void this.load();
    } catch (error) {
      console.error('Error creating objective:', error);
      this.notices.failed('Failed to create objective. Please try again.', 4000);
    } finally {
      this.isCreating.set(false);
      // Disabled meanwhile, the box has lost the keyboard.
      afterNextRender(() => this.box().nativeElement.focus(), { injector: this.injector });
    }
  }

  protected async deleteObjective(id: string, event: Event): Promise<void> {
    // The click does nothing else, neither its default action nor handlers further out, whatever
    // the answer to the question is.
    event.preventDefault();
    event.stopPropagation();
    if (!confirm('Are you sure you want to delete this objective? This action cannot be undone.')) return;
    try {
      const deleted = await firstValueFrom(this.store.deleteObjective(id));
      console.log('Objective deleted successfully:', deleted);
      this.notices.done('Objective deleted successfully!');
      // The store has already taken it out of the list; this reads the rest anew.
      void this.load();
    } catch (error) {
      console.error('Error deleting objective:', error);
      this.notices.failed('Failed to delete objective. Please try again.', 4000);
    }
  }

  protected readonly progressOf = progressOf;

  /**
   * A message goes before the status from the tasks. The call at the end means the imported
   * function, not this method.
   */
  private statusOf(objective: Objective): { text: string; tone: string } {
    const { _id, tasks = [] } = objective;
    console.log('Objective for status check:', _id, tasks);
    const states = tasks.map((task) => ({ id: task._id, state: task.state }));
    console.log('Tasks found:', tasks.length, states);
    // An empty text is falsy, so the last of the first words hands over to the real status.
    const text = this.objectiveStatusMessages()[_id];
    return text ? { text, tone: 'text-info' } : statusOf(objective);
  }

  private startStatusMessageSequence(id: string): void {
    // concat starts each text when the one before has completed, so the delays add up: the texts
    // come at 0, 2 and 4 seconds, and the empty one at 34.
    const words = FIRST_WORDS.map(([time, text]) => (time ? of(text).pipe(delay(time)) : of(text)));
    // The DestroyRef is passed because this runs outside an injection context; the timers end with
    // the component. Each text is merged under its own id, so the series of two objectives can
    // overlap.
    concat(...words)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe((text) => this.objectiveStatusMessages.update((messages) => ({ ...messages, [id]: text })));
  }
}
