import {
  afterNextRender,
  Component,
  ElementRef,
  inject,
  Injector,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatFormField, MatInput } from '@angular/material/input';
import { GrowsDirective } from '../../kit/form-field/grows.directive';

/** At the foot of a column: a button, and behind it the title of a new task. */
@Component({
  selector: 'scrumboard-board-add-card',
  imports: [GrowsDirective, MatButton, MatFormField, MatIcon, MatIconButton, MatInput],
  template: `
    @if (open()) {
      <form class="flex flex-col gap-2 card p-2" (submit)="save($event)">
        <mat-form-field>
          <textarea
            #field
            matInput
            kitGrows
            class="resize-none"
            spellcheck="false"
            placeholder="Enter card title..."
            aria-label="Card title"
            [value]="title()"
            (input)="title.set(field.value)"
            (keydown.enter)="save($event)"
            (keydown.escape)="close()"
          ></textarea>
        </mat-form-field>
        <div class="flex items-center gap-1">
          <button matButton="filled" class="dense">Add card</button>
          <button matIconButton type="button" class="dense" aria-label="Close" (click)="close()">
            <mat-icon svgIcon="heroicons_outline:x-mark" />
          </button>
        </div>
      </form>
    } @else {
      <button #opener matButton class="w-full justify-start" (click)="write()">
        <mat-icon svgIcon="heroicons_outline:plus" />{{ buttonTitle() }}
      </button>
    }
  `,
  host: { class: 'block' },
})
export class AddTaskComponent {
  private readonly injector = inject(Injector);
  private readonly field = viewChild<ElementRef<HTMLElement>>('field');
  private readonly opener = viewChild('opener', { read: ElementRef<HTMLElement> });

  readonly buttonTitle = input('Add a card');
  /** The title of a new task. */
  readonly saved = output<string>();

  protected readonly open = signal(false);
  /** Stays when the form is closed without a new card. */
  protected readonly title = signal('');

  /** For a title that could not be saved, unless the next one has been begun. */
  giveBack(title: string): void {
    if (this.title()) return;
    this.title.set(title);
    this.open.set(true);
  }

  protected write(): void {
    this.open.set(true);
    afterNextRender(() => this.field()?.nativeElement.focus(), { injector: this.injector });
  }

  /** What had the focus is gone with the form. */
  protected close(): void {
    this.open.set(false);
    afterNextRender(() => this.opener()?.nativeElement.focus(), { injector: this.injector });
  }

  protected save(event: Event): void {
    event.preventDefault();
    const title = this.title().trim();
    if (!title || (event as KeyboardEvent).isComposing) return;
    this.saved.emit(title);
    this.title.set('');
    this.close();
  }
}
