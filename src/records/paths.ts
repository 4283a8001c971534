/*
 * Ties the path of each list to the type of its records, so that a path given as a literal key
 * settles the record type at compile time. Nothing of it exists at run time, as all imports are of
 * types alone. `Paths` has to stay an interface: a type alias could not be extended by the module
 * declarations of features. A key declared twice has to have the same type in both places.
 */
import type { AccessRecord } from './access';
import type { Advisor, AdvisorMessage } from './advisor';
import type { Affiliate, AffiliateContract } from './affiliate';
import type { Agent, AgentSession, ConversationMessage } from './agent';
import type {
  CopilotConcern,
  CopilotDecision,
  CopilotRecommendation,
  CopilotSnapshot,
  KnowledgeEntry,
} from './copilot';
import type {
  DownloadWebhookEvent,
  ExchangeAccount,
  ExchangeLedgerEntry,
  Market,
  Marketplace,
} from './exchange';
import type { LedgerTrade } from './ledger-trade';
import type { UserEvent } from './manage';
import type { Objective, ObjectiveTask, TaskComment } from './objective';
import type { BacktestRun, HyperoptRun } from './run';
import type { Strategy, StrategyHistoryEntry, StrategyTemplate } from './strategy';
import type { Trader, TraderEvent } from './trader';
import type { EventType } from './trigger';
import type { User } from './user';

/**
 * What the lists of the service hold, path by path. A record that only one feature knows is added beside it:
 *
 *     declare module '../records/paths' {
 *       interface Paths { keys: ApiKey }
 *     }
 */
export interface Paths {
  advisor: Advisor;
  'advisor/messages': AdvisorMessage;
  affiliates: Affiliate;
  'affiliates/contracts': AffiliateContract;
  agents: Agent;
  'agents/sessions': AgentSession;
  'agents/sessions/conversations': ConversationMessage;
  'copilot/concerns': CopilotConcern;
  'copilot/decisions': CopilotDecision;
  'copilot/recommendations': CopilotRecommendation;
  events: UserEvent;
  'events/types': EventType;
  /**
   * Users' accounts, not the exchanges themselves: those are under `marketplaces`, and what can be
   * traded there is under `markets`.
   */
  exchanges: ExchangeAccount;
  'exchanges/download/webhooks': DownloadWebhookEvent;
  'exchanges/ledger': ExchangeLedgerEntry;
  knowledges: KnowledgeEntry;
  marketplaces: Marketplace;
  markets: Market;
  objectives: Objective;
  snapshot: CopilotSnapshot;
  strategies: Strategy;
  'strategies/backtest': BacktestRun;
  'strategies/history': StrategyHistoryEntry;
  'strategies/hyperopt': HyperoptRun;
  'strategies/templates': StrategyTemplate;
  /**
   * Tasks are records of their own, tied to an objective by `objectiveId`.
   */
  tasks: ObjectiveTask;
  'tasks/comments': TaskComment;
  traders: Trader;
  'traders/pods/events': TraderEvent;
  trades: LedgerTrade;
  users: User;
  'users/access': AccessRecord;
}
