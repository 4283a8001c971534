import { Component, computed, type ElementRef, inject, input, model, output, viewChild } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatFormField, MatInput } from '@angular/material/input';
import { MatTooltip } from '@angular/material/tooltip';
import { GrowsDirective } from '../../kit/form-field/grows.directive';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';

/** The box to write in: it grows with its text, Enter sends, also with Ctrl, and Shift+Enter breaks the line. */
@Component({
  selector: 'talk-composer',
  imports: [GrowsDirective, MatFormField, MatIcon, MatIconButton, MatInput, MatTooltip],
  host: { class: 'flex items-end gap-2' },
  template: `
    <mat-form-field class="min-w-0 grow">
      <textarea
        #box
        #height="kitGrows"
        matInput
        kitGrows
        class="resize-none"
        [attr.aria-label]="label()"
        [attr.rows]="lines()"
        [cdkAutosizeMaxRows]="height.isMeasured() ? 8 : lines()"
        [cdkAutosizeMinRows]="lines()"
        [placeholder]="placeholder()"
        [value]="text()"
        (input)="text.set(box.value)"
        (keydown)="sendOnEnter($event)"
      ></textarea>
    </mat-form-field>
    <button
      matIconButton
      aria-label="Send"
      [class.text-primary]="ready()"
      [matTooltip]="hint()"
      [disabled]="!ready()"
      (click)="submit()"
    >
      <mat-icon svgIcon="heroicons_outline:paper-airplane" />
    </button>
  `,
})
export class ComposerComponent {
  readonly text = model('');
  readonly label = input('Message');
  readonly placeholder = input('Type a message...');
  /** What the button does. */
  readonly hint = input('Send (Enter)');
  readonly rows = input(1);
  /** Empty lines would push the talk out of sight in low windows. */
  protected readonly lines = computed(() => (this.isLow() ? 1 : this.rows()));
  private readonly isLow = inject(MediaWatcherService).isLow;
  /** Keeps what is written, but sends nothing yet. */
  readonly paused = input(false);
  /** The text without the blanks around it; the box is empty by then. */
  readonly send = output<string>();

  private readonly box = viewChild.required<ElementRef<HTMLTextAreaElement>>('box');

  protected readonly ready = computed(() => !!this.text().trim() && !this.paused());

  protected sendOnEnter(event: KeyboardEvent): void {
    if (event.key !== 'Enter' || event.shiftKey || event.isComposing) return;
    event.preventDefault();
    this.submit();
  }

  protected submit(): void {
    if (!this.ready()) return;
    const text = this.text().trim();
    this.text.set('');
    // What is pasted and sent at once was never drawn from here, and would stay.
    this.box().nativeElement.value = '';
    this.send.emit(text);
  }
}
