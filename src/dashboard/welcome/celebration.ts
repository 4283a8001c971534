import { DestroyRef, inject, Service, signal } from '@angular/core';
import { TourService } from '../../kit/tour/tour.service';
import { tourSteps } from './tour-steps';

/** The last of the first steps leaves this mark. */
const JUST_COMPLETED = 'onboarding:justCompleted';
const CONFETTI = 4000;

/** Greets whoever has just finished the first steps, and shows them around. */
@Service({ autoProvided: false })
export class Celebration {
  private readonly tour = inject(TourService);

  readonly showConfetti = signal(false);

  constructor() {
    if (localStorage.getItem(JUST_COMPLETED) !== 'true') return;
    localStorage.removeItem(JUST_COMPLETED);
    this.showConfetti.set(true);
    const timer = setTimeout(() => {
      this.showConfetti.set(false);
      void this.tour.start(tourSteps, { onlyInSight: true, throughout: true });
    }, CONFETTI);
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(timer);
      this.tour.end();
    });
  }
}
