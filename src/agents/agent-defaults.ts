/*
 * Supplies defaults for agents, all drawn from BLANK_AGENT, and a fixed set of templates. A stored
 * agent keeps its id and has gaps filled, whereas the fields for a new one are picked one by one
 * and leave the id out.
 */
import { BLANK_AGENT, type Agent, type AgentTemplate } from '../records/agent';

/** An agent for which nothing has been chosen yet. */
export function blankAgent(): Agent {
  // The copy is shallow, so nested objects are shared between blank agents and should be replaced,
  // not changed in place.
  return { _id: '', name: '', ...BLANK_AGENT };
}

/** A stored agent with every field, on which the screens rely. */
export function wholeAgent(agent: Partial<Agent>): Agent {
  // The order matters: stored values come last and win, and a default stands where the key is
  // absent.
  return { ...blankAgent(), ...agent };
}

/** The fields of a new agent, with a default for each that is missing. */
export function newAgentFields(given: Partial<Agent>): Omit<Agent, '_id'> {
  // Takes the blank id out, so that blank holds defaults for the remaining fields alone.
  const { _id, ...blank } = blankAgent();
  // Texts use || so that an empty one gets the default, while the rest use ?? so that a chosen
  // false survives. Given { name: '', memory: false }, the name is the blank one and memory stays
  // false.
  return {
    name: given.name || blank.name,
    role: given.role || blank.role,
    description: given.description || blank.description,
    instruction: given.instruction || blank.instruction,
    memory: given.memory ?? blank.memory,
    coding: given.coding ?? blank.coding,
    autonomously: given.autonomously ?? blank.autonomously,
    collaboration: given.collaboration ?? blank.collaboration,
    actions: given.actions ?? blank.actions,
    triggers: given.triggers ?? blank.triggers,
  };
}

/**
 * The templates name no actions or triggers; newAgentFields fills both from the blank agent when
 * handed one.
 */
export const AgentTemplates: readonly AgentTemplate[] = [
  {
    _id: 'template-assistant-1',
    name: 'Trading Assistant',
    role: 'Assistant',
    description: 'Helps with general trading tasks and queries',
    instruction:
      'A helpful assistant that can answer questions about trading strategies, market analysis, and provide general guidance.',
    memory: true,
    coding: false,
    autonomously: false,
    collaboration: { enabled: false, agents: [] },
  },
  {
    _id: 'template-researcher-1',
    name: 'Market Researcher',
    role: 'Researcher',
    description: 'Conducts market research and analysis',
    instruction:
      'Specialized in conducting comprehensive market research, analyzing trends, and generating detailed reports.',
    memory: true,
    coding: true,
    autonomously: true,
    collaboration: { enabled: true, agents: [] },
  },
  {
    _id: 'template-criticizer-1',
    name: 'Risk Assessor',
    role: 'Criticizer',
    description: 'Evaluates and critiques trading strategies',
    instruction:
      'Provides critical analysis of trading strategies, identifies potential risks, and suggests improvements.',
    memory: true,
    coding: false,
    autonomously: false,
    collaboration: { enabled: true, agents: [] },
  },
];
