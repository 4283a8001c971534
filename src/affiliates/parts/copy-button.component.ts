/*
 * A button copies its text through the Copied service, which holds the name of the last item
 * copied for two seconds. The buttons that share one instance compare their own item with that
 * name, so a new copy takes the check mark away from the previous button.
 */
import { Clipboard } from '@angular/cdk/clipboard';
import { Component, computed, inject, input, Service, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { TipDirective } from '../../kit/tip/tip.directive';

const SHOWN = 2000;

/** What was copied last on a page: only one of its buttons says so at a time. */
@Service({ autoProvided: false })
export class Copied {
  private readonly clipboard = inject(Clipboard);
  readonly item = signal('');

  copyToClipboard(text: string, item: string): void {
    // A copy that fails leaves the mark as it was, so no button claims a success.
    if (!this.clipboard.copy(text)) return;
    this.item.set(item);
    setTimeout(() => this.item.set(''), SHOWN);
  }
}

@Component({
  selector: 'copy-button',
  imports: [MatIcon, MatIconButton, TipDirective],
  template: `
    <button
      matIconButton
      type="button"
      [tip]="isCopied() ? 'Copied!' : label()"
      (click)="copied.copyToClipboard(text(), item())"
    >
      <mat-icon
        [class]="isCopied() ? 'text-profit' : ''"
        [svgIcon]="isCopied() ? 'heroicons_solid:check' : 'heroicons_outline:clipboard-document'"
      />
    </button>
  `,
  host: { class: 'shrink-0' },
})
export class CopyButtonComponent {
  protected readonly copied = inject(Copied);

  readonly text = input.required<string>();
  /** Names what is copied among the others on the page. */
  readonly item = input.required<string>();
  readonly label = input.required<string>();

  /**
   * The empty string means that nothing was copied, so an item needs a name that is not empty and
   * that no other button uses.
   */
  protected readonly isCopied = computed(() => this.copied.item() === this.item());
}
