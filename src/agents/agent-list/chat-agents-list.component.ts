/*
 * Lists the agents with a search, and keeps the selection held by AgentsService in step with the
 * address. Opening an agent selects it and navigates to its child route; when that navigation
 * ends, the id in the address is read back and applied to the selection. The address the page was
 * opened with is handled apart, because the list to look it up in may arrive later. On narrow
 * screens the same id decides whether the list or the conversation is shown. A user's first agents
 * are made through the service while timers drive the progress shown.
 */
import { Location } from '@angular/common';
import { Component, computed, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressBar } from '@angular/material/progress-bar';
import { MatDrawer, MatSidenavModule } from '@angular/material/sidenav';
import { MatTooltip } from '@angular/material/tooltip';
import { ActivatedRoute, NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { filter, map } from 'rxjs';
import { NoticesService } from '../../core/notices/notices.service';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { DrawerFocusDirective } from '../../kit/focus/drawer-focus.directive';
import { InitialComponent } from '../../kit/initial/initial.component';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { SearchFieldComponent } from '../../kit/search-field/search-field.component';
import { StateComponent } from '../../kit/state/state.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { Agent } from '../../records/agent';
import { AgentsService } from '../agents.service';
import { agentIdIn, nextProgress, searchAgents, stepAt } from './agent-search';
import { ChatProfileComponent } from './chat-profile.component';

/** The user's agents, with the chat of the one that the address names beside them. */
@Component({
  selector: 'chat-agents-list',
  imports: [
    BusyDirective,
    ChatProfileComponent,
    DrawerFocusDirective,
    InitialComponent,
    MatButton,
    MatIcon,
    MatIconButton,
    MatProgressBar,
    MatSidenavModule,
    MatTooltip,
    RouterOutlet,
    SearchFieldComponent,
    StateComponent,
    TipDirective,
  ],
  templateUrl: './chat-agents-list.component.html',
  host: { class: 'block h-full' },
})
export class ChatAgentsListComponent {
  private readonly agentsService = inject(AgentsService);
  private readonly notices = inject(NoticesService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly location = inject(Location);
  private readonly media = inject(MediaWatcherService);

  private readonly drawer = viewChild.required(MatDrawer);

  protected readonly agents = this.agentsService.agents;
  protected readonly isLoaded = this.agentsService.isLoaded;
  protected readonly isFailed = this.agentsService.isFailed;
  private readonly selectedAgent = toSignal(this.agentsService.selectedAgent$);
  /** A new list shows all agents again. */
  protected readonly searched = linkedSignal({ source: this.agents, computation: () => '' });
  protected readonly filteredAgents = computed(() => searchAgents(this.agents(), this.searched()));
  protected readonly drawerComponent = signal<'profile' | ''>('');

  private readonly isMobile = computed(() => !this.media.matches('lg'));
  /**
   * Taken from the address at creation, so that a page opened on an agent shows its conversation
   * before any navigation ends; followAddress keeps it up to date from then on.
   */
  private readonly showConversation = signal(!!agentIdIn(this.router.url));
  /**
   * On a narrow screen one of the two sides is hidden, depending on the address; from 'lg' up both
   * flags are false and both sides show.
   */
  protected readonly listHidden = computed(() => this.isMobile() && this.showConversation());
  protected readonly conversationHidden = computed(() => this.isMobile() && !this.showConversation());

  protected readonly isCreatingAgents = signal(false);
  protected readonly creationProgress = signal(0);
  protected readonly currentCreationStep = signal('');

  constructor() {
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        map(({ urlAfterRedirects }) => agentIdIn(urlAfterRedirects)),
        takeUntilDestroyed(),
      )
      .subscribe((id) => this.followAddress(id));

    // The address that the page was opened with, as soon as there is a list to find it in.
    let named = agentIdIn(this.router.url);
    // Runs for each new list until one holds the agent. The id is then emptied, so that later
    // refreshes do not select it again.
    this.agentsService.agents$.pipe(takeUntilDestroyed()).subscribe((agents) => {
      const agent = named && agents.find(({ _id }) => _id === named);
      if (!agent) return;
      named = '';
      // The user may have gone to another agent before the list came; the id of the first address
      // must not win over the present one.
      if (agent._id === agentIdIn(this.router.url)) this.agentsService.setSelectedAgent(agent);
    });
  }

  /**
   * The selection is set at once, and set again to the same agent by followAddress when the
   * navigation ends.
   */
  selectAgent(agent: Agent): void {
    this.agentsService.setSelectedAgent(agent);
    void this.drawer().close();
    void this.router.navigate([agent._id], { relativeTo: this.route });
  }

  createNewAgent(): void {
    void this.router.navigateByUrl('/agents/create');
  }

  openProfile(): void {
    this.drawerComponent.set('profile');
    void this.drawer().open();
  }

  /** Runs on when the page is left: the agents are made all the same, and the list has to know. */
  createInitialAgents(): void {
    this.isCreatingAgents.set(true);
    this.creationProgress.set(0);
    this.currentCreationStep.set('Preparing agents...');
    // Written when the answer comes and read by the check timer below; undefined means that the
    // answer is still out.
    let outcome: 'ready' | 'failed' | undefined;
    this.agentsService.prepareAgents({}).subscribe({
      next: () => (outcome = 'ready'),
      error: (error) => {
        console.error('Failed to create initial agents:', error);
        this.notices.failed('Your agents could not be set up', error);
        outcome = 'failed';
      },
    });
    const progress = setInterval(() => {
      // From 95 on the bar stands still, which leaves its end to the real answer.
      if (this.creationProgress() >= 95) return;
      this.creationProgress.update(nextProgress);
      this.currentCreationStep.set(stepAt(this.creationProgress()));
    }, 1000);
    // The one place that stops both timers. An answer after 1.2 seconds is noticed at 1.5, and
    // after a success the list is read again at about 2.5.
    const check = setInterval(() => {
      if (!outcome) return;
      clearInterval(progress);
      clearInterval(check);
      this.creationProgress.set(outcome === 'ready' ? 100 : 0);
      // A failure ends the progress view at once; a success leaves the full bar standing for a
      // second first.
      if (outcome === 'failed') return this.isCreatingAgents.set(false);
      this.currentCreationStep.set('Complete!');
      setTimeout(() => {
        this.isCreatingAgents.set(false);
        void this.refreshAgents();
      }, 1000);
    }, 500);
  }

  async refreshAgents(): Promise<void> {
    try {
      await this.agentsService.refresh();
    } catch (error) {
      // The failure ends here, because createInitialAgents does not wait for this promise.
      console.error('Failed to refresh agents:', error);
    }
  }

  /**
   * Adds the application's base path, so that the link also works when the browser opens it in
   * another tab.
   */
  protected addressOf({ _id }: Agent): string {
    return this.location.prepareExternalUrl(`/agents/${_id}`);
  }

  protected open(event: MouseEvent, agent: Agent): void {
    if (event.ctrlKey || event.metaKey || event.shiftKey) return; // the browser opens another tab
    // Without this the browser would follow the link itself and load the whole application anew.
    event.preventDefault();
    this.selectAgent(agent);
  }

  protected isAgentSelected({ _id }: Agent): boolean {
    return this.selectedAgent()?._id === _id;
  }

  /**
   * An empty id clears the selection. An id that the list does not hold leaves it unchanged; for
   * the first address, the subscription in the constructor catches up once the list arrives.
   */
  private followAddress(id: string): void {
    this.showConversation.set(!!id);
    if (!id) return this.agentsService.clearSelectedAgent();
    const agent = this.agents().find(({ _id }) => _id === id);
    if (agent) this.agentsService.setSelectedAgent(agent);
  }
}
