export type TaskState = 'created' | 'assigned' | 'in_progress' | 'in_review' | 'completed' | 'failed';
export type TaskPriority = 'low' | 'medium' | 'high' | 'urgent';

/** What a user wants to reach, in plain words, and what the back end has made of it. */
export interface Objective {
  _id: string;
  /** As the user has typed it. */
  description: string;
  title: string;
  objective: string;
  /** Name of an icon. */
  icon?: string;
  /** Only in lists, where the client puts them. */
  tasks?: ObjectiveTask[];
}

/** A user or an agent, as the author of a task or among those who work on it. */
export interface TaskAssignee {
  type: 'user' | 'agent';
  userId?: string;
  agentId?: string;
  name?: string;
}

export interface ObjectiveTask {
  _id: string;
  objectiveId: string;
  title: string;
  description?: string;
  state: TaskState;
  priority?: TaskPriority | null;
  author?: TaskAssignee;
  assignees?: TaskAssignee[];
  /** Ids of the tasks that have to be done before. */
  dependencies?: string[];
  /** What agents are told and what they have found out; nothing that a user edits. */
  context?: Record<string, unknown>;
  output?: Record<string, unknown>;
  /** When it is due. */
  expiresAt?: string | null;
  createdAt?: string;
  updatedAt?: string;
}

export interface TaskComment {
  _id: string;
  taskId: string;
  content: string;
  author: TaskAssignee;
  createdAt: string;
}

export function isSameAssignee(one: TaskAssignee, other: TaskAssignee): boolean {
  if (one.type !== other.type) return false;
  return one.type === 'user' ? one.userId === other.userId : one.agentId === other.agentId;
}
