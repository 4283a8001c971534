import {
  afterRenderEffect,
  computed,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent } from 'rxjs';
import { scrollerOf } from '../scroller/scroller';

/** How far from its end a list asks for more, in pixels. */
const DISTANCE = 100;
/** Rows are drawn so many at a time, and as many stand ready on both sides of what is in sight. */
const BLOCK = 20;

/**
 * Stands on the element that scrolls a long list, or holds it where more than the list scrolls. It tells which rows to
 * draw, so that thousands of them scroll as smoothly as a few, and asks for more when the end comes close. The list
 * leaves room for all others:
 *
 *     <ul [style.padding]="window.padding()">
 *       @for (row of rows().slice(window.start(), window.end()); track row._id) { … }
 */
@Directive({
  selector: '[kitRowWindow]',
  exportAs: 'kitRowWindow',
  host: { class: '[overflow-anchor:none]' },
})
export class RowWindowDirective {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  /** How many rows the list has. */
  readonly rows = input.required<number>({ alias: 'kitRowWindow' });
  /** In pixels, borders included. */
  readonly rowHeight = input.required<number>();

  readonly nearEnd = output();

  private readonly block = signal(0);
  private readonly height = signal(0);
  readonly start = computed(
    () => Math.max(0, Math.min(this.block(), Math.floor(this.rows() / BLOCK)) - 1) * BLOCK,
  );
  readonly end = computed(() => {
    const inSight = Math.ceil(this.height() / this.rowHeight() / BLOCK) * BLOCK;
    return Math.min(this.rows(), this.start() + inSight + 3 * BLOCK);
  });
  /** The room of the rows that are not drawn. */
  readonly padding = computed(() => {
    const [above, below] = [this.start(), this.rows() - this.end()].map((rows) => rows * this.rowHeight());
    return `${above}px 0 ${below}px`;
  });

  constructor() {
    // Not a host listener: that would draw the list anew at every step of the scrolling.
    const look = () => {
      const scroller = scrollerOf(this.host);
      const { scrollHeight, scrollTop, clientHeight } = scroller;
      const { top } = this.host.getBoundingClientRect();
      const above = scroller.getBoundingClientRect().top - top + this.host.scrollTop;
      this.height.set(clientHeight);
      this.block.set(Math.max(0, Math.floor(above / this.rowHeight() / BLOCK)));
      if (clientHeight && scrollHeight - scrollTop - clientHeight < DISTANCE) this.nearEnd.emit();
    };
    fromEvent(document, 'scroll', { capture: true, passive: true })
      .pipe(takeUntilDestroyed())
      .subscribe(look);
    const resize = new ResizeObserver(look);
    resize.observe(this.host);
    inject(DestroyRef).onDestroy(() => resize.disconnect());
    // More rows may still not fill the element.
    afterRenderEffect({ read: () => void (this.rows(), look()) });
  }
}
