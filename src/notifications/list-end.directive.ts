import { afterNextRender, DestroyRef, Directive, ElementRef, inject, output } from '@angular/core';

/** Marks the end of what is loaded, and tells when the reader gets there. */
@Directive({ selector: '[listEnd]' })
export class ListEndDirective {
  readonly listEnd = output();

  constructor() {
    const marker: Element = inject(ElementRef).nativeElement;
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) this.listEnd.emit();
      },
      { threshold: 0.1 },
    );
    afterNextRender(() => observer.observe(marker));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }
}
