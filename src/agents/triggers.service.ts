/*
 * Reads trigger records from the back end, fills the gaps in them with defaults and words them for
 * display. A lookup of many ids runs one lookup per id side by side, and each of these turns its
 * own failure into null, so one unreadable record shortens the list instead of failing it.
 */
import { inject, Service } from '@angular/core';
import { catchError, defer, forkJoin, map, of, type Observable } from 'rxjs';
import { QueryService } from '../core/backend/query.service';
import { LoggerService } from '../kit/logger/logger.service';
import type { Trigger, TriggerCondition } from '../records/trigger';

/** Looks up triggers and words them. */
@Service()
export class TriggersService {
  private readonly queries = inject(QueryService);
  private readonly logger = inject(LoggerService);

  /** The trigger, or null when it could not be read. */
  getTriggerById(id: string): Observable<Trigger | null> {
    // `defer` starts a request per subscription, and an exception thrown while making it also
    // reaches `catchError`.
    return defer(() => this.queries.service('events/triggers').get<Partial<Trigger>>(id)).pipe(
      map((record) => this.mapToTrigger(record)),
      catchError((error: unknown) => {
        this.logger.warn(`Failed to fetch trigger ${id}:`, error);
        return of(null);
      }),
    );
  }

  /** Those that could be read, in the order of the ids. */
  getTriggersByIds(ids: readonly unknown[] | undefined): Observable<Trigger[]> {
    // Duplicate ids stay and are read twice.
    const known = (ids ?? []).filter((id): id is string => typeof id === 'string' && !!id);
    // `forkJoin` of an empty list completes without a value, so the empty answer is given here.
    if (!known.length) return of([]);
    return forkJoin(known.map((id) => this.getTriggerById(id))).pipe(
      map((found) => found.filter((trigger) => trigger !== null)),
    );
  }

  /**
   * An empty name or prompt counts as missing, whereas only an explicit false switches `enabled`
   * off.
   */
  mapToTrigger(record: Partial<Trigger>): Trigger {
    const { _id, description, eventTypeId, agentId, createdAt, updatedAt } = record;
    const { eventBridgeRuleName, eventBridgeRuleArn } = record;
    return {
      _id: _id!,
      name: record.name || 'Unnamed Trigger',
      description,
      prompt: record.prompt || '',
      eventTypeId: eventTypeId!,
      agentId,
      enabled: record.enabled !== false,
      conditions: record.conditions ?? [],
      eventBridgeRuleName,
      eventBridgeRuleArn,
      createdAt,
      updatedAt,
    };
  }

  getTriggerDisplayName(trigger: Trigger | string): string {
    // The id "abcdefghij" becomes "Trigger abcdefgh...".
    if (typeof trigger === 'string') return `Trigger ${trigger.slice(0, 8)}...`;
    return trigger.name || trigger.description || this.getTriggerDisplayName(trigger._id);
  }

  formatTriggerConditions(conditions: readonly TriggerCondition[] | undefined): string {
    if (!conditions?.length) return 'No conditions';
    return conditions.map(({ field, operator, value }) => `${field} ${operator} ${value}`).join(', ');
  }
}
