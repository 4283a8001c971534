import { DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { holdBack, WHILE } from './second-press';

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
    const rows = new MutationObserver(() => {
      const before = this.places;
      this.look();
      const hasMoved = [...this.places].some(([row, place]) => (before.get(row) ?? place) !== place);
      if (hasMoved) this.movedAt = performance.now();
    });
    rows.observe(this.list, { childList: true, characterData: true, subtree: true });
    // Whoever turns a phone sees that rows have moved, and aims anew.
    const size = new ResizeObserver(() => this.look());
    size.observe(this.list);
    this.list.addEventListener('click', (event) => this.hold(event), { capture: true });
    inject(DestroyRef).onDestroy(() => {
      rows.disconnect();
      size.disconnect();
    });
  }

  private look(): void {
    const rows = Array.from(this.list.children as HTMLCollectionOf<HTMLElement>);
    this.places = new Map(rows.map((row) => [row, row.offsetTop]));
  }

  private hold(event: MouseEvent): void {
    if (event.detail && performance.now() - this.movedAt < WHILE) holdBack(event);
  }
}
