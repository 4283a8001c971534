/*
 * Holds the shared state about agents and carries out the requests that change it. The list lives
 * in the query cache under one key, so a successful change to an agent just invalidates that key
 * and the signals follow. The agent being designed is kept apart from the list: edits replace
 * parts of a signal, the ticked actions stand in a set of their own, and both are joined into a
 * record when it is saved. Most requests pass through one helper that runs them on subscription,
 * logs a failure and hands it on. Announcements from the socket and from the conversation service
 * are numbered and merged into one stream.
 */
import { computed, inject, Service, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { injectQuery, queryOptions } from '@tanstack/angular-query-experimental';
import { BehaviorSubject, catchError, defer, map, switchMap, tap, throwError, type Observable } from 'rxjs';
import { BackendService, type Page } from '../core/backend/backend.service';
import { QueryService } from '../core/backend/query.service';
import { TOKEN_KEY } from '../core/session/token';
import { UserService } from '../core/session/user.service';
import { mergeEdits } from '../core/store/merge-edits';
import { recordsOf } from '../core/store/queries';
import { randomUuid } from '../core/store/random-uuid';
import { RecordWrites } from '../core/store/record-writes.service';
import { capitalised } from '../core/words';
import { LoggerService } from '../kit/logger/logger.service';
import { AgentTemplates, blankAgent, newAgentFields, wholeAgent } from './agent-defaults';
import type {
  Agent,
  AgentCollaborator,
  AgentSession,
  AgentTemplate,
  AllowedActions,
  ConversationEvent,
  ConversationMessage,
} from '../records/agent';
import { toChatMessage, type ChatMessage } from './conversation/chat-session';
import { TalkLines } from './talk/talk-lines';

const SESSIONS = 'agents/sessions';
const CONVERSATIONS = 'agents/sessions/conversations';
/** The newest stand last: a page of the usual length would hide them. */
const MOST_SESSIONS = 1000;

/** What the socket may call the events of conversations; only the names with the whole path are in use. */
const SOCKET_EVENTS = [
  ...['created', 'patched', 'updated', 'removed'].map((event) => `${CONVERSATIONS} ${event}`),
  ...['created', 'patched', 'updated'].map((event) => `conversations ${event}`),
  ...['created', 'patched', 'updated', 'removed', 'deleted'],
];

interface ActionExtension {
  _id: string;
  name: string;
  group?: string;
}

interface Preparation {
  agents?: { id: string }[];
  message: string;
}

/**
 * Everything about the user's agents: the list, the one in use, the one being designed, their chats, and
 * what the back end announces of these. Operations that return a stream run once it is subscribed.
 */
@Service()
export class AgentsService {
  private readonly queries = inject(QueryService);
  private readonly backend = inject(BackendService);
  private readonly lines = inject(TalkLines);
  private readonly logger = inject(LoggerService);
  private readonly records = inject(RecordWrites);
  private readonly signedIn = inject(UserService).signedIn;

  /**
   * Reads nothing until the user is signed in; as the options read that signal, signing in starts
   * the query. The key has to match the one that loadAgents, change and the cache use.
   */
  private readonly list = injectQuery(() =>
    queryOptions({
      queryKey: ['agents'],
      queryFn: async () => (await this.queries.readRecords('agents')).map(wholeAgent),
      enabled: this.signedIn(),
    }),
  );
  /**
   * Empty while the list is loading and when it failed, so an empty array alone does not mean that
   * the user has no agents; isLoaded tells the difference.
   */
  readonly agents = computed(() => this.list.data() ?? []);
  readonly agents$ = toObservable(this.agents);
  /** Whether it is known which agents there are; a list that could not be read says nothing. */
  readonly isLoaded = computed(() => this.list.isSuccess());
  /**
   * True when the first read failed. A later read that fails while older agents are still held
   * does not count.
   */
  readonly isFailed = computed(() => this.list.isLoadingError());

  /**
   * Starts with null and replays its latest value, so a component that subscribes late still
   * learns which agent is selected.
   */
  private readonly selectedAgent = new BehaviorSubject<Agent | null>(null);
  readonly selectedAgent$ = this.selectedAgent.asObservable();

  private readonly edited = signal(blankAgent());
  /** The edited agent as it was stored when it was opened. */
  private opened = blankAgent();
  readonly currentAgent = this.edited.asReadonly();
  readonly templates = signal(AgentTemplates).asReadonly();

  /** The action extensions as last loaded; which of them are ticked belongs to the edited agent. */
  private readonly extensions = signal<readonly ActionExtension[]>([]);
  /**
   * Ids as strings, kept apart from the extensions because the two arrive independently: an agent
   * may be opened before the extensions are loaded, and its ticks appear once they are.
   */
  private readonly chosenActions = signal<ReadonlySet<string>>(new Set());
  readonly allowedActions = computed(() => groupActions(this.extensions(), this.chosenActions()));
  readonly allowedActions$ = toObservable(this.allowedActions);

  /**
   * New subscribers first receive the latest event again, or null when there has been none, and
   * have to allow for both.
   */
  private readonly conversationEvent = new BehaviorSubject<ConversationEvent | null>(null);
  readonly conversationEvents$ = this.conversationEvent.asObservable();
  /**
   * Counts the published events from 1 across both sources, so it numbers deliveries and not
   * records.
   */
  private eventCount = 0;

  /** Answers that are still being written; so far, each comes whole. */
  readonly streamingMessages = signal<readonly ConversationMessage[]>([]);

  constructor() {
    this.logger.debug('Initializing AgentsService');
    // Not awaited: the service is usable before the actions arrive, and the method catches its own
    // failures.
    void this.loadAllowedActions();
    this.initializeConversationListeners();
  }

  // ---- Agents ----

  async loadAgents(): Promise<Agent[]> {
    // The refetch puts its result into the cache, from where it is read here; the agents signal
    // shows the same list.
    await this.queries.refetch('agents');
    return this.queries.getData<Agent[]>(['agents']) ?? [];
  }

  getAgent(id: string): Observable<Agent> {
    return this.send('Failed to get agent', async () =>
      wholeAgent(await this.queries.service('agents').get(id)),
    );
  }

  createAgent(agent: Partial<Agent>): Observable<Agent> {
    return this.change('Failed to create agent', () =>
      this.records.create<Agent>('agents', newAgentFields(agent), 'agent'),
    );
  }

  updateAgent(id: string, changes: Partial<Agent>): Observable<Agent> {
    return this.changeAgent(id, () => changes);
  }

  /** Of what a save would send, just what has been changed since the agent was opened, applied to what it is by now. */
  saveEdits(id: string, edited: Omit<Agent, '_id'>): Observable<Agent> {
    // The opened agent is put through the same function as the edited one, so that both have the
    // same fields and the same order of known actions. Unticking an action and ticking it again
    // therefore makes no difference to be saved.
    const before = this.toSave(this.opened, new Set(this.opened.actions));
    return this.changeAgent(id, (agent) => mergeEdits<Omit<Agent, '_id'>>(edited, before, agent));
  }

  deleteAgent(id: string): Observable<Agent> {
    return this.change('Failed to delete agent', () => this.queries.service('agents').remove(id));
  }

  /**
   * Only a failure to read the agents can reject this; loadAllowedActions handles its own.
   */
  async refresh(): Promise<void> {
    await this.loadAgents();
    await this.loadAllowedActions();
  }

  /** Has the back end make a new user's first agents. */
  prepareAgents(_options: object = {}): Observable<Agent[]> {
    return this.send('Failed to prepare agents', () =>
      this.queries.service('agents/prepare').create<Preparation>({ template: 'initial' }),
    ).pipe(
      switchMap(async ({ agents }) => {
        // An answer without agents gives an empty result and a warning, not an error, and the list
        // is not read again.
        if (!agents) {
          this.logger.warn('No agents returned from prepare service');
          return [];
        }
        // Both sides are compared as strings, since ids of different types would never match in
        // includes.
        const ids = agents.map(({ id }) => String(id));
        // The answer carries only ids, so the full records come from a fresh list, which also
        // brings the agents signal up to date. They come in the order of that list.
        return (await this.loadAgents()).filter(({ _id }) => ids.includes(String(_id)));
      }),
    );
  }

  setSelectedAgent(agent: Agent): void {
    this.selectedAgent.next(agent);
  }

  clearSelectedAgent(): void {
    this.selectedAgent.next(null);
  }

  // ---- Chats ----

  loadSessionsForAgent(agentId: string): Promise<AgentSession[]> {
    // A failure looks like an agent without sessions here; readSessions has already logged it.
    return this.readSessions(agentId).catch(() => []);
  }

  /** The same for callers who want to know when it fails. */
  async readSessions(agentId: string): Promise<AgentSession[]> {
    try {
      const query = { agentId, $limit: MOST_SESSIONS };
      return await this.queries.readRecords(SESSIONS, query);
    } catch (error) {
      this.logger.error('Failed to load sessions for agent', error);
      throw error;
    }
  }

  /**
   * The caller's metadata is spread first, so createdBy and purpose always have the fixed values.
   * Without a given id, each call draws a new one, even if the stream is never subscribed.
   */
  createSession(
    agentId: string,
    metadata: Record<string, string> = {},
    sessionId = randomUuid(),
  ): Observable<AgentSession> {
    return this.send('Failed to create session', () =>
      this.queries.service(SESSIONS).create({
        sessionId,
        status: 'ACTIVE',
        agentId,
        metadata: { ...metadata, createdBy: 'frontend', purpose: 'chat-conversation' },
      }),
    );
  }

  getSession(id: string): Observable<AgentSession> {
    return this.send('Failed to get session', () => this.queries.service(SESSIONS).get(id));
  }

  updateSession(id: string, changes: Partial<AgentSession>): Observable<AgentSession> {
    return this.send('Failed to update session', () => this.queries.service(SESSIONS).patch(id, changes));
  }

  deleteSession(id: string): Observable<AgentSession> {
    return this.send('Failed to delete session', () => this.queries.service(SESSIONS).remove(id));
  }

  /** Delivers the stored message; what the agent says to it comes as conversation events. */
  sendMessage(agentId: string, sessionId: string, text: string): Observable<ConversationMessage> {
    return this.send('Failed to send message:', () =>
      this.queries.service(CONVERSATIONS).create({ text, role: 'user', sessionId, agentId }),
    );
  }

  /** The newest messages, the oldest of them first. */
  async loadConversationsForSession(sessionId: string): Promise<ChatMessage[]> {
    return (await this.lines.read(sessionId)).map(toChatMessage);
  }

  clearStreamingMessages(): void {
    this.streamingMessages.set([]);
  }

  // ---- The agent being designed ----

  updateCurrentAgent(changes: Partial<Agent>): void {
    // Makes a new object, because a signal does not announce a change inside the old one. The
    // merge is one level deep: whoever changes the collaboration has to pass it whole.
    this.edited.update((agent) => ({ ...agent, ...changes }));
  }

  initializeCurrentAgent(): void {
    this.edited.set(blankAgent());
    this.chosenActions.set(new Set());
  }

  loadExistingAgentForEdit(agent: Agent): void {
    // The edited copy below is shallow and shares its nested objects with this one. Edits must
    // replace those objects and never change them in place, or the opened state would change along
    // and saveEdits would find no difference.
    this.opened = agent;
    this.edited.set({ ...agent });
    // Strings, to match the ids that groupActions compares them with.
    this.chosenActions.set(new Set((agent.actions ?? []).map(String)));
  }

  /**
   * The copy is shallow, so the nested parts still belong to the template; they too may only be
   * replaced. The empty id marks an agent that is not stored.
   */
  selectTemplate(template: AgentTemplate): void {
    this.edited.set({ ...template, _id: '', actions: [], triggers: [] });
  }

  /** There is no telling, so a save is always offered. */
  isCurrentAgentDirty(): boolean {
    return true;
  }

  markCurrentAsSaved(): void {
    this.logger.debug('Saved agent', this.edited()._id);
  }

  /** What a save sends. Chosen actions that could not be loaded stay with the agent. */
  createAgentFromCurrent(): Omit<Agent, '_id'> {
    return this.toSave(this.edited(), this.chosenActions());
  }

  addCollaboratorToCurrent({
    agentId,
    instructions,
    memoryType,
  }: Pick<AgentCollaborator, 'instructions' | 'memoryType'> & { agentId: string }): void {
    // The name is copied from the list at this moment; an id that the list does not hold changes
    // nothing.
    const agent = this.agents().find(({ _id }) => _id === agentId);
    if (!agent) return;
    const added: AgentCollaborator = { _id: agentId, name: agent.name, instructions, memoryType };
    this.changeCollaborators((agents) => [...agents, added]);
  }

  removeCollaboratorFromCurrent(agentId: string): void {
    this.changeCollaborators((agents) => agents.filter(({ _id }) => _id !== agentId));
  }

  getAvailableAgentsForCurrentCollaboration(): Agent[] {
    const { _id, collaboration } = this.edited();
    // The agent's own id counts as taken, so that it cannot become its own collaborator. With
    // agents a, b and c, editing a that already has b leaves c.
    const taken = new Set([_id, ...collaboration.agents.map((agent) => agent._id)]);
    return this.agents().filter((agent) => !taken.has(agent._id));
  }

  updateCurrentCollaboratorInstructions(agentId: string, instructions: string): void {
    this.changeCollaborator(agentId, { instructions });
  }

  updateCurrentCollaboratorMemoryType(agentId: string, memoryType: 'shared' | 'private'): void {
    this.changeCollaborator(agentId, { memoryType });
  }

  updateActionEnabled(_group: string, actionId: string, enabled: boolean): void {
    this.chosenActions.update((chosen) => {
      // A copy, because a signal given the same set back would take it as unchanged and the groups
      // would not be computed again.
      const changed = new Set(chosen);
      if (enabled) changed.add(actionId);
      else changed.delete(actionId);
      return changed;
    });
  }

  getActionGroups(): string[] {
    // The titles stand in the order in which the extensions first mention them.
    return [...this.allowedActions().keys()];
  }

  private toSave(agent: Agent, chosen: ReadonlySet<string>): Omit<Agent, '_id'> {
    const { name, role, description, instruction, memory, coding, autonomously, collaboration, triggers } =
      agent;
    const known = [...this.allowedActions().values()].flat().map(({ _id }) => _id);
    // Known actions come first, in the order of the groups, then the chosen ones that are not
    // among the loaded extensions. With a, b and c known and c, x and a chosen, the result is a,
    // c, x. Leaving out x would strip agents of their actions whenever the extensions failed to
    // load.
    const actions = [
      ...known.filter((id) => chosen.has(id)),
      ...[...chosen].filter((id) => !known.includes(id)),
    ];
    // The fields are named one by one, so the id and whatever else the record carries stay out of
    // the save. Collaborators are copied, so that the result shares none of them with the edited
    // agent.
    return {
      name,
      role,
      description,
      instruction,
      memory,
      coding,
      autonomously,
      collaboration: { ...collaboration, agents: collaboration.agents.map((agent) => ({ ...agent })) },
      actions,
      triggers,
    };
  }

  private changeCollaborator(agentId: string, changes: Partial<AgentCollaborator>): void {
    this.changeCollaborators((agents) =>
      agents.map((agent) => (agent._id === agentId ? { ...agent, ...changes } : agent)),
    );
  }

  /**
   * All changes to collaborators pass through here. The function given has to return a new array
   * and leave the old one as it is, since the opened agent may share it.
   */
  private changeCollaborators(change: (agents: AgentCollaborator[]) => AgentCollaborator[]): void {
    const { collaboration } = this.edited();
    this.updateCurrentAgent({ collaboration: { ...collaboration, agents: change(collaboration.agents) } });
  }

  private async loadAllowedActions(): Promise<void> {
    try {
      const query = { type: 'actions', $limit: 100 };
      // An extension beyond the first hundred is not offered for ticking, but if an agent already
      // has it, toSave keeps it.
      const answer = await this.queries.service('extensions').find<Page<ActionExtension>>({ query });
      this.extensions.set(recordsOf(answer));
    } catch (error) {
      this.logger.error('Failed to load allowed actions', error);
      this.extensions.set([]);
    }
  }

  // ---- What the back end announces ----

  private initializeConversationListeners(): void {
    // This runs in the constructor, so an error that got out would keep the service from being
    // created at all.
    try {
      const { io } = this.backend.app;
      const service = this.queries.service(CONVERSATIONS);
      const transport = io?.io.engine?.transport.name;
      this.logger.trace('[Deep Debug]', service, Object.keys(service), io?.connected, io?.id, transport);
      if (io) {
        io.on('connect', () => console.debug('[Socket Connection] Connected to backend'));
        io.on('disconnect', (reason) =>
          console.debug('[Socket Connection] Disconnected from backend:', reason),
        );
        io.on('connect_error', (error) => console.debug('[Socket Connection] Connection error:', error));
        io.on('reconnect' as never, (attempts: number) => void this.authenticateAgain(attempts));
        // The name only: events may carry what must not stand in a console.
        io.onAny((name: string) => this.logger.trace('[Socket Monitor] ALL EVENTS - Received:', name));
        // The event's type is the name as received, so the same kind of event can appear with the
        // path and, from the service listeners below, without it. One announcement may come out of
        // both and carry two numbers.
        for (const name of SOCKET_EVENTS)
          io.on(name, (record: ConversationMessage) => this.publishEvent('[Socket Event]', name, record));
      }
      for (const event of ['created', 'updated', 'patched', 'removed', 'deleted'])
        service.on<ConversationMessage>(event, (record) =>
          this.publishEvent('[Service .on()] Event', event, record),
        );
    } catch (error) {
      this.logger.error('Failed to initialize conversation listeners:', error);
    }
  }

  private publishEvent(source: string, type: string, data: ConversationMessage): void {
    // The timestamp is the moment of receipt by this browser's clock, not the time of the message.
    const event = { type, data, timestamp: new Date().toISOString(), eventNumber: ++this.eventCount };
    this.logger.trace(`${source} #${event.eventNumber}`, type, event.timestamp);
    this.conversationEvent.next(event);
  }

  private async authenticateAgain(attempts: number): Promise<void> {
    console.log('[Socket Connection] Reconnected after', attempts, 'attempts');
    const accessToken = localStorage.getItem(TOKEN_KEY);
    // Without a stored token there is no sign-in to repeat.
    if (!accessToken) return;
    try {
      await this.backend.app.authenticate({ strategy: 'jwt', accessToken });
      console.log('[Socket Connection] Re-authenticated after reconnect');
    } catch (error) {
      // The failure stops here, because the socket listener does not wait for this promise.
      console.warn('[Socket Connection] Re-auth failed:', (error as Error).message);
    }
  }

  /**
   * Takes a function instead of finished changes, so that saveEdits can compare with the agent as
   * it is when the change is made; updateAgent ignores that argument.
   */
  private changeAgent(id: string, changesOf: (agent: Agent) => Partial<Agent>): Observable<Agent> {
    return this.change('Failed to update agent', () => this.records.change('agents', id, changesOf));
  }

  private change<T>(failure: string, call: () => Promise<T>): Observable<T> {
    // Runs after a success only. The new read of the list is not awaited, so the caller may have
    // its answer before the agents signal shows the change.
    return this.send(failure, call).pipe(tap(() => void this.queries.invalidate('agents')));
  }

  private send<T>(failure: string, call: () => Promise<T>): Observable<T> {
    // The call starts with the subscription and starts again with each further one: subscribing
    // twice to the stream of createAgent would create two agents, and not subscribing creates
    // none.
    return defer(call).pipe(
      map((answer) => answer as T),
      catchError((error: unknown) => {
        this.logger.error(failure, error);
        // Logged here and passed on unchanged, so callers still have to handle it.
        return throwError(() => error);
      }),
    );
  }
}

function groupActions(extensions: readonly ActionExtension[], chosen: ReadonlySet<string>): AllowedActions {
  const titleOf = ({ group }: ActionExtension) => (group ? capitalised(group) : 'General');
  const groups = Map.groupBy(extensions, titleOf);
  // Builds a new map each time, so that every tick reaches the readers of allowedActions.
  // Extensions without a group, or with an empty one, come together under 'General', and groups
  // whose titles come out alike are merged.
  return new Map(
    [...groups].map(([title, members]) => [
      title,
      members.map(({ _id, name }) => ({ _id: String(_id), label: name, enabled: chosen.has(String(_id)) })),
    ]),
  );
}
