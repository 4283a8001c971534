import { CdkTextareaAutosize } from '@angular/cdk/text-field';
import { afterNextRender, DestroyRef, Directive, ElementRef, inject, signal } from '@angular/core';

/** A text area as high as its text, also after frames and drawers have given it another width. */
@Directive({
  selector: 'textarea[kitGrows]',
  exportAs: 'kitGrows',
  hostDirectives: [{ directive: CdkTextareaAutosize, inputs: ['cdkAutosizeMinRows', 'cdkAutosizeMaxRows'] }],
})
export class GrowsDirective {
  private readonly area: HTMLTextAreaElement = inject(ElementRef).nativeElement;
  private readonly height = inject(CdkTextareaAutosize);

  /** Before that the height is that of a width which the area may never have. */
  readonly isMeasured = signal(false);

  constructor() {
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      let width = 0;
      const observer = new ResizeObserver(() => {
        if (this.area.offsetWidth === width) return;
        width = this.area.offsetWidth;
        // What an observer changes in the same frame, browsers report as a fault.
        requestAnimationFrame(() => this.measure());
      });
      observer.observe(this.area);
      destroyed.onDestroy(() => observer.disconnect());
    });
  }

  private measure(): void {
    this.height.placeholder = this.area.placeholder; // whose height is remembered
    this.height.resizeToFitContent(true);
    this.isMeasured.set(true);
  }
}
