import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { filter, from, map, ReplaySubject, switchMap, take, tap, type Observable } from 'rxjs';
import type { Page } from '../backend/backend.service';
import { QueryService, type ServerEvent } from '../backend/query.service';
import { environment } from '../environment';
import { SessionEnd } from '../session/session-end';

export interface InboxMessage {
  _id: string;
  title: string;
  /** May hold markup. */
  description?: string;
  read: boolean;
  time: string;
  link?: string;
  /** Whether the link leads to a page of the client. */
  useRouter?: boolean;
  icon?: string;
  image?: string;
}

const NEWEST = { $sort: { time: -1 }, $limit: 20 };

/** The user's inbox: the newest messages as a stream, older ones by the page. */
@Service()
export class MessagesService {
  private readonly http = inject(HttpClient);
  private readonly queries = inject(QueryService);
  /** Null between two sessions. */
  private readonly messages = new ReplaySubject<InboxMessage[] | null>(1);

  readonly messages$ = this.messages.pipe(filter((list) => list !== null));

  constructor() {
    inject(SessionEnd).ended$.subscribe(() => this.messages.next(null));
  }

  async getAll(): Promise<Observable<InboxMessage[]>> {
    const { data } = await this.queries.service('messages').find<Page<InboxMessage>>({ query: NEWEST });
    this.messages.next(data);
    return this.messages$;
  }

  update(id: string, changes: Partial<InboxMessage>): Observable<InboxMessage> {
    return this.write(
      () => this.http.patch<InboxMessage>(this.addressOf(id), changes),
      (list, answer) => list.map((message) => (message._id === id ? answer : message)),
    );
  }

  delete(id: string): Observable<InboxMessage> {
    return this.write(
      () => this.http.delete<InboxMessage>(this.addressOf(id)),
      (list) => list.filter((message) => message._id !== id),
    );
  }

  markAllAsRead(): Observable<unknown> {
    return this.write(
      () => from(this.queries.service('messages').patch(null, { read: true })),
      (list) => list.map((message) => ({ ...message, read: true })),
    );
  }

  /** A page of the whole inbox; the stream is left alone. */
  findPage(skip: number, limit: number): Promise<Page<InboxMessage>> {
    const query = { $sort: { time: -1 }, $skip: skip, $limit: limit };
    return this.queries.service('messages').find({ query });
  }

  watch<T = InboxMessage>(event: ServerEvent, path = 'messages'): Observable<T> {
    return this.queries.on<T>(path, event);
  }

  /** Waits for the list, sends, and applies the answer to the list as it is by then. */
  private write<T>(
    send: () => Observable<T>,
    change: (list: InboxMessage[], answer: T) => InboxMessage[],
  ): Observable<T> {
    return this.messages$.pipe(
      take(1),
      switchMap(send),
      switchMap((answer) =>
        this.messages$.pipe(
          take(1),
          tap((list) => this.messages.next(change(list, answer))),
          map(() => answer),
        ),
      ),
    );
  }

  private addressOf(id: string): string {
    return `${environment.api.url}/messages/${id}`;
  }
}
