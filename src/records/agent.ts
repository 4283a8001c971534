/** What works with another agent, and how. */
export interface AgentCollaborator {
  /** The collaborating agent's id. */
  _id: string;
  /** Its name when it was added. */
  name: string;
  instructions: string;
  memoryType: 'shared' | 'private';
}

export interface Agent {
  _id: string;
  name: string;
  role: string;
  description: string;
  /** The agent's prompt. */
  instruction: string;
  memory: boolean;
  coding: boolean;
  /** Only an autonomous agent keeps triggers. */
  autonomously: boolean;
  collaboration: { enabled: boolean; agents: AgentCollaborator[] };
  /** Ids of the extensions that the agent may use. */
  actions: string[];
  triggers: string[];
}

/** What a new agent has besides its name: the screens rely on every field. */
export const BLANK_AGENT: Omit<Agent, '_id' | 'name'> = {
  role: 'assistant',
  description: '',
  instruction: '',
  memory: false,
  coding: false,
  autonomously: false,
  collaboration: { enabled: false, agents: [] },
  actions: [],
  triggers: [],
};

export type AgentTemplate = Omit<Agent, 'actions' | 'triggers'>;

/** An action that can be given to the agent in the designer. */
export interface AllowedAction {
  _id: string;
  label: string;
  enabled: boolean;
}

/** Actions by the title of their group. */
export type AllowedActions = ReadonlyMap<string, readonly AllowedAction[]>;

export interface AgentSession {
  _id: string;
  /** What messages refer to. */
  sessionId: string;
  status: 'ACTIVE' | 'ENDED' | 'EXPIRED';
  agentId: string;
  /** Every value is text. */
  metadata: Record<string, string>;
  name?: string;
  userId: string;
  prompt?: string;
  createdAt: string;
  updatedAt: string;
}

/** How each is called and coloured in a chat stands in `src/agents/conversation/chat-session.ts`. */
export type ConversationMessageType =
  | 'user_message'
  | 'final_response'
  | 'answer'
  | 'response'
  | 'thinking'
  | 'tool_usage'
  | 'tool_call'
  | 'tool_response'
  | 'tool_result'
  | 'model_output'
  | 'debug_request'
  | 'debug_response'
  | 'system_prompt'
  | 'error';

export interface ConversationMessage {
  _id: string;
  /** The session's `sessionId`, not its `_id`. */
  sessionId: string;
  agentId: string;
  text: string;
  /** "user", or anything else for the agent. */
  role: string;
  type?: ConversationMessageType;
  trace?: { rationale: string[]; toolCalls: unknown[] };
  createdAt: string;
}

export interface ConversationEvent {
  type: string;
  data?: ConversationMessage;
  /** When it arrived. */
  timestamp: string;
  eventNumber: number;
}
