/*
 * Requests the lists and the profile of the agents area and republishes them as streams. A
 * request's result goes both to its caller and into a subject, so later subscribers get the last
 * value without asking again. The chat on show is pushed in from outside and isn't fetched here.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { BehaviorSubject, of, tap, type Observable } from 'rxjs';
import { LoggerService } from '../kit/logger/logger.service';
import type { ChatSession } from './conversation/chat-session';

export interface ChatProfile {
  id: string;
  name: string;
  email: string;
  avatar?: string;
  about?: string;
}

export interface AgentConversation {
  id: string;
  agentId: string;
  messages: [];
  createdAt: string;
  updatedAt: string;
}

/** What the screens of the agents area share: the chat on show, and the user's own profile. */
@Service()
export class ChatService {
  private readonly http = inject(HttpClient);
  private readonly logger = inject(LoggerService);

  private readonly _chat = new BehaviorSubject<ChatSession | null>(null);
  /**
   * Null means not read yet, which differs from an empty list.
   */
  private readonly chats = new BehaviorSubject<unknown[] | null>(null);
  private readonly contacts = new BehaviorSubject<unknown[] | null>(null);
  private readonly profile = new BehaviorSubject<ChatProfile | null>(null);

  readonly chat$ = this._chat.asObservable();
  readonly chats$ = this.chats.asObservable();
  readonly contacts$ = this.contacts.asObservable();
  readonly profile$ = this.profile.asObservable();

  getChats(): Observable<unknown[]> {
    // The request starts on subscription, not on the call. When it fails, tap passes nothing on
    // and the stream keeps its former value.
    return this.http.get<unknown[]>('api/apps/chat/chats').pipe(tap((chats) => this.chats.next(chats)));
  }

  getContacts(): Observable<unknown[]> {
    return this.http
      .get<unknown[]>('api/apps/chat/contacts')
      .pipe(tap((contacts) => this.contacts.next(contacts)));
  }

  getProfile(): Observable<ChatProfile> {
    return this.http
      .get<ChatProfile>('api/apps/chat/profile')
      .pipe(tap((profile) => this.profile.next(profile)));
  }

  /**
   * Asks no back end: it builds an empty record whose id is the agent's own, with one timestamp
   * for both dates, and emits it synchronously.
   */
  getAgentConversation(agentId: string): Observable<AgentConversation> {
    const now = new Date().toISOString();
    const record: AgentConversation = { id: agentId, agentId, messages: [], createdAt: now, updatedAt: now };
    this.logger.debug('Loading conversation for agent:', agentId, record);
    return of(record);
  }

  showChat(chat: ChatSession | null): void {
    this._chat.next(chat);
  }

  resetChat(): void {
    this.showChat(null);
  }
}
