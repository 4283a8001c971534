/** A kind of event that the back end can raise. */
export interface EventType {
  _id: string;
  service: string;
  event: string;
  /** The fields of the event's data. */
  example?: Record<string, { type: string; description: string }>;
  enabled: boolean;
}

export interface TriggerCondition {
  id: string;
  field: string;
  type: string;
  operator: string;
  value: string | number | boolean;
}

/** Lets an autonomous agent act when an event of one kind meets all conditions. */
export interface Trigger {
  _id: string;
  name: string;
  description?: string;
  prompt: string;
  eventTypeId: string;
  enabled: boolean;
  conditions: TriggerCondition[];
  eventBridgeRuleName?: string;
  eventBridgeRuleArn?: string;
  agentId?: string;
  createdAt?: string;
  updatedAt?: string;
}
