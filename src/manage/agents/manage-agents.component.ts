/*
 * Lets staff browse the sessions of agents and read the conversation of the chosen one. Three
 * cached queries feed it: the agents supply names, the sessions follow the status filter, and the
 * conversation follows the selected session. The status is part of the query, whereas the search
 * text is matched here against the sessions already loaded. Sessions and conversations are also
 * handed to `syncService`; the agents are not.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { QueryService } from '../../core/backend/query.service';
import { plainText } from '../../kit/markup/plain-text';
import type { Agent, AgentSession, ConversationMessage } from '../../records/agent';
import { ago } from '../parts/ago';
import { BrowserComponent } from '../parts/browser.component';
import { FailureComponent } from '../parts/failure.component';
import { CountCardComponent } from '../parts/count-card.component';
import { ALL_USERS, injectRecords } from '../parts/records-query';

type StatusFilter = 'all' | AgentSession['status'];

const MOST_SESSIONS = 200;
const MOST_MESSAGES = 100;
const STATUS_TONES: Record<string, string> = {
  ACTIVE: 'bg-profit-soft text-profit',
  EXPIRED: 'bg-warning-soft text-warning',
  ENDED: '',
};
const ANSWER = 'bg-profit-soft text-profit';
const TYPE_TONES: Record<string, string> = {
  tool_call: 'bg-violet-soft text-violet',
  tool_usage: 'bg-violet-soft text-violet',
  tool_result: 'bg-info-soft text-info',
  tool_response: 'bg-info-soft text-info',
  thinking: 'bg-warning-soft text-warning',
  error: 'bg-loss-soft text-loss',
  final_response: ANSWER,
  answer: ANSWER,
  response: ANSWER,
};

/** What users and agents say to each other. */
@Component({
  selector: 'manage-agents',
  imports: [BrowserComponent, FailureComponent, CountCardComponent, MatProgressSpinner],
  templateUrl: './manage-agents.component.html',
  host: { class: 'flex flex-col gap-6 p-4 sm:p-6' },
})
export class ManageAgentsComponent {
  protected readonly searchTerm = signal('');
  protected readonly statusFilter = signal<StatusFilter>('all');
  protected readonly selectedSession = signal<AgentSession | undefined>(undefined);

  /**
   * A fixed key is enough here, because this query doesn't depend on any signal.
   */
  protected readonly agentsQuery = injectRecords<Agent>('agents', () => ({
    key: ALL_USERS,
    query: { $sort: { createdAt: -1 }, $limit: 100 },
  }));
  protected readonly sessionsQuery = injectRecords<AgentSession>('agents/sessions', () => {
    // Read inside the request, so a new filter makes a new query with a cache entry of its own.
    // The limit then applies to that status alone: with ENDED chosen, up to 200 ended sessions are
    // asked for.
    const status = this.statusFilter();
    return {
      query: { $sort: { updatedAt: -1 }, $limit: MOST_SESSIONS, ...(status !== 'all' && { status }) },
    };
  });
  protected readonly conversationQuery = injectRecords<ConversationMessage>(
    'agents/sessions/conversations',
    () => {
      // While no session is chosen the id is undefined, and `enabled` keeps the query from
      // running.
      const sessionId = this.selectedSession()?.sessionId;
      return {
        key: { sessionId },
        query: { sessionId, $sort: { createdAt: 1 }, $limit: MOST_MESSAGES },
        enabled: !!sessionId,
      };
    },
  );

  /**
   * A map, as the search looks up an agent's name for each session.
   */
  protected readonly agentMap = computed(
    () => new Map(this.agentsQuery.records().map((agent) => [agent._id, agent])),
  );
  protected readonly filteredSessions = computed(() => {
    // A blank search keeps every session: any string includes it, and getAgentName gives a string
    // even where there is no agent. The agent is searched by the name on display, not only by id.
    const text = this.searchTerm().trim().toLowerCase();
    return this.sessionsQuery
      .records()
      .filter(({ sessionId, name, userId, agentId }) =>
        [sessionId, name, userId, this.getAgentName(agentId)].some((word) =>
          word?.toLowerCase().includes(text),
        ),
      );
  });
  /**
   * `of` is the query a figure is made from, so a card can tell the loading and failure of that
   * query apart from the other's. The agents' card has no `filter`, as it stands for no session
   * status. `as const` keeps the filters literal types instead of plain strings.
   */
  protected readonly cards = computed(() => {
    const of = this.sessionsQuery;
    const sessions = of.records();
    const count = (status: AgentSession['status']) => sessions.filter((one) => one.status === status).length;
    return [
      { of, filter: 'all', label: 'Total Sessions', value: sessions.length, tone: '' },
      { of, filter: 'ACTIVE', label: 'Active', value: count('ACTIVE'), tone: 'text-profit' },
      { of, filter: 'ENDED', label: 'Ended', value: count('ENDED'), tone: 'text-secondary' },
      { of, filter: 'EXPIRED', label: 'Expired', value: count('EXPIRED'), tone: 'text-warning' },
      {
        of: this.agentsQuery,
        filter: undefined,
        label: 'Agents',
        value: this.agentsQuery.records().length,
        tone: 'text-info',
      },
    ] as const;
  });
  protected readonly most = MOST_SESSIONS;
  protected readonly mostMessages = MOST_MESSAGES;
  protected readonly typeTones = TYPE_TONES;
  protected readonly ago = ago;

  constructor() {
    const queries = inject(QueryService);
    queries.syncService('agents/sessions');
    queries.syncService('agents/sessions/conversations');
  }

  /** Some sessions carry a word, such as "copilot", in place of an agent's id. */
  protected getAgentName(agentId: string | undefined): string {
    // An id that isn't among the loaded agents stands for itself, which also holds for each id
    // until the agents have arrived.
    return agentId ? (this.agentMap().get(agentId)?.name ?? agentId) : '—';
  }

  /** Agents write markup, and some of them Markdown; users' own words stay as they typed them. */
  protected textOf({ role, text }: ConversationMessage): string {
    // Markup is removed first, then paired asterisks: "**Buy** and **hold**" becomes "Buy and
    // hold". The lazy match ends at the nearest closing pair, otherwise the inner asterisks would
    // remain. A pair that spans a line break is left alone, since the dot doesn't match one.
    return role === 'user' ? text : plainText(text).replace(/\*\*(.+?)\*\*/g, '$1');
  }

  protected getStatusBadge(status: string): string {
    // `??` lets the empty tone of ENDED through; with `||` ended sessions would get the loss
    // colours meant for statuses missing in the table.
    return STATUS_TONES[status] ?? 'bg-loss-soft text-loss';
  }
}
