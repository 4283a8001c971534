import { afterRenderEffect, Directive, ElementRef, inject, input, signal } from '@angular/core';
import Swiper from 'swiper';
import { A11y, Autoplay } from 'swiper/modules';

/** Shows one slide at a time, and the next one by itself unless somebody looks closer. */
@Directive({
  selector: '[carousel]',
  exportAs: 'carousel',
  host: {
    '(focusin)': 'swiper?.autoplay?.pause()',
    '(focusout)': 'swiper?.autoplay?.resume()',
  },
})
export class CarouselDirective {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  /** How many slides there are; none while they stand below each other. */
  readonly carousel = input.required<number>();

  readonly current = signal(0);
  protected swiper?: Swiper;

  constructor() {
    afterRenderEffect((onCleanup) => {
      if (!this.carousel()) return;
      const swiper = new Swiper(this.host, {
        modules: [A11y, Autoplay],
        a11y: { notificationClass: 'sr-only' },
        spaceBetween: 16,
        speed: 700,
        rewind: true,
        autoplay: { delay: 20_000, pauseOnMouseEnter: true, disableOnInteraction: false },
        on: { slideChange: ({ activeIndex }) => this.current.set(activeIndex) },
      });
      this.swiper = swiper;
      onCleanup(() => {
        swiper.destroy();
        this.swiper = undefined;
        this.current.set(0);
      });
    });
  }

  show(slide: number): void {
    this.swiper?.slideTo(slide);
  }
}
