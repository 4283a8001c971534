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
        (entries) => entries.some(({ isIntersecting }) => isIntersecting) && this.revealMore.emit(),
        { rootMargin: '800px' },
      );
      observer.observe(host);
      destroyed.onDestroy(() => observer.disconnect());
    });
  }
}
