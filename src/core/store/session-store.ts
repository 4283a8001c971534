import { HttpClient } from '@angular/common/http';
import { inject, signal } from '@angular/core';
import { catchError, defer, delay, firstValueFrom, of, tap, type Observable } from 'rxjs';
import { LoggerService } from '../../kit/logger/logger.service';
import { ANSWER_TIMEOUT } from '../backend/backend.service';
import { reasonOf } from '../backend/failure';
import { QueryService, type ServerEvent } from '../backend/query.service';
import { environment } from '../environment';
import { UserService } from '../session/user.service';
import type { Sort } from './queries';
import { RecordWrites } from './record-writes.service';

type Method = 'POST' | 'PATCH' | 'DELETE';

/** What the stores of the user's records have in common. */
export abstract class SessionStore {
  protected readonly queries = inject(QueryService);
  protected readonly logger = inject(LoggerService);
  protected readonly signedIn = inject(UserService).signedIn;
  protected readonly records = inject(RecordWrites);
  private readonly http = inject(HttpClient);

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
   * open, before whoever waits for it goes on; then all of the path is loaded anew.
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
      delay(0), // the cache tells screens with the next task
    );
  }

  /** Adds a record over REST when subscribed; `what` is the user's word for it. */
  protected add<T extends { _id: string }>(data: object, what: string): Observable<T> {
    const send = (sent: object) => firstValueFrom(this.send<T>('POST', '', sent));
    return defer(() => this.records.create<T>(this.path, data, what, { send }));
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
