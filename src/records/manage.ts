/** One call of an AI model, as the service has counted it. */
export interface TokenUsage {
  _id: string;
  /** As its provider names it. */
  model?: string;
  /** The part of the service that made the call. */
  source?: string;
  /** On whose behalf it ran. */
  userId: string;
  inputTokens?: number;
  outputTokens?: number;
  totalTokens?: number;
  /** Milliseconds. */
  responseTime?: number;
  toolCalls?: number;
  createdAt: string;
}

/** A change that a user has made. */
export interface UserEvent {
  _id: string;
  userId: string;
  /** "created", "patched", "updated" or "removed". */
  event: string;
  /** The path of what was changed, such as "traders". */
  service: string;
  resourceId?: string;
  createdAt: string;
}
