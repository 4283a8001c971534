import { HttpClient } from '@angular/common/http';
import { inject, signal } from '@angular/core';
import { catchError, firstValueFrom, of, tap, type Observable } from 'rxjs';
import { LoggerService } from '../../kit/logger/logger.service';
import { ANSWER_TIMEOUT } from '../backend/backend.service';
import { reasonOf } from '../backend/failure';
import { QueryService, type ServerEvent } from '../backend/query.service';
import { environment } from '../environment';
import { LostAnswers } from '../notices/lost-answers.service';
import { UserService } from '../session/user.service';
import { isSame } from './merge-edits';
import type { Sort } from './queries';

type Fields = Record<string, unknown>;

interface Written {
  updatedAt?: string;
}

type Method = 'POST' | 'PATCH' | 'DELETE';

/** What the stores of the user's records have in common. */
export abstract class SessionStore {
  protected readonly queries = inject(QueryService);
  protected readonly logger = inject(LoggerService);
  protected readonly signedIn = inject(UserService).signedIn;
  protected readonly lostAnswers = inject(LostAnswers);
  private readonly http = inject(HttpClient);
  /** The last write to each record, as long as it is under way. */
  private readonly writes = new Map<string, Promise<unknown>>();

  /** The path whose records the store keeps. */
  protected abstract readonly path: string;

  /** The order of the store's list. */
  protected readonly sort = signal<Sort>({});

  /** The stream of a server event, of the store's own path unless another one is named. */
  watch<T = unknown>(event: ServerEvent, path = this.path): Observable<T> {
    return this.queries.on<T>(path, event);
  }

  /** The same for whoever has the store. */
  watchReconnection(): Observable<unknown> {
    return this.queries.watchReconnection();
  }

  /** Sets the order when one is given, and loads everything of the path anew. */
  protected reload(sort?: Sort): Promise<void> {
    if (sort) this.sort.set(sort);
    return this.queries.refetch(this.path);
  }

  /**
   * A write over REST, sent when subscribed. Its answer is published and shown by every screen that has the record
   * open; then all of the path is loaded anew.
   */
  protected write<T>(
    method: Method,
    address: string,
    body?: object,
    publish?: (answer: T) => void,
  ): Observable<T> {
    return this.send<T>(method, address, body).pipe(
      tap((answer) => {
        publish?.(answer);
        if (method === 'PATCH') this.queries.renew([this.path, 'get', address], answer);
        void this.queries.invalidate(this.path);
      }),
    );
  }

  /**
   * Changes a record once earlier changes to it are done, from what it holds by then: a list made from the
   * record on the screen would take back what those, or another window, have written. Nothing is sent when
   * no change is left.
   */
  protected async inTurn<T extends Written>(
    id: string,
    changesOf: (current: T) => Partial<T>,
    update: (id: string, changes: Partial<T>) => Observable<T>,
  ): Promise<T> {
    const earlier = this.writes.get(id);
    const write = (async () => {
      await earlier?.catch(() => undefined); // whoever asked for it is told
      const current = await this.queries.service(this.path).get<T>(id);
      const changes = changesOf(current);
      if (!Object.keys(changes).length) return current;
      return this.lostAnswers.follow(firstValueFrom(update(id, changes)), {
        maybe: 'The connection broke before the service answered. Your changes may have been saved.',
        done: 'Your changes have been saved',
        not: 'The connection broke, and your changes were not saved. Please save them again.',
        find: async () => {
          const now = await this.queries.service(this.path).get<T>(id);
          if (!this.holds(now, changes, current)) return undefined;
          this.queries.renew([this.path, 'get', id], now);
          return now;
        },
      });
    })();
    this.writes.set(id, write);
    try {
      return await write;
    } finally {
      if (this.writes.get(id) === write) this.writes.delete(id);
    }
  }

  /** Whether a change without an answer has been stored: then everything that it was to alter is different now. */
  protected holds(now: Written, changes: object, before: Written): boolean {
    const [is, was] = [now, before] as Fields[];
    const altered = Object.entries(changes).filter(([field, value]) => !contains(was[field], value));
    return is['updatedAt'] !== was['updatedAt'] && altered.every(([field]) => !isSame(is[field], was[field]));
  }

  /** What another window has deleted before is gone, as it was to be. */
  protected send<T>(method: Method, address: string, body?: object): Observable<T> {
    const url = `${environment.api.url}/${this.path}/${address}`;
    const answer = this.http.request<T>(method, url, { body, timeout: ANSWER_TIMEOUT });
    if (method !== 'DELETE') return answer;
    return answer.pipe(
      catchError((error: unknown) => {
        if (reasonOf(error).code !== 404) throw error;
        return of({ _id: address } as T);
      }),
    );
  }
}

/** Forms send numbers as texts, texts with blanks around them, and empty what isn't stored at all. */
function contains(stored: unknown, sent: unknown): boolean {
  if (sent === undefined) return true;
  if (sent && typeof sent === 'object') {
    if (Array.isArray(sent) && sent.length !== (stored as unknown[] | undefined)?.length) return false;
    return Object.entries(sent).every(([field, value]) =>
      contains((stored as Fields | null)?.[field], value),
    );
  }
  const [one, other] = [stored ?? '', sent ?? ''];
  return String(one) === String(other).trim() || Number(one) === Number(other);
}
