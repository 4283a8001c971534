/*
 * Holds the fixed choices and advice for setting up an agent, as plain data without logic. The
 * capability labels are tied to their field names by a type, so text and field stay together.
 */
import type { Agent } from '../../records/agent';

/**
 * A field name outside this union is a compile error in CAPABILITIES. The reverse isn't checked: a
 * new member here compiles without a label there.
 */
export type Capability = 'memory' | 'coding' | 'autonomously' | 'collaboration';

/**
 * Typed by the record's own role, so these values must stay assignable to it when that type
 * changes.
 */
export const ROLES: readonly Agent['role'][] = ['Assistant', 'Criticizer', 'Researcher'];

export const CAPABILITIES: readonly { field: Capability; label: string }[] = [
  { field: 'memory', label: 'It has a persistent memory storage across conversations' },
  {
    field: 'coding',
    label: 'It can solve complex mathematical and logical problems with customized coding scripts',
  },
  { field: 'autonomously', label: 'It should run autonomously without any human intervention' },
  {
    field: 'collaboration',
    label: 'It should be able to interact with other agents in a collaborative way',
  },
];

export const RECOMMENDATIONS: readonly { title: string; text: string }[] = [
  {
    title: 'Enable Memory',
    text: 'Persistent memory helps agents maintain context across conversations and improves performance over time.',
  },
  {
    title: 'Add Collaborators',
    text: 'Multi-agent collaboration can handle complex tasks more effectively by leveraging specialized skills.',
  },
  {
    title: 'Configure Actions',
    text: "Limit actions to only what's necessary for the agent's role to improve security and performance.",
  },
  { title: 'Templates', text: 'Use pre-built templates as starting points for common agent types.' },
  { title: 'Testing', text: 'Start with basic capabilities and gradually add complexity.' },
  { title: 'Performance', text: 'Monitor agent responses and adjust instructions as needed.' },
];
