import { Component, computed, ElementRef, inject, input, model, signal } from '@angular/core';
import { remember } from '../storage/remembered';

/** A size that a user may change, and the key of local storage under which it stays. */
export interface ResizeRange {
  key: string;
  initial: number;
  min: number;
  max: number;
}

/** In pixels: this line and borders may count as a part's size, too. */
const LINES = 4;

/** The size of the last visit, if there was one. */
export function storedSize({ key, initial, min, max }: ResizeRange): number {
  const stored = parseFloat(localStorage.getItem(key) ?? '');
  return Number.isNaN(stored) ? initial : Math.min(max, Math.max(min, stored));
}

/** A line between two parts of a page. Drag it, or move it with the arrow keys. */
@Component({
  selector: 'resize-handle',
  template: '',
  host: {
    // One pixel to see, a few more to take hold of.
    class:
      'relative z-10 block shrink-0 touch-none bg-line before:absolute hover:bg-accent focus-visible:bg-accent focus-visible:outline-none',
    '[class]': 'shape()',
    role: 'separator',
    tabindex: '0',
    '[attr.aria-label]': 'label()',
    '[attr.aria-orientation]': "axis() === 'x' ? 'vertical' : 'horizontal'",
    '[attr.aria-valuenow]': 'size()',
    '[attr.aria-valuemin]': 'range().min',
    '[attr.aria-valuemax]': 'range().max',
    '(pointerdown)': 'start($event)',
    '(pointermove)': 'move($event)',
    '(pointerup)': 'end()',
    '(pointercancel)': 'end()',
    '(keydown.arrowleft)': "step($event, 'x', -20)",
    '(keydown.arrowright)': "step($event, 'x', 20)",
    '(keydown.arrowup)': "step($event, 'y', -20)",
    '(keydown.arrowdown)': "step($event, 'y', 20)",
  },
})
export class ResizeHandleComponent {
  private readonly line: HTMLElement = inject(ElementRef).nativeElement;

  readonly axis = input.required<'x' | 'y'>();
  readonly label = input.required<string>();
  readonly range = input.required<ResizeRange>();
  readonly size = model.required<number>();

  protected readonly shape = computed(() =>
    this.axis() === 'x'
      ? 'w-px cursor-ew-resize before:inset-y-0 before:-inset-x-1'
      : 'h-px cursor-ns-resize before:inset-x-0 before:-inset-y-1',
  );
  /** How far the pointer was from where the size would begin, while it drags. */
  private readonly offset = signal<number | null>(null);

  protected start(event: PointerEvent): void {
    event.preventDefault(); // no text gets selected
    (event.target as HTMLElement).setPointerCapture(event.pointerId);
    this.offset.set(event[this.axis()] - this.drawn());
  }

  protected move(event: PointerEvent): void {
    const offset = this.offset();
    if (offset !== null) this.resize(event[this.axis()] - offset);
  }

  protected end(): void {
    if (this.offset() === null) return;
    this.offset.set(null);
    this.store();
  }

  protected step(event: Event, axis: 'x' | 'y', change: number): void {
    if (axis !== this.axis()) return;
    event.preventDefault(); // the page stays where it is
    this.resize(this.drawn() + change);
    this.store();
  }

  /** Where others need the room, the part before this line is smaller than it was made. */
  private drawn(): number {
    const before = this.line.previousElementSibling;
    if (!before) return this.size();
    const { width, height } = before.getBoundingClientRect();
    const drawn = this.axis() === 'x' ? width : height;
    return drawn < this.size() - LINES ? drawn : this.size();
  }

  private resize(size: number): void {
    const { min, max } = this.range();
    this.size.set(Math.round(Math.min(max, Math.max(min, size))));
  }

  private store(): void {
    remember(this.range().key, this.size());
  }
}
