import { afterNextRender, DestroyRef, Directive, ElementRef, inject, output } from '@angular/core';

/** Stands at the end of a long list that is drawn piece by piece, and says when the end comes close. */
@Directive({ selector: 'div[revealMore]' })
export class RevealMoreDirective {
  readonly revealMore = output();

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    const destroyed = inject(DestroyRef);
    afterNextRender(() => {
      const observer = new IntersectionObserver(
        (entries) => {
          if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
          this.revealMore.emit();
          // It tells of changes only: the end may still be close.
          observer.unobserve(host);
          observer.observe(host);
        },
        { rootMargin: '800px', scrollMargin: '800px' },
      );
      observer.observe(host);
      destroyed.onDestroy(() => observer.disconnect());
    });
  }
}
