import type { Driver } from 'driver.js';
import { createComponent, EnvironmentInjector, inject, Service } from '@angular/core';

export interface TourStep {
  /** The id of the element that the step explains. Without it on the page, the step stands in the middle. */
  target: string;
  side: 'top' | 'right' | 'bottom' | 'left';
  title: string;
  /** May hold simple markup, and comes from this application only. */
  text: string;
  /** Brings the target into sight, where something may cover it. */
  uncover?: () => Promise<unknown>;
}

/** Leads through a page, one element after another, with buttons or the arrow keys. Escape ends it. */
@Service()
export class TourService {
  private readonly environmentInjector = inject(EnvironmentInjector);
  private isRunning = false;
  private running?: Driver;

  /** A second start does nothing while a tour is shown. */
  async start(steps: readonly TourStep[]): Promise<void> {
    if (this.isRunning) return;
    this.isRunning = true;
    try {
      const [{ driver }, { TourStylesComponent }] = await Promise.all([
        import('driver.js'),
        import('./tour-styles.component'),
      ]);
      if (!this.isRunning) return; // ended while it was loading
      const moveTo = async (place: number) => {
        await steps.at(place)?.uncover?.();
        this.running?.moveTo(place);
      };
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
        onNextClick: (_element, _step, { state }) => void moveTo(state.activeIndex! + 1),
        onPrevClick: (_element, _step, { state }) => void moveTo(state.activeIndex! - 1),
        onHighlighted: (_element, _step, { state }) => state.popover?.nextButton.focus(),
        onDestroyed: () => {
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
