/*
 * Turns a downward drag at the top of the content into a request for fresh content. `begin` notes
 * where the finger starts, `move` turns its way into `pulled`, which is also the height of the
 * spinner's box, and `end` either drops the gesture or emits `pull`. From then on `refreshing`
 * keeps the spinner turning until the listener calls `complete`.
 */
import { Component, ElementRef, inject, output, signal } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { scrollerOf } from '../scroller/scroller';

/** How far the finger has to pull, in pixels. */
const DISTANCE = 80;

export interface PullEvent {
  /** Ends the gesture: what was asked for is there, or has failed. */
  complete(): void;
}

/** A scrolling container that asks for fresh content when it is pulled down at its top. */
@Component({
  selector: 'kit-pull-to-refresh',
  imports: [MatProgressSpinner],
  host: {
    class: 'block overflow-y-auto overscroll-contain low:in-[.pane]:overflow-visible',
    '(touchstart)': 'begin($event)',
    '(touchmove)': 'move($event)',
    '(touchend)': 'end()',
    '(touchcancel)': 'pulled.set(0)',
  },
  template: `
    @if (pulled() || refreshing()) {
      <div class="flex items-center justify-center" [style.height.px]="refreshing() ? 56 : pulled()">
        <mat-spinner
          diameter="25"
          aria-label="Refreshing"
          [mode]="refreshing() ? 'indeterminate' : 'determinate'"
          [value]="(pulled() / distance) * 100"
        />
      </div>
    }
    <ng-content />
  `,
})
export class PullToRefreshComponent {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  readonly pull = output<PullEvent>();

  protected readonly distance = DISTANCE;
  protected readonly pulled = signal(0);
  protected readonly refreshing = signal(false);
  /**
   * Where the finger came down; undefined while a touch is not a pull, which makes `move` ignore
   * it.
   */
  private from?: number;

  protected begin({ touches }: TouchEvent): void {
    // A touch that begins further down stays plain scrolling to its end, and no second pull starts
    // while one is being answered.
    this.from = scrollerOf(this.host).scrollTop <= 0 && !this.refreshing() ? touches[0].clientY : undefined;
  }

  protected move({ touches }: TouchEvent): void {
    if (this.from === undefined) return;
    // The content follows at half the finger's speed: 100 px of travel give 50, and 160 px reach
    // the full 80. Upward moves count as 0.
    this.pulled.set(Math.min(DISTANCE, Math.max(0, (touches[0].clientY - this.from) / 2)));
  }

  protected end(): void {
    // Read before the reset below, which would make every pull look too short.
    const far = this.pulled() >= DISTANCE;
    this.pulled.set(0);
    if (!far) return;
    this.refreshing.set(true);
    this.pull.emit({ complete: () => this.refreshing.set(false) });
  }
}
