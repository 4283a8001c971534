/*
 * Frames the copilot's tabs and the drawer with the chat. CopilotPage and CopilotChat are provided
 * here, so both parts share one instance of each, which ends with this component. The address is
 * read at the start and after each navigation, and sets the tab and the snapshot in CopilotPage. A
 * question asked from outside the chat comes back through `asked` and opens the drawer.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  inject,
  linkedSignal,
  signal,
  viewChild,
  type ElementRef,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatDrawer, MatDrawerContainer, MatDrawerContent } from '@angular/material/sidenav';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { DrawerFocusDirective } from '../kit/focus/drawer-focus.directive';
import { MediaWatcherService } from '../kit/media/media-watcher.service';
import { ResizeHandleComponent, storedSize, type ResizeRange } from '../kit/resize/resize-handle.component';
import { StateComponent } from '../kit/state/state.component';
import { TipDirective } from '../kit/tip/tip.directive';
import { CopilotChatComponent } from './chat/copilot-chat.component';
import { CopilotChat } from './copilot-chat';
import { CopilotPage, Tab } from './copilot-page';
import { CopilotDecisionsComponent } from './decisions/copilot-decisions.component';
import { CopilotInsightsComponent } from './insights/copilot-insights.component';
import { CopilotKnowledgeComponent } from './knowledge/copilot-knowledge.component';
import { CopilotOverviewComponent } from './overview/copilot-overview.component';
import { CopilotSnapshotComponent } from './snapshot/copilot-snapshot.component';

/**
 * Looked up by the numbers of Tab, so the order must match: 3 is Tab.Decisions and the fourth
 * entry.
 */
const TABS = [
  {
    name: 'On my mind',
    icon: 'sparkles',
    title: "What I'm thinking right now",
    subtitle: "Here's what's on my radar right now",
  },
  {
    name: 'Snapshot',
    icon: 'camera',
    title: 'Snapshot',
    subtitle: 'A point-in-time view of your portfolio',
  },
  {
    name: 'Insights',
    icon: 'globe-alt',
    title: 'Insights',
    subtitle: 'Market sentiment, news, and signals',
  },
  {
    name: 'Decisions',
    icon: 'light-bulb',
    title: 'Decisions',
    subtitle: "Actions I've recommended and their outcomes",
  },
  {
    name: 'Knowledge',
    icon: 'academic-cap',
    title: 'Knowledge',
    subtitle: "What I've learned from your portfolio",
  },
];

/**
 * The key is what the width is remembered under.
 */
const CHAT_WIDTH: ResizeRange = { key: 'copilot.chatWidth', initial: 360, min: 320, max: 520 };

/** What the copilot makes of the account and the market, beside a chat with it. */
@Component({
  selector: 'copilot',
  imports: [
    DrawerFocusDirective,
    CopilotChatComponent,
    CopilotDecisionsComponent,
    CopilotInsightsComponent,
    CopilotKnowledgeComponent,
    CopilotOverviewComponent,
    CopilotSnapshotComponent,
    MatDrawer,
    MatDrawerContainer,
    MatDrawerContent,
    MatIcon,
    MatIconButton,
    ResizeHandleComponent,
    StateComponent,
    TipDirective,
  ],
  providers: [CopilotPage, CopilotChat],
  templateUrl: './copilot.component.html',
  host: { class: 'block h-full' },
})
export class CopilotComponent {
  protected readonly page = inject(CopilotPage);
  private readonly chat = inject(CopilotChat);
  private readonly media = inject(MediaWatcherService);
  private readonly route = inject(ActivatedRoute);

  /**
   * Required, so reading it before the view exists would throw; the effect below reads it only
   * after rendering.
   */
  private readonly body = viewChild.required<ElementRef<HTMLElement>>('body');

  protected readonly tabs = TABS;
  protected readonly tab = computed(() => TABS[this.page.activeTab()]);
  protected readonly Tab = Tab;
  /** Insights and knowledge are not, and don't wait for it. */
  protected readonly isAboutAccount = computed(() =>
    [Tab.Overview, Tab.Snapshot].includes(this.page.activeTab()),
  );
  /**
   * A failed read of the snapshots spoils only the tabs that are built on them.
   */
  protected readonly missesAccount = computed(() => this.page.failed() && this.isAboutAccount());

  protected readonly drawerMode = computed(() => (this.media.matches('lg') ? 'side' : 'over'));
  /**
   * Starts open beside the page and closed where it would cover it. The user's own choice lasts
   * until the mode changes, which resets it.
   */
  protected readonly drawerOpened = linkedSignal(() => this.drawerMode() === 'side');
  protected readonly chatRange = CHAT_WIDTH;
  protected readonly chatWidth = signal(storedSize(CHAT_WIDTH));

  constructor() {
    // Runs before any list of snapshots has come, so an id in the address takes precedence over
    // the newest.
    this.readAddress();
    // Links in answers lead to snapshots, also to the one that the address names already.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.readAddress());
    afterRenderEffect(() => {
      // Read only to make the tab a dependency; without it the effect wouldn't run again when the
      // tab changes.
      this.page.activeTab();
      // Each tab starts at the top instead of where the last one was scrolled to.
      this.body().nativeElement.scrollTop = 0;
    });
    this.chat.asked.pipe(takeUntilDestroyed()).subscribe(() => this.drawerOpened.set(true));
    // Needs no waiting or catching: loadSessions handles its own failure and opens the first talk
    // itself.
    void this.chat.loadSessions();
  }

  /**
   * Other addresses leave the tab and the selection alone. 'snapshot' without an id opens the tab
   * and keeps the snapshot that is selected.
   */
  private readAddress(): void {
    // Taken from the route on each call, because a navigation within the same route keeps this
    // component and replaces the snapshot.
    const { url, paramMap } = this.route.snapshot;
    if (url[0]?.path !== 'snapshot') return;
    this.page.activeTab.set(Tab.Snapshot);
    const id = paramMap.get('snapshotId');
    if (id) this.page.selectedSnapshotId.set(id);
  }
}
