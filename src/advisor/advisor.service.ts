/*
 * Holds the research jobs, their messages and the chat in BehaviorSubjects that only this class
 * can write to. A read replaces what is held only if no newer read of the same thing has begun,
 * and creating or deleting a job counts as one. A refresh compares statuses before and after, and
 * fetches the messages of jobs that have just stopped. Failed reads are logged and kept in a
 * signal; failed writes reject, except in sendMessage, which turns them into a chat entry.
 */
import { inject, Service, signal } from '@angular/core';
import { BehaviorSubject, switchMap, takeWhile, timer, type Subscription } from 'rxjs';
import { TalkLines } from '../agents';
import { messageOf } from '../core/backend/failure';
import { QueryService } from '../core/backend/query.service';
import { RecordWrites } from '../core/store/record-writes.service';
import { recordsOf } from '../core/store/queries';
import { LoggerService } from '../kit/logger/logger.service';
import type { Advisor, AdvisorMessage } from '../records/advisor';
import { isoTime, isRunning } from './entries';

export type ChatKind =
  | 'user_message'
  | 'assistant_response'
  | 'error'
  | 'research_completed'
  | 'research_log'
  | 'research_logs'
  | 'research_images'
  | 'research_report';

/** An entry of the chat: made here, or from what the service has written. */
export interface AdvisorChatMessage {
  /**
   * A record's _id, or one made here from a prefix and a job's id or the time in milliseconds.
   */
  id: string;
  /** In markdown. */
  content: string;
  isMine: boolean;
  type: ChatKind;
  createdAt: string;
  advisorId?: string;
  data?: AdvisorMessage['data'];
}

export interface AdvisorConversation {
  id: string;
  messages: AdvisorChatMessage[];
}

const MESSAGES = 'advisor/messages';
const PERIOD = 5000;
/**
 * Started, sources and analysis all fold into research_log, which is another kind than
 * research_logs. A type without a row becomes assistant_response.
 */
const KINDS: Readonly<Record<string, ChatKind>> = {
  research_completed: 'research_completed',
  research_logs: 'research_logs',
  research_images: 'research_images',
  research_report: 'research_report',
  research_log: 'research_log',
  research_started: 'research_log',
  research_sources: 'research_log',
  research_analysis: 'research_log',
};

/** Questions on which the service works by itself, and what it writes about them. */
@Service()
export class AdvisorService {
  private readonly queries = inject(QueryService);
  private readonly logger = inject(LoggerService);
  private readonly records = inject(RecordWrites);

  /**
   * Each change passes on a new array instead of altering the old one; signals made from it
   * compare by reference and would miss a change in place.
   */
  private readonly jobs = new BehaviorSubject<Advisor[]>([]);
  private readonly messages = new BehaviorSubject<AdvisorMessage[]>([]);
  private readonly loading = new BehaviorSubject(false);
  private readonly talk = new BehaviorSubject(emptyConversation());
  private poll?: Subscription;
  /** The number of the newest read of the jobs, and of each job's messages: older answers come too late. */
  private readonly reads = new Map<string, number>();

  readonly advisors$ = this.jobs.asObservable();
  /** Of all jobs that have been looked at. */
  readonly messages$ = this.messages.asObservable();
  readonly isLoading$ = this.loading.asObservable();
  readonly conversation$ = this.talk.asObservable();
  /** Why the jobs could not be loaded; what was there before is kept. */
  readonly failure = signal('');
  /** The same for what was found. */
  readonly messagesFailure = signal('');

  constructor() {
    // Reads again only while a failure to load the jobs stands; one that concerns messages does
    // not count.
    inject(TalkLines).back$.subscribe(() => {
      if (this.failure()) void this.refreshAdvisors();
    });
  }

  async loadAdvisors(): Promise<Advisor[]> {
    this.loading.next(true);
    try {
      return await this.refreshAdvisors();
    } finally {
      this.loading.next(false);
    }
  }

  /** The same in the background. */
  async refreshAdvisors(): Promise<Advisor[]> {
    // Taken before the request goes out, so that the order of asking decides, not the order of the
    // answers.
    const isNewest = this.begin('jobs');
    try {
      const jobs = recordsOf<Advisor>(await this.queries.service('advisor').find());
      if (isNewest()) {
        // Must be collected before the new list is set, as the old statuses are gone afterwards.
        const running = new Set(this.jobs.value.filter(isRunning).map(({ _id }) => _id));
        this.jobs.next(jobs);
        this.failure.set('');
        // The last words come with the end of the work.
        for (const job of jobs) if (running.has(job._id) && !isRunning(job)) void this.loadMessages(job._id);
      }
      // An outdated answer still goes to its caller, though it is not published. After a failure
      // the caller gets an empty list, while the jobs held stay.
      return jobs;
    } catch (error) {
      this.logger.error('The research sessions could not be loaded', error);
      if (isNewest()) this.failure.set(messageOf(error));
      return [];
    }
  }

  loadAllMessages(): Promise<AdvisorMessage[]> {
    return this.read({}, () => []);
  }

  /**
   * Swaps the messages of this job only. The others stay in front of the new ones, so the whole
   * list is not in order of time.
   */
  loadMessages(advisorId: string): Promise<AdvisorMessage[]> {
    return this.read({ advisorId }, (known) => known.filter((message) => message.advisorId !== advisorId));
  }

  /** Follows what is written about a job as long as it runs. */
  startMessageRefresh(advisorId: string): void {
    // Comes before the check, so asking to follow a job that has ended also stops the one followed
    // before.
    this.stopMessageRefresh();
    // Looks at the jobs held here, so following ends only after something has refreshed them. An
    // unknown id counts as not running.
    const goesOn = () => this.jobs.value.some((job) => job._id === advisorId && isRunning(job));
    if (!goesOn()) return;
    // Reads at once, then every five seconds. takeWhile stands first so that no read starts for a
    // job that has ended. switchMap lets go of a slow read, but its promise runs on, and the
    // numbering in `read` decides whether its answer counts.
    this.poll = timer(0, PERIOD)
      .pipe(
        takeWhile(goesOn),
        switchMap(() => this.loadMessages(advisorId)),
      )
      .subscribe();
  }

  stopMessageRefresh(): void {
    this.poll?.unsubscribe();
    this.poll = undefined;
  }

  /**
   * Puts the job at the head of the list without reading it again. On failure it adds an error
   * entry and still rejects, so callers must handle that.
   */
  async createAdvisor(query: string): Promise<Advisor> {
    this.loading.next(true);
    try {
      const job = await this.records.create<Advisor>('advisor', { query }, 'research', { done: 'started' });
      this.begin('jobs'); // a list that was asked for before lacks it
      this.jobs.next([job, ...this.jobs.value.filter(({ _id }) => _id !== job._id)]);
      const content = `🚀 Started research: "${query}" (Status: ${job.status})`;
      this.say(`advisor_${job._id}`, 'assistant_response', content, isoTime(job.createdAt));
      return job;
    } catch (error) {
      this.logger.error('The research could not be started', error);
      this.say(`error_${Date.now()}`, 'error', `❌ Failed to start research: ${messageOf(error)}`);
      throw error;
    } finally {
      this.loading.next(false);
    }
  }

  /** Never rejects: a failure is the entry that it resolves with. */
  async sendMessage({ message }: { message: string }): Promise<AdvisorChatMessage> {
    this.addMessage({
      id: `msg_${Date.now()}`,
      content: message,
      isMine: true,
      type: 'user_message',
      createdAt: isoTime(),
    });
    try {
      // By now createAdvisor has added an entry of its own; the one below follows it, and likewise
      // after a failure.
      const { _id, status } = await this.createAdvisor(message);
      const content = `🚀 Processing your request: "${message}"\n\nResearch session started with ID: ${_id}\nStatus: ${status}`;
      return this.say(`advisor_response_${Date.now()}`, 'assistant_response', content);
    } catch (error) {
      const content = `❌ Failed to process your request: ${messageOf(error)}\n\nPlease try again or contact support if the issue persists.`;
      return this.say(`error_response_${Date.now()}`, 'error', content);
    }
  }

  async deleteAdvisor(id: string): Promise<unknown> {
    // A refusal rejects here, before the list is touched.
    const answer = await this.queries.service('advisor').remove(id);
    this.begin('jobs'); // a list that was asked for before still has it
    this.jobs.next(this.jobs.value.filter(({ _id }) => _id !== id));
    return answer;
  }

  convertToDisplayMessages(messages: readonly AdvisorMessage[]): AdvisorChatMessage[] {
    return messages.map(({ _id, message, type, createdAt, advisorId, data }) => ({
      id: _id,
      content: message,
      isMine: false,
      type: this.mapMessageType(type),
      createdAt: isoTime(createdAt),
      advisorId,
      data,
    }));
  }

  /**
   * hasOwn keeps inherited names out: 'constructor' would otherwise find a function instead of the
   * fallback.
   */
  mapMessageType(type = ''): ChatKind {
    return Object.hasOwn(KINDS, type) ? KINDS[type] : 'assistant_response';
  }

  addMessage(message: AdvisorChatMessage): void {
    const { id, messages } = this.talk.value;
    this.talk.next({ id, messages: [...messages, message] });
  }

  clearConversation(): void {
    this.talk.next(emptyConversation());
  }

  private say(id: string, type: ChatKind, content: string, createdAt = isoTime()): AdvisorChatMessage {
    const message = { id, type, content, createdAt, isMine: false };
    this.addMessage(message);
    return message;
  }

  private async read(
    about: { advisorId?: string },
    keep: (known: AdvisorMessage[]) => AdvisorMessage[],
  ): Promise<AdvisorMessage[]> {
    // Numbered for each job, so reads of different jobs do not outdate each other. Without an id
    // the key ends in "undefined" and belongs to the read of all.
    const isNewest = this.begin(`messages ${about.advisorId}`);
    const query = { ...about, $sort: { createdAt: 1 }, $limit: 1000 };
    try {
      const messages = recordsOf<AdvisorMessage>(await this.queries.service(MESSAGES).find({ query }));
      // `keep` gets what is held after the wait, so messages of other jobs that came meanwhile are
      // not lost.
      if (isNewest()) this.messages.next([...keep(this.messages.value), ...messages]);
      this.messagesFailure.set('');
      return messages;
    } catch (error) {
      this.logger.error('The messages of the research could not be loaded', error);
      this.messagesFailure.set(messageOf(error));
      return [];
    }
  }

  /**
   * Counts up under the key and returns a test for still being the latest. If reads 1 and 2 are
   * under way and 1 answers last, its test is false. Called for its effect alone, it outdates
   * whatever is under way.
   */
  private begin(read: string): () => boolean {
    const number = (this.reads.get(read) ?? 0) + 1;
    this.reads.set(read, number);
    return () => this.reads.get(read) === number;
  }
}

function emptyConversation(): AdvisorConversation {
  return { id: `advisor_conversation_${Date.now()}`, messages: [] };
}
