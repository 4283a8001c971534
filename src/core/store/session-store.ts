import { HttpClient } from '@angular/common/http';
import { inject, signal } from '@angular/core';
import { firstValueFrom, tap, type Observable } from 'rxjs';
import { LoggerService } from '../../kit/logger/logger.service';
import { QueryService, type ServerEvent } from '../backend/query.service';
import { environment } from '../environment';
import { UserService } from '../session/user.service';
import type { Sort } from './queries';

type Method = 'POST' | 'PATCH' | 'DELETE';

/** What the stores of the user's records have in common. */
export abstract class SessionStore {
  protected readonly queries = inject(QueryService);
  protected readonly logger = inject(LoggerService);
  protected readonly signedIn = inject(UserService).signedIn;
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
  protected async inTurn<T extends object>(
    id: string,
    changesOf: (current: T) => Partial<T>,
    update: (id: string, changes: Partial<T>) => Observable<T>,
  ): Promise<T> {
    const earlier = this.writes.get(id);
    const write = (async () => {
      await earlier?.catch(() => undefined); // whoever asked for it is told
      const current = await this.queries.service(this.path).get<T>(id);
      const changes = changesOf(current);
      return Object.keys(changes).length ? firstValueFrom(update(id, changes)) : current;
    })();
    this.writes.set(id, write);
    try {
      return await write;
    } finally {
      if (this.writes.get(id) === write) this.writes.delete(id);
    }
  }

  protected send<T>(method: Method, address: string, body?: object): Observable<T> {
    return this.http.request<T>(method, `${environment.api.url}/${this.path}/${address}`, { body });
  }
}
