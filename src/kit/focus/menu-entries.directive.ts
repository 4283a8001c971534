import { afterNextRender, contentChildren, Directive, ElementRef } from '@angular/core';
import { MatMenuItem } from '@angular/material/menu';

/** Letters that follow each other faster, in milliseconds, belong to one name. */
const PAUSE = 1000;

/**
 * Around the entries of a menu that chooses one of many. The present one has the focus as soon as the menu is open, and
 * letters lead to the entry at once: Material looks for it only after a pause, and Enter before that takes another one.
 *
 *     <mat-menu #pairs>
 *       <ng-template matMenuContent>
 *         <div kitMenuEntries>
 *           @for (…) { <button mat-menu-item [attr.aria-current]="isPresent || null">…</button> }
 */
@Directive({
  selector: '[kitMenuEntries]',
  host: {
    class: '*:aria-[current=true]:bg-raised *:aria-[current=true]:font-semibold',
    '(keydown)': 'find($event)',
  },
})
export class MenuEntriesDirective {
  private readonly entries = contentChildren(MatMenuItem);
  private readonly buttons = contentChildren<MatMenuItem, ElementRef<HTMLElement>>(MatMenuItem, {
    read: ElementRef,
  });
  private typed = '';
  private typedAt = -PAUSE;

  constructor() {
    afterNextRender(() => {
      const place = this.buttons().findIndex(({ nativeElement }) => nativeElement.ariaCurrent);
      this.entries()[place]?.focus(undefined, { preventScroll: true });
      this.buttons()[place]?.nativeElement.scrollIntoView({ block: 'center' });
    });
  }

  protected find(event: KeyboardEvent): void {
    if (event.key.length !== 1 || event.key === ' ' || event.ctrlKey || event.altKey || event.metaKey) return;
    event.stopPropagation();
    const isNew = event.timeStamp - this.typedAt > PAUSE;
    this.typed = (isNew ? '' : this.typed) + event.key.toLowerCase();
    this.typedAt = event.timeStamp;
    const entries = this.entries();
    const place = this.buttons().findIndex(({ nativeElement }) => nativeElement === event.target);
    const from = isNew ? place + 1 : place; // the same letter again leads on
    [...entries.slice(from), ...entries.slice(0, from)]
      .find((entry) => !entry.disabled && entry.getLabel().toLowerCase().startsWith(this.typed))
      ?.focus('keyboard');
  }
}
