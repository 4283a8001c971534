import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';

/** Still counts as the end, in pixels. */
const NEAR = 48;

/**
 * Keeps a scrolled area at its end while that grows, and when it comes into sight, unless the reader has
 * scrolled back. What scrolls has to stand in one element.
 */
@Directive({
  selector: '[talkNewest]',
  exportAs: 'talkNewest',
  host: { '(scroll)': 'remember()' },
})
export class NewestDirective {
  private readonly area: HTMLElement = inject(ElementRef).nativeElement;
  private atEnd = true;
  /** Of all that it holds, when it was last looked at. */
  private height = 0;

  constructor() {
    const sizes = inject(DestroyRef);
    afterNextRender(() => {
      const observer = new ResizeObserver(() => {
        this.height = this.area.scrollHeight;
        if (this.atEnd) this.scrollToEnd();
      });
      observer.observe(this.area);
      if (this.area.firstElementChild) observer.observe(this.area.firstElementChild);
      sizes.onDestroy(() => observer.disconnect());
    });
  }

  scrollToEnd(): void {
    this.atEnd = true;
    this.area.scrollTop = this.area.scrollHeight;
  }

  protected remember(): void {
    const { scrollHeight, scrollTop, clientHeight } = this.area;
    // What has only just grown, or was emptied, has moved without the reader.
    if (clientHeight && scrollHeight === this.height)
      this.atEnd = scrollHeight - scrollTop - clientHeight < NEAR;
  }
}
