import type { Driver } from 'driver.js';
import { createComponent, EnvironmentInjector, inject, Service } from '@angular/core';
import { debounceTime, fromEvent } from 'rxjs';

export interface TourStep {
  /**
   * The id of the element that the step explains; a selector may go on from there. Without it on the page, the step
   * stands in the middle.
   */
  target: string;
  side: 'top' | 'right' | 'bottom' | 'left';
  title: string;
  /** May hold simple markup, and comes from this application only. */
  text: string;
  /** Brings the target into sight, where something may cover it. */
  uncover?: () => Promise<unknown>;
}

/** After a change of the window's size, drawers take a moment to make room. */
const SETTLED = 500;

/** Leads through a page, one element after another, with buttons or the arrow keys. Escape ends it. */
@Service()
export class TourService {
  private readonly environmentInjector = inject(EnvironmentInjector);
  private isRunning = false;
  private running?: Driver;

  /**
   * A second start does nothing while a tour is shown. With `isInSight`, the tour passes over steps whose element isn't,
   * also when the window changes on the way.
   */
  async start(all: readonly TourStep[], isInSight = (_element: Element | null) => true): Promise<void> {
    const isShown = ({ target }: TourStep) => isInSight(document.querySelector(`#${target}`));
    const steps = all.filter(isShown);
    if (this.isRunning || !steps.length) return;
    this.isRunning = true;
    try {
      const [{ driver }, { TourStylesComponent }] = await Promise.all([
        import('driver.js'),
        import('./tour-styles.component'),
      ]);
      if (!this.isRunning) return; // ended while it was loading
      const move = async (from: number, by: 1 | -1) => {
        let place = from + by;
        while (steps[place] && !isShown(steps[place])) place += by;
        if (place < 0) return;
        await steps.at(place)?.uncover?.();
        this.running?.moveTo(place);
      };
      const resizes = fromEvent(window, 'resize')
        .pipe(debounceTime(SETTLED))
        .subscribe(() => {
          const place = this.running?.getActiveIndex();
          if (place !== undefined && !isShown(steps[place])) void move(place, 1);
        });
      await steps[0].uncover?.();
      const styles = createComponent(TourStylesComponent, { environmentInjector: this.environmentInjector });
      this.running = driver({
        animate: false,
        overlayOpacity: 0.6,
        stagePadding: 8,
        stageRadius: 8,
        overlayClickBehavior: 'none',
        disableActiveInteraction: true,
        prevBtnText: 'Back',
        nextBtnText: 'Next',
        doneBtnText: 'Got it!',
        closeBtnLabel: 'End the tour',
        steps: steps.map(({ target, side, title, text }, place) => ({
          element: `#${target}`,
          popover: {
            title,
            description: text,
            side,
            showButtons: place ? ['previous', 'next', 'close'] : ['next', 'close'],
          },
        })),
        onNextClick: (_element, _step, { state }) => void move(state.activeIndex!, 1),
        onPrevClick: (_element, _step, { state }) => void move(state.activeIndex!, -1),
        onHighlighted: (_element, _step, { state }) => state.popover?.nextButton.focus(),
        onDestroyed: () => {
          resizes.unsubscribe();
          styles.destroy();
          this.isRunning = false;
          this.running = undefined;
        },
      });
      this.running.drive();
    } catch (error) {
      this.isRunning = false;
      throw error;
    }
  }

  /** For a page that goes while a tour leads through it. */
  end(): void {
    this.isRunning = false;
    this.running?.destroy();
  }
}
