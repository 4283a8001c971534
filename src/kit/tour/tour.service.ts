import type { AllowedButtons, Driver } from 'driver.js';
import { createComponent, EnvironmentInjector, inject, Service } from '@angular/core';

export interface TourStep {
  /**
   * The id of the element that the step explains; a selector may go on from there. Without it on the page, the step
   * stands in the middle.
   */
  target: string;
  /** Below it, where nothing else is said. */
  side?: 'top' | 'right' | 'bottom' | 'left';
  title: string;
  /** May hold simple markup, and comes from this application only. */
  text: string;
  /** Brings the target into sight, where something may cover it. */
  uncover?: () => Promise<unknown>;
}

export interface TourOptions {
  /** Passes over steps whose element isn't in sight, also when that changes on the way. */
  onlyInSight?: boolean;
  /** Goes on to its last step, without a cross on each; Escape ends it all the same. */
  throughout?: boolean;
}

/** Leads through a page, one element after another, with buttons or the arrow keys. Escape ends it. */
@Service()
export class TourService {
  private readonly environmentInjector = inject(EnvironmentInjector);
  private isRunning = false;
  private running?: Driver;

  /** A second start does nothing while a tour is shown. */
  async start(all: readonly TourStep[], { onlyInSight, throughout }: TourOptions = {}): Promise<void> {
    const isShown = ({ target }: TourStep) => !onlyInSight || isInSight(document.querySelector(`#${target}`));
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
      const sight = new IntersectionObserver((changes) => {
        const { isIntersecting, target } = changes.at(-1)!;
        const place = this.running?.getActiveIndex();
        if (isIntersecting || place === undefined) return;
        // What has gone from the page may have been the outline of what stands there now.
        void move(target.isConnected ? place : place - 1, 1);
      });
      await steps[0].uncover?.();
      const styles = createComponent(TourStylesComponent, { environmentInjector: this.environmentInjector });
      const buttons: AllowedButtons[] = ['previous', 'next'];
      if (!throughout) buttons.push('close');
      this.running = driver({
        animate: false,
        overlayOpacity: 0.6,
        stagePadding: 8,
        stageRadius: 8,
        overlayClickBehavior: 'none',
        disableActiveInteraction: true,
        prevBtnText: 'Back',
        nextBtnText: 'Next',
        doneBtnText: throughout ? 'Next' : 'Got it!',
        closeBtnLabel: 'End the tour',
        steps: steps.map(({ target, side = 'bottom', title, text }, place) => ({
          element: `#${target}`,
          popover: {
            title,
            description: text,
            side,
            showButtons: buttons.slice(place ? 0 : 1), // there is no way back from the first
          },
        })),
        onNextClick: (_element, _step, { state }) => void move(state.activeIndex!, 1),
        onPrevClick: (_element, _step, { state }) => void move(state.activeIndex!, -1),
        onHighlighted: (element, _step, { state }) => {
          state.popover?.nextButton.focus();
          sight.disconnect();
          if (onlyInSight && element) sight.observe(element);
        },
        onDestroyed: () => {
          sight.disconnect();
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

/** Narrow windows show less, and keep their menu beside them. */
function isInSight(element: Element | null): boolean {
  if (!element?.checkVisibility()) return false;
  const { left, right, top, bottom } = element.getBoundingClientRect();
  return right > 0 && left < innerWidth && bottom > 0 && top < innerHeight;
}
