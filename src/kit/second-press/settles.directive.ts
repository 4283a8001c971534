import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { WHILE } from './second-press';

/**
 * On a list whose rows come and go by themselves: who presses just then has aimed at what stood there before. So for a
 * moment after rows have changed places, pressing them does nothing. The keyboard acts on the row that it is in.
 */
@Directive({ selector: '[kitSettles]' })
export class SettlesDirective {
  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private places = new Map<Element, number>();
  private movedAt = -WHILE;

  constructor() {
    const observer = new MutationObserver(() => this.look());
    observer.observe(this.list, { childList: true, characterData: true, subtree: true });
    this.list.addEventListener('click', (event) => this.hold(event), { capture: true });
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  private look(): void {
    const before = this.places;
    const rows = Array.from(this.list.children as HTMLCollectionOf<HTMLElement>);
    this.places = new Map(rows.map((row) => [row, row.offsetTop]));
    const hasMoved = rows.some((row) => (before.get(row) ?? row.offsetTop) !== row.offsetTop);
    if (hasMoved) this.movedAt = performance.now();
  }

  private hold(event: MouseEvent): void {
    if (!event.detail || performance.now() - this.movedAt >= WHILE) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  }
}
