import { Component, inject } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogModule } from '@angular/material/dialog';
import { MatIcon } from '@angular/material/icon';
import { MarkupDirective } from '../markup/markup.directive';
import type { Question } from './confirmation.service';

const TONES = { neutral: 'text-secondary', info: 'text-info', warning: 'text-warning', danger: 'text-loss' };

@Component({
  selector: 'kit-confirmation-dialog',
  imports: [MarkupDirective, MatButton, MatDialogModule, MatIcon, MatIconButton],
  template: `
    <h2
      mat-dialog-title
      class="flex items-center gap-3 pt-5 pb-3 before:hidden"
      [class.pr-14]="question.dismissible"
    >
      @if (question.icon; as icon) {
        <mat-icon [class]="tones[icon.tone ?? 'neutral']" [svgIcon]="icon.name" />
      }
      <span class="grow wrap-anywhere">{{ question.title }}</span>
    </h2>
    @if (question.message) {
      <mat-dialog-content
        class="wrap-anywhere [&_pre]:text-xs [&_pre]:whitespace-pre-wrap"
        [id]="question.messageId"
        [markup]="question.message"
      />
    }
    <mat-dialog-actions>
      @if (question.cancel?.show !== false) {
        <button matButton mat-dialog-close>{{ question.cancel?.label ?? 'Cancel' }}</button>
      }
      @if (question.confirm?.show !== false) {
        <button matButton="filled" mat-dialog-close="confirmed" [class.danger]="question.confirm?.danger">
          {{ question.confirm?.label ?? 'Confirm' }}
        </button>
      }
    </mat-dialog-actions>
    @if (question.dismissible) {
      <button matIconButton mat-dialog-close class="absolute top-3 right-3" aria-label="Close">
        <mat-icon svgIcon="heroicons_outline:x-mark" />
      </button>
    }
  `,
})
export class ConfirmationDialogComponent {
  protected readonly question = inject<Question>(MAT_DIALOG_DATA);
  protected readonly tones = TONES;
}
