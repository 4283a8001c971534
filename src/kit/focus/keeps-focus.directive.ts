import { InputModalityDetector } from '@angular/cdk/a11y';
import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';

/**
 * On a list whose rows can be removed: the removed one had the focus, and without it the next Tab begins at the top of
 * the page. The same control of the next row gets it, else that of the last one, else the list.
 */
@Directive({
  selector: '[kitKeepsFocus]',
  host: { tabindex: '-1', class: 'outline-none', '(focusin)': 'remember()' },
})
export class KeepsFocusDirective {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly modality = inject(InputModalityDetector);
  /** The place is counted from the end of the row, where the buttons are that remove it. */
  private focused?: { control: HTMLElement; row: number; place: number };

  constructor() {
    const observer = new MutationObserver(() => this.goOn());
    observer.observe(this.list, { childList: true });
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  protected remember(): void {
    const control = document.activeElement as HTMLElement;
    const rows = Array.from(this.list.children);
    const row = rows.findIndex((one) => one.contains(control));
    const controls = row < 0 ? [] : controlsOf(rows[row]);
    this.focused = { control, row, place: controls.indexOf(control) - controls.length };
  }

  private goOn(): void {
    if (!this.focused || this.focused.row < 0 || this.focused.control.isConnected) return;
    // A list may also drop rows that were scrolled away with the pointer.
    const isTyping = this.modality.mostRecentModality === 'keyboard';
    if (!isTyping || document.activeElement !== document.body) return;
    const { row, place } = this.focused;
    const next = this.list.children[row] ?? this.list.lastElementChild;
    const controls = next ? controlsOf(next) : [];
    (controls.at(place) ?? controls.at(-1) ?? this.list).focus();
  }
}

function controlsOf(row: Element): HTMLElement[] {
  const all = [row as HTMLElement, ...row.querySelectorAll<HTMLElement>('a[href], button, input')];
  return row.matches('a, button') ? all : all.slice(1);
}
