import { InputModalityDetector } from '@angular/cdk/a11y';
import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { goOnAt } from './go-on-at';

/**
 * On a list whose rows can be removed: the removed one had the focus, and without it the next Tab begins at the top of
 * the page. The same control of the next row gets it, else that of the last one, else the list; and where that goes with
 * its last row, what was around it.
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
  private around: HTMLElement[] = [];

  constructor() {
    const observer = new MutationObserver(() => this.goOn());
    observer.observe(this.list, { childList: true });
    inject(DestroyRef).onDestroy(() => {
      observer.disconnect();
      setTimeout(() => this.goOnAround());
    });
  }

  protected remember(): void {
    const control = document.activeElement as HTMLElement;
    const rows = Array.from(this.list.children);
    const row = rows.findIndex((one) => one.contains(control));
    const controls = row < 0 ? [] : controlsOf(rows[row]);
    this.focused = { control, row, place: controls.indexOf(control) - controls.length };
    this.around = around(this.list);
  }

  private goOn(): void {
    if (!this.isLost()) return;
    const { row, place } = this.focused!;
    const next = this.list.children[row] ?? this.list.lastElementChild;
    const controls = next ? controlsOf(next) : [];
    (controls.at(place) ?? controls.at(-1) ?? this.list).focus();
  }

  private goOnAround(): void {
    const place = this.isLost() && this.around.find(({ isConnected }) => isConnected);
    if (place) goOnAt(place);
  }

  private isLost(): boolean {
    if (!this.focused || this.focused.row < 0 || this.focused.control.isConnected) return false;
    // A list may also drop rows that were scrolled away with the pointer.
    return this.modality.mostRecentModality === 'keyboard' && document.activeElement === document.body;
  }
}

function controlsOf(row: Element): HTMLElement[] {
  const all = [row as HTMLElement, ...row.querySelectorAll<HTMLElement>('a[href], button, input')];
  return row.matches('a, button') ? all : all.slice(1);
}

/** As far as a list and the words in its place have something in common; beyond that, another page has come. */
function around(list: HTMLElement): HTMLElement[] {
  const found: HTMLElement[] = [];
  for (let one = list.parentElement; one && found.length < 3; one = one.parentElement) found.push(one);
  return found;
}
