/*
 * Edits an agent through the form and saves it, creating a new one or changing a stored one
 * depending on the id in the parent route. Each change of that id first resets the form, then
 * reads the agent and puts it into AgentsService, whose signal the form shows. Saving runs in a
 * fixed order: an unfinished trigger stops it, the triggers are stored to obtain their ids, name
 * and instruction are checked, and then the record is sent. Nothing can be saved until the agent
 * has been read, nor while another save is running.
 */
import {
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { MatSidenavModule } from '@angular/material/sidenav';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { catchError, map, of, switchMap, tap } from 'rxjs';
import { NoticesService } from '../../core/notices/notices.service';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { DrawerFocusDirective } from '../../kit/focus/drawer-focus.directive';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import { InitialComponent } from '../../kit/initial/initial.component';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import type { Agent, AgentTemplate } from '../../records/agent';
import { AgentsService } from '../agents.service';
import type { TriggerEntry } from '../triggers/trigger-entry';
import { TriggersComponent } from '../triggers/triggers.component';
import { AgentTemplatesComponent } from './agent-templates.component';
import { CAPABILITIES, RECOMMENDATIONS, ROLES, type Capability } from './builder-texts';

/**
 * Stands for no choice; addCollaborator turns it away because its id is empty.
 */
const NO_COLLABORATOR = { _id: '', name: '' };

/** Designs a new agent, or changes one. The agent itself is held by the agents service. */
@Component({
  selector: 'agent-builder',
  imports: [
    AgentTemplatesComponent,
    BusyDirective,
    DrawerFocusDirective,
    FormsModule,
    InitialComponent,
    KeepsFocusDirective,
    MatButton,
    MatCheckbox,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatSelectModule,
    MatSidenavModule,
    RouterLink,
    TriggersComponent,
  ],
  templateUrl: './agent-builder.component.html',
  host: { class: 'block h-full' },
})
export class AgentBuilderComponent {
  protected readonly agents = inject(AgentsService);
  private readonly notices = inject(NoticesService);
  private readonly router = inject(Router);
  private readonly media = inject(MediaWatcherService);
  private readonly destroyRef = inject(DestroyRef);

  private readonly triggerEditor = viewChild.required(TriggersComponent);
  private readonly nameBox = viewChild.required<ElementRef<HTMLElement>>('nameBox');
  private readonly instructionBox = viewChild.required<ElementRef<HTMLElement>>('instructionBox');

  protected readonly agent = this.agents.currentAgent;
  /**
   * Empty for a new agent. It also decides in send between creating and updating.
   */
  protected readonly editingAgentId = signal('');
  protected readonly isEditMode = computed(() => !!this.editingAgentId());
  /** Until the record is there, nothing may be saved over it. */
  protected readonly isLoaded = signal(false);
  protected readonly isSaving = signal(false);
  protected readonly triggers = signal<TriggerEntry[]>([]);
  /** Whether the stored triggers could be read; settled when there are none. */
  private triggersRead: Promise<boolean> = Promise.resolve(true);

  private readonly wide = computed(() => this.media.matches('lg'));
  protected readonly drawerMode = computed(() => (this.wide() ? 'side' : 'over'));
  /**
   * Follows the width, but can be set by hand in between; the next time the screen crosses 'lg',
   * the width decides again.
   */
  protected readonly drawerOpened = linkedSignal(() => this.wide());

  protected readonly roles = ROLES;
  protected readonly capabilities = CAPABILITIES;
  protected readonly recommendations = RECOMMENDATIONS;

  protected readonly newCollaboratorAgent = signal(NO_COLLABORATOR);
  protected readonly newCollaboratorMemoryType = signal<'shared' | 'private'>('private');
  protected readonly newCollaboratorInstructions = signal('');
  /**
   * The method reads the edited agent and the list as signals, so an agent disappears from the
   * choice as soon as it is added.
   */
  protected readonly availableAgents = computed(() =>
    this.agents.getAvailableAgentsForCurrentCollaboration(),
  );

  constructor() {
    // The id belongs to the parent route and may change while this component stays, which is why
    // it is followed as a stream. The reset in tap comes before the read, so the former agent is
    // never shown under the new id, and switchMap drops a read that a newer id has overtaken.
    inject(ActivatedRoute)
      .parent!.paramMap.pipe(
        map((params) => params.get('id') ?? ''),
        tap((id) => this.begin(id)),
        switchMap((id) => (id ? this.agents.getAgent(id).pipe(catchError(() => of(null))) : of(undefined))),
        takeUntilDestroyed(),
      )
      .subscribe((agent) => {
        // Three outcomes arrive here: an agent to edit, null when the read failed for whatever
        // reason, and undefined for a new agent, which needs nothing more.
        if (agent) this.edit(agent);
        else if (agent === null) {
          this.notices.tell('Agent not found', 'error', 3000);
          void this.router.navigateByUrl('/agents', { replaceUrl: true }); // Back would only lead here again
        }
      });
  }

  // ---- The agent's own fields ----

  protected change(changes: Partial<Agent>): void {
    this.agents.updateCurrentAgent(changes);
  }

  protected has(capability: Capability): boolean {
    // Collaboration is an object with a flag inside, while the other capabilities are plain flags
    // on the agent.
    return capability === 'collaboration' ? this.agent().collaboration.enabled : this.agent()[capability];
  }

  protected setCapability(capability: Capability, on: boolean): void {
    if (capability === 'collaboration')
      this.change({ collaboration: { ...this.agent().collaboration, enabled: on } });
    else this.change({ [capability]: on });
  }

  protected selectTemplate(template: AgentTemplate): void {
    this.agents.selectTemplate(template);
    this.triggers.set([]);
    // The template has no stored triggers, so the outcome of an earlier read must not count at the
    // next save.
    this.triggersRead = Promise.resolve(true);
    // A drawer that lies over the form would hide the result; one beside it may stay open.
    if (this.drawerMode() === 'over') this.drawerOpened.set(false);
  }

  protected addCollaborator(): void {
    const { _id, name } = this.newCollaboratorAgent();
    if (!_id || !name) return;
    this.agents.addCollaboratorToCurrent({
      agentId: _id,
      memoryType: this.newCollaboratorMemoryType(),
      instructions: this.newCollaboratorInstructions() || 'Provide assistance as needed.',
    });
    this.resetCollaboratorForm();
  }

  // ---- Saving ----

  async saveAgent(): Promise<void> {
    if (this.isSaving() || !this.isLoaded()) return;
    // For an agent that does not work autonomously this is false, and a half-filled trigger does
    // not hold up the save.
    const field = this.agent().autonomously && this.triggerEditor().unfinishedField();
    if (field) return this.miss(field, 'Please complete the new trigger, or empty its fields');
    this.isSaving.set(true);
    try {
      // An agent that is not autonomous is saved with an empty list. That list is truthy, so the
      // next line stops only on undefined, which means that storing the triggers failed.
      const triggers = this.agent().autonomously ? await this.saveTriggers() : [];
      if (!triggers) return;
      // The ids just stored replace the triggers that the service's record carries.
      const record = { ...this.agents.createAgentFromCurrent(), triggers };
      console.log(this.isEditMode() ? 'Updating' : 'Saving', 'agent:', record);
      // The placeholder text counts as no name at all, and likewise for the instruction below.
      if (!record.name || record.name === 'Agent name')
        return this.miss(this.nameBox().nativeElement, 'Agent name is required');
      if (!record.instruction || record.instruction === 'Prompt details')
        return this.miss(this.instructionBox().nativeElement, 'Agent instructions are required');
      console.log('Agent validation passed, ready to submit:', record);
      await this.send(record);
    } finally {
      // Also reached by the early returns above, so a refused save can be tried again.
      this.isSaving.set(false);
    }
  }

  /** Leads to the field, which may stand several screens above. */
  private miss(box: HTMLElement, message: string): void {
    this.notices.tell(message, 'error', 3000);
    box.scrollIntoView({ block: 'center' });
    // Focusing would otherwise scroll by itself and could undo the centred position.
    box.focus({ preventScroll: true });
  }

  protected openAgentList(): void {
    void this.router.navigateByUrl('/agents');
  }

  /** The ids that the agent is to list, or nothing when they could not be saved. */
  private async saveTriggers(): Promise<string[] | undefined> {
    const editor = this.triggerEditor();
    // Waits for the read to settle. If it succeeded, the editor knows all triggers and its answer
    // is complete, so those removed stay out. If it failed, the stored ids are kept: stored t1 and
    // t2 with t3 persisted give t1, t2, t3. The set below removes duplicates.
    const stored = (await this.triggersRead) ? [] : this.agent().triggers;
    if (editor.hasUnsavedTriggers()) this.notices.tell('Saving triggers...', 'info', 2000);
    try {
      const persisted = await editor.persistAllTriggers();
      console.log('Persisted trigger IDs:', persisted);
      // Stored triggers that could not be shown stay with the agent.
      return [...new Set([...stored, ...persisted])];
    } catch (error) {
      console.error('Error persisting triggers:', error);
      this.notices.tell('Failed to save triggers, agent not saved', 'error', 3000);
      return undefined;
    }
  }

  private send(record: Omit<Agent, '_id'>): Promise<void> {
    const id = this.editingAgentId();
    const [verb, done, doing] = id ? ['update', 'updated', 'updating'] : ['create', 'created', 'creating'];
    const call = id ? this.agents.saveEdits(id, record) : this.agents.createAgent(record);
    // The promise never rejects: success, failure and leaving the page all resolve it, so that
    // saveAgent can end its busy state. Leaving counts because takeUntilDestroyed completes the
    // stream; it needs the DestroyRef here, outside the constructor.
    return new Promise((resolve) =>
      call.pipe(takeUntilDestroyed(this.destroyRef)).subscribe({
        next: (saved) => {
          if (!saved) return this.notices.tell(`Failed to ${verb} agent`, 'error', 3000);
          this.agents.markCurrentAsSaved();
          this.notices.tell(`Agent ${done} successfully`, 'success', 3000);
          this.openAgentList();
        },
        error: (error) => {
          console.error(`Error ${doing} agent:`, error);
          this.notices.tell(`Error ${doing} agent`, 'error', 3000);
          // An error ends the stream without calling complete, so the promise has to be resolved
          // here as well.
          resolve();
        },
        complete: resolve,
      }),
    );
  }

  /**
   * Clears what the former agent left behind, for a new agent as well as before a stored one is
   * read.
   */
  private begin(id: string): void {
    this.editingAgentId.set(id);
    this.agents.initializeCurrentAgent();
    this.triggers.set([]);
    this.triggersRead = Promise.resolve(true);
    this.resetCollaboratorForm();
    // A new agent can be saved right away, while a stored one has to wait until edit has put it
    // into the form.
    this.isLoaded.set(!id);
    if (id) this.drawerOpened.set(false);
  }

  private edit(agent: Agent): void {
    this.agents.loadExistingAgentForEdit(agent);
    this.isLoaded.set(true);
    // The promise is kept and not awaited, so the form is usable while the triggers load;
    // saveTriggers waits for it. Without triggers, the settled promise from begin remains.
    if (agent.triggers?.length) this.triggersRead = this.triggerEditor().loadTriggersFromIds(agent.triggers);
  }

  private resetCollaboratorForm(): void {
    this.newCollaboratorAgent.set(NO_COLLABORATOR);
    this.newCollaboratorMemoryType.set('private');
    this.newCollaboratorInstructions.set('');
  }
}
