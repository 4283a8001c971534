/*
 * Presents one agent's capabilities, actions and triggers, and offers to edit or remove it. Most
 * of what is shown is computed from the agent input, with action names looked up in the agents
 * service. The triggers are the exception: an effect reads them by id each time the agent changes
 * and puts the answer into a signal. Editing and removal end in navigation, and a failed removal
 * in a notice.
 */
import { TitleCasePipe } from '@angular/common';
import { Component, computed, effect, inject, input, output, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatIcon } from '@angular/material/icon';
import { Router } from '@angular/router';
import { NoticesService } from '../../core/notices/notices.service';
import { InitialComponent } from '../../kit/initial/initial.component';
import { LoggerService } from '../../kit/logger/logger.service';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { TipDirective } from '../../kit/tip/tip.directive';
import type { Agent, AllowedActions } from '../../records/agent';
import { AgentsService } from '../agents.service';
import type { Trigger } from '../../records/trigger';
import { TriggersService } from '../triggers.service';

/** What an agent can do, with whom it works, and what makes it act. */
@Component({
  selector: 'chat-agent-info',
  imports: [InitialComponent, MatCheckbox, MatIcon, MatIconButton, TipDirective, TitleCasePipe],
  templateUrl: './chat-agent-info.component.html',
  host: { class: 'block wrap-anywhere' },
})
export class ChatAgentInfoComponent {
  private readonly agents = inject(AgentsService);
  private readonly triggers = inject(TriggersService);
  private readonly notices = inject(NoticesService);
  private readonly router = inject(Router);
  private readonly media = inject(MediaWatcherService);

  readonly agent = input<Agent>();
  readonly closed = output();

  protected readonly wide = computed(() => this.media.matches('lg'));
  protected readonly capabilities = computed(() => {
    // The empty object lets the list be built without an agent, with all four capabilities off.
    const { memory, coding, autonomously, collaboration } = this.agent() ?? {};
    const { enabled = false, agents = [] } = collaboration ?? {};
    // Three agents with collaboration enabled add " (3 agents)" to the label; disabled or without
    // agents, the label stays bare.
    const count = enabled && agents.length ? ` (${agents.length} agents)` : '';
    return [
      { label: 'Memory Storage', on: !!memory },
      { label: 'Code Generation & Analysis', on: !!coding },
      { label: 'Autonomous Operation', on: !!autonomously },
      { label: `Multi-Agent Collaboration${count}`, on: enabled },
    ];
  });
  /**
   * Reads the allowed actions as a signal, so names made from bare ids give way to labels once the
   * actions are known.
   */
  protected readonly actions = computed(() =>
    (this.agent()?.actions ?? []).map((id) => actionName(id, this.agents.allowedActions())),
  );
  protected readonly triggerDetails = signal<Trigger[]>([]);

  constructor() {
    const logger = inject(LoggerService);
    effect(() =>
      this.agents
        .allowedActions()
        .forEach((actions, group) => logger.trace('Allowed actions:', group, actions)),
    );
    effect((onCleanup) => {
      const ids = this.agent()?.triggers;
      // Empties the list at once, so the previous agent's triggers do not stand under the new one
      // while the reading runs.
      this.triggerDetails.set([]);
      // Ended with the next agent, whose cards an old answer must not replace.
      const reading = this.triggers
        .getTriggersByIds(ids)
        .subscribe((found) => this.triggerDetails.set(found));
      // Runs before the effect's next run and when the component is destroyed.
      onCleanup(() => reading.unsubscribe());
    });
  }

  protected nameOf(trigger: Trigger): string {
    return this.triggers.getTriggerDisplayName(trigger);
  }

  protected describe({ description, conditions }: Trigger): string {
    if (description) return description;
    // The description has gone first; without one the conditions are put into words, and the fixed
    // text is left for a trigger with neither.
    return conditions.length ? this.triggers.formatTriggerConditions(conditions) : 'No description available';
  }

  protected editAgent(): void {
    const agent = this.agent();
    if (agent) void this.router.navigate(['/agents/edit', agent._id]);
  }

  protected removeAgent(): void {
    const agent = this.agent();
    // The browser's confirm blocks until it is answered, so the agent checked here is the one
    // deleted below.
    if (!agent || !confirm('Are you sure you want to remove this agent?')) return;
    this.agents.deleteAgent(agent._id).subscribe({
      // Leaves for the list only after the deletion has succeeded; on an error the user stays with
      // the agent.
      next: () => void this.router.navigateByUrl('/agents'),
      error: (error) => {
        console.error('Error removing agent:', error);
        this.notices.failed('The agent could not be removed', error);
      },
    });
  }
}

/**
 * Searches the actions of all groups as one list, and the first with the id wins.
 */
function actionName(id: string, allowed: AllowedActions): string {
  const action = [...allowed.values()].flat().find(({ _id }) => _id === id);
  // An unknown id or an empty label falls back to the id: "action-send_daily_report" becomes "send
  // daily report".
  return action?.label || id.replace('action-', '').replaceAll('_', ' ');
}
