/*
 * Lays out the research page and decides which parts of it are in view. The screen width sets the
 * drawer's mode, the mode sets whether the drawer starts open, and an overlay signal puts the
 * settings or the knowledge in the main area. The services provided here live and end with the
 * component, and child components that inject them share the same instances, so a setting changed
 * in a panel is seen by the page. Sessions are asked for once, on construction.
 */
import { Component, computed, DestroyRef, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatDrawer, MatDrawerContainer, MatDrawerContent } from '@angular/material/sidenav';
import { DrawerFocusDirective } from '../kit/focus/drawer-focus.directive';
import { MediaWatcherService } from '../kit/media/media-watcher.service';
import { ResizeHandleComponent, storedSize, type ResizeRange } from '../kit/resize/resize-handle.component';
import { StateComponent } from '../kit/state/state.component';
import { ToComeComponent } from '../kit/state/to-come.component';
import { TipDirective } from '../kit/tip/tip.directive';
import { TourService } from '../kit/tour/tour.service';
import { ResearchChatComponent } from './chat/research-chat.component';
import { ResearchKnowledgePanelComponent } from './knowledge/research-knowledge.component';
import { ResearchActionsComponent } from './report/research-actions.component';
import { ResearchReportComponent } from './report/research-report.component';
import { ResearchPage } from './research-page';
import { ResearchReport } from './research-report';
import { ResearchSettings } from './research-settings';
import { ResearchSettingsPanelComponent } from './settings/research-settings-panel.component';
import { ResearchStrategiesComponent } from './strategies/research-strategies.component';
import { TOUR } from './tour';
import { ResearchWelcomeComponent } from './welcome.component';

/**
 * The initial width is also the minimum, so from there the chat can only grow, up to 520.
 */
const CHAT_WIDTH: ResizeRange = { key: 'research.chatWidth', initial: 320, min: 320, max: 520 };
const STRATEGIES_WIDTH: ResizeRange = { key: 'research.strategiesWidth', initial: 280, min: 280, max: 520 };

/** A talk with the research agent, the strategies that come of it, and the report of one of them. */
@Component({
  selector: 'research',
  imports: [
    DrawerFocusDirective,
    MatDrawer,
    MatDrawerContainer,
    MatDrawerContent,
    MatIcon,
    MatIconButton,
    ResearchActionsComponent,
    ResearchChatComponent,
    ResearchKnowledgePanelComponent,
    ResearchReportComponent,
    ResearchSettingsPanelComponent,
    ResearchStrategiesComponent,
    ResearchWelcomeComponent,
    ResizeHandleComponent,
    StateComponent,
    TipDirective,
    ToComeComponent,
  ],
  providers: [ResearchSettings, ResearchPage, ResearchReport],
  templateUrl: './research.component.html',
  host: { class: 'block h-full' },
})
export class ResearchComponent {
  protected readonly page = inject(ResearchPage);
  private readonly settings = inject(ResearchSettings);
  private readonly media = inject(MediaWatcherService);
  private readonly tour = inject(TourService);
  /**
   * Can be read only once the view exists, so it must not be used in the constructor.
   */
  private readonly drawer = viewChild.required(MatDrawer);

  /**
   * Beside the content from the "lg" width on, and over it below that.
   */
  protected readonly drawerMode = computed(() => (this.media.matches('lg') ? 'side' : 'over'));
  /**
   * Can be set by hand, but a change of mode computes it anew: a drawer closed on a small screen
   * opens again when the window grows to "lg".
   */
  protected readonly drawerOpened = linkedSignal(() => this.drawerMode() === 'side');
  protected readonly chatRange = CHAT_WIDTH;
  protected readonly chatWidth = signal(storedSize(CHAT_WIDTH));
  protected readonly strategiesRange = STRATEGIES_WIDTH;
  protected readonly strategiesWidth = signal(storedSize(STRATEGIES_WIDTH));
  /** What stands in the place of the strategies and the report. */
  protected readonly overlay = signal<'settings' | 'knowledge' | null>(null);

  constructor() {
    // Not awaited, so the page is drawn before the sessions are there.
    void this.page.loadSessions();
    // The tour service is not provided by this component and may outlive it, so a running tour has
    // to be ended when the page goes.
    inject(DestroyRef).onDestroy(() => this.tour.end());
  }

  protected openSettings(): void {
    this.showOverlay('settings');
  }

  protected closeSettings(): void {
    // Changes are saved on closing, before the panel leaves the view.
    this.settings.save();
    this.overlay.set(null);
  }

  protected toggleKnowledge(): void {
    // Only an open knowledge panel is closed. With the settings open, the same call puts the
    // knowledge in their place.
    if (this.overlay() === 'knowledge') this.overlay.set(null);
    else this.showOverlay('knowledge');
  }

  /** On small screens the chat covers what the other steps tell of. */
  protected startTutorial(): void {
    // The mode is read at each step, not at the start, so a window resized during the tour is
    // respected. In "over" mode a target beginning with "walk-chat" opens the drawer and another
    // target closes it; in "side" mode nothing needs to move.
    const uncover = (target: string) =>
      this.drawerMode() === 'over' ? this.drawer().toggle(target.startsWith('walk-chat')) : Promise.resolve();
    void this.tour.start(TOUR.map((step) => ({ ...step, uncover: () => uncover(step.target) })));
  }

  /** On small screens the chat would cover it. */
  private showOverlay(overlay: 'settings' | 'knowledge'): void {
    this.overlay.set(overlay);
    // In "side" mode the drawer stays as it is, since it covers nothing there.
    if (this.drawerMode() === 'over') this.drawerOpened.set(false);
  }
}
