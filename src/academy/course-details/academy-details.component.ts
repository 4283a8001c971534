/*
 * Shows one course and lets the reader move through its steps. The course arrives as a stream and
 * becomes a signal, from which the current step and the progress follow, while the drawer follows
 * the width of the screen. Both step methods go through goToStep, which sets the step and takes
 * the page back to the top, and then bring the current entry of the outline into view. The step is
 * kept in this component alone: nothing here hands it back to the service.
 */
import { Component, computed, DOCUMENT, inject, linkedSignal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressBar } from '@angular/material/progress-bar';
import { MatDrawer, MatDrawerContainer, MatDrawerContent } from '@angular/material/sidenav';
import { DrawerFocusDirective } from '../../kit/focus/drawer-focus.directive';
import { TABS } from '../../kit/tabs/tabs';
import { RouterLink } from '@angular/router';
import { filter } from 'rxjs';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { ProseComponent } from '../../kit/prose/prose.component';
import { AcademyService } from '../academy.service';
import { CourseOutlineComponent } from './course-outline.component';

/** A course, read step by step. */
@Component({
  selector: 'academy-details',
  imports: [
    CourseOutlineComponent,
    DrawerFocusDirective,
    MatButton,
    MatDrawer,
    MatDrawerContainer,
    MatDrawerContent,
    MatIcon,
    MatIconButton,
    MatProgressBar,
    TABS,
    ProseComponent,
    RouterLink,
  ],
  templateUrl: './academy-details.component.html',
  host: { class: 'block h-full' },
})
export class AcademyDetailsComponent {
  private readonly media = inject(MediaWatcherService);
  private readonly document = inject(DOCUMENT);
  private readonly page = viewChild(MatDrawerContent);

  protected readonly course = toSignal(
    inject(AcademyService).course$.pipe(filter((course) => !!course)), // none while another page comes
  );
  /**
   * Starts at the step stored with the course and can be set here, but goes back to the course's
   * own step whenever the course signal changes. Steps count from 0.
   */
  protected readonly currentStep = linkedSignal(() => this.course()?.progress.currentStep ?? 0);
  /**
   * The step on screen counts as done: with 8 steps, step 0 gives 12.5 and step 7 gives 100.
   */
  protected readonly progress = computed(
    () => ((this.currentStep() + 1) / (this.course()?.totalSteps ?? 1)) * 100,
  );
  /** Whether there is room for the outline beside the text. */
  protected readonly isWide = computed(() => this.media.matches('lg'));
  protected readonly drawerMode = computed(() => (this.isWide() ? 'side' : 'over'));
  /**
   * Can be set by hand, but crossing the breakpoint overrides that: open when wide, closed when
   * narrow.
   */
  protected readonly drawerOpened = linkedSignal(this.isWide);

  goToStep(step: number): void {
    this.currentStep.set(step);
    this.page()?.scrollTo({ top: 0 });
  }

  goToPreviousStep(): void {
    if (this.currentStep() === 0) return;
    this.goToStep(this.currentStep() - 1);
    this._scrollCurrentStepElementIntoView();
  }

  goToNextStep(): void {
    // The last index is one below the total: of 8 steps, 7 is the last.
    if (this.currentStep() + 1 === this.course()?.totalSteps) return;
    this.goToStep(this.currentStep() + 1);
    this._scrollCurrentStepElementIntoView();
  }

  /** In the outline, once it has been redrawn. */
  private _scrollCurrentStepElementIntoView(): void {
    // A query made at once would still find the entry of the old step, as the signal has changed
    // but the view has not.
    setTimeout(() =>
      this.document.querySelector('.current-step')?.scrollIntoView({ behavior: 'smooth', block: 'start' }),
    );
  }
}
