/*
 * Runs a carousel with Swiper and keeps the index of the slide in view in a signal for the
 * template. The Swiper is made after the first render; from then on swipes and keys reach the
 * signal by way of slideChange, and show moves the slides through the same instance.
 */
import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import Swiper from 'swiper';
import { A11y, Keyboard } from 'swiper/modules';
import { SLIDES } from './slides';

/** Four slides on what the service does; the last one leads on. */
@Component({
  selector: 'onboarding-introduction',
  imports: [MatButton, MatIcon, MatIconButton],
  templateUrl: './introduction.component.html',
  styleUrl: './introduction.component.css',
  host: { class: 'mx-auto flex w-full flex-col gap-4 px-2 sm:px-4 lg:max-w-3/4' },
})
export class IntroductionComponent {
  readonly done = output();

  private readonly carousel = viewChild.required<ElementRef<HTMLElement>>('carousel');
  private swiper?: Swiper;

  protected readonly slides = SLIDES;
  protected readonly shown = signal(0);

  constructor() {
    // Fetched here because inject needs the injection context, which is gone by the time the
    // render callback runs.
    const page = inject(DestroyRef);
    afterNextRender(() => {
      const swiper = new Swiper(this.carousel().nativeElement, {
        modules: [A11y, Keyboard],
        spaceBetween: 8,
        slidesOffsetBefore: 8,
        slidesOffsetAfter: 8,
        autoHeight: true,
        keyboard: true,
        a11y: { notificationClass: 'sr-only' },
        on: { slideChange: ({ activeIndex }) => this.shown.set(activeIndex) },
      });
      this.swiper = swiper;
      // Swiper's listeners on the page are its own and Angular doesn't remove them.
      page.onDestroy(() => swiper.destroy());
    });
  }

  protected show(slide: number): void {
    // Does nothing before the first render. The signal is left to slideChange, so it can't run
    // ahead of the carousel.
    this.swiper?.slideTo(slide);
  }
}
