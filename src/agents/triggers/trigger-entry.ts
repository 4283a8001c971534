import type { EventType, Trigger, TriggerCondition } from '../../records/trigger';

/** A trigger in the designer; it has an `_id` once the back end keeps it. */
export interface TriggerEntry extends Omit<
  Trigger,
  '_id' | 'eventTypeId' | 'agentId' | 'createdAt' | 'updatedAt'
> {
  /** A local id until the trigger is saved. */
  id: string;
  _id?: string;
  description: string;
  /** Id of the kind of event. */
  eventType: string;
}

export interface Operator {
  word: string;
  label: string;
}

const operators = (...pairs: [word: string, label: string][]): readonly Operator[] =>
  pairs.map(([word, label]) => ({ word, label }));

export const operatorsByType: Readonly<Record<string, readonly Operator[]>> = {
  string: operators(
    ['equals', 'Equals'],
    ['not_equals', 'Not Equals'],
    ['contains', 'Contains'],
    ['not_contains', 'Does Not Contain'],
  ),
  number: operators(
    ['equals', 'Equals'],
    ['not_equals', 'Not Equals'],
    ['greater_than', 'Greater Than'],
    ['less_than', 'Less Than'],
    ['greater_than_or_equal', 'Greater Than or Equal'],
    ['less_than_or_equal', 'Less Than or Equal'],
  ),
  boolean: operators(['equals', 'Is True'], ['not_equals', 'Is False']),
};

export function operatorsFor(type: string): readonly Operator[] {
  return operatorsByType[type] ?? operatorsByType['string'];
}

/** As a card words it: the first list that holds the word decides. */
export function getOperatorLabel(word: string): string {
  const known = Object.values(operatorsByType)
    .flat()
    .find((operator) => operator.word === word);
  return known?.label.toLowerCase() ?? word;
}

export function operatorNeedsValue(word: string): boolean {
  return word !== 'exists' && word !== 'not_exists';
}

/** What a condition row holds once a field has been picked for it. */
export function rowForField(field: string, eventType: EventType | undefined): Omit<TriggerCondition, 'id'> {
  const type = eventType?.example?.[field]?.type ?? 'string';
  return {
    field,
    type,
    operator: operatorsByType[type]?.[0].word ?? 'equals',
    value: type === 'number' ? 0 : '',
  };
}

/** Rows without a field are dropped. "Is True" and "Is False" say all: both compare with true. */
export function conditionsFrom(rows: readonly Omit<TriggerCondition, 'id'>[]): TriggerCondition[] {
  return rows
    .filter(({ field }) => field)
    .map(({ field, operator, value, type }) => ({
      id: generateId(),
      field,
      operator: operator || 'equals',
      value: type === 'boolean' ? true : (value ?? ''),
      type: type || 'string',
    }));
}

export function toEntry(trigger: Trigger): TriggerEntry {
  const { _id, name, description = '', prompt, eventTypeId, enabled, conditions } = trigger;
  const { eventBridgeRuleName, eventBridgeRuleArn } = trigger;
  return {
    id: _id,
    _id,
    name,
    description,
    prompt,
    eventType: eventTypeId,
    enabled,
    conditions: conditions ?? [],
    eventBridgeRuleName,
    eventBridgeRuleArn,
  };
}

export function generateId(): string {
  return Math.random().toString(36).slice(2, 11);
}
