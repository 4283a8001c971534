import { Service, signal } from '@angular/core';
import { defer, filter, from, mergeAll, of, switchMap, take, tap, type Observable } from 'rxjs';
import type { InboxMessage } from '../../records/message';
import type { Page } from '../backend/backend.service';
import { NEWEST_MESSAGES } from '../session/first-queries';
import { CurrentValue } from '../store/current-value';
import { recordsOf } from '../store/queries';
import { SessionStore } from '../store/session-store';

/** The user's inbox: the newest messages as a stream, older ones by the page. */
@Service()
export class MessagesService extends SessionStore {
  protected readonly path = 'messages';
  private readonly list = new CurrentValue<InboxMessage[]>();

  readonly messages$ = this.list.value$.pipe(filter((list) => list !== null));

  /** Whether there is a list to show; a later failure keeps the one that is there. */
  readonly loadState = signal<'loading' | 'loaded' | 'failed'>('loading');

  constructor() {
    super();
    this.watch('missed').subscribe(() =>
      this.getAll().catch((error) => this.logger.error('Could not load the messages anew', error)),
    );
  }

  async getAll(): Promise<Observable<InboxMessage[]>> {
    if (this.loadState() === 'failed') this.loadState.set('loading');
    const publish = this.list.expect();
    const messages = this.queries.service('messages');
    try {
      publish(recordsOf(await messages.find<Page<InboxMessage>>({ query: NEWEST_MESSAGES })));
      this.loadState.set('loaded');
    } catch (error) {
      if (this.loadState() === 'loading') this.loadState.set('failed');
      throw error;
    }
    return this.messages$;
  }

  update(id: string, changes: Partial<InboxMessage>): Observable<InboxMessage> {
    return this.withList(
      () => this.send<InboxMessage>('PATCH', id, changes),
      (list, answer) => list.map((message) => (message._id === id ? answer : message)),
    );
  }

  delete(id: string): Observable<InboxMessage> {
    return this.withList(
      () => this.send<InboxMessage>('DELETE', id),
      (list) => list.filter((message) => message._id !== id),
    );
  }

  markAllAsRead(): Observable<unknown> {
    return this.withList(
      () => from(this.queries.service('messages').patch(null, { read: true })),
      (list) => list.map((message) => ({ ...message, read: true })),
    );
  }

  /** A page of the whole inbox; the stream is left alone. */
  findPage(skip: number, limit: number): Promise<Page<InboxMessage>> {
    const query = { $sort: { time: -1 }, $skip: skip, $limit: limit };
    return this.queries.service('messages').find({ query });
  }

  /**
   * Sends once there is a list, and changes the list, as it is by then, when the answer comes. Where none could be
   * read, this is what asks for it again.
   */
  private withList<T>(
    send: () => Observable<T>,
    change: (list: InboxMessage[], answer: T) => InboxMessage[],
  ): Observable<T> {
    const list$ = defer(() => (this.loadState() === 'failed' ? this.getAll() : of(this.messages$)));
    return list$.pipe(
      mergeAll(),
      take(1),
      switchMap(send),
      tap((answer) => this.list.change((list) => change(list, answer))),
    );
  }
}
