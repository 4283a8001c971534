import { computed, signal } from '@angular/core';
import { Subscription } from 'rxjs';
import { messageOf } from '../core/backend/failure';
import type { ResearchSession, ResearchSessionEvent } from '../records/research';
import type { ResearchMessage, ResearchService } from './research.service';
import {
  afterEvent,
  afterReading,
  isSettled,
  said,
  shownSession,
  type SessionView,
  type ShownSession,
} from './session-events';

/** Whoever hears nothing for so long waits no more. */
export const STUCK_TIMEOUT_MS = 120_000;
const NOTHING: SessionView = { session: null, messages: [], isLoading: false, isSendingChat: false };

/**
 * One research session while it is open, or a new one before it has begun. Each has its own object, so that an answer
 * that comes after the user has moved on finds nobody.
 */
export class OpenSession {
  private readonly state = signal(NOTHING);
  readonly view = this.state.asReadonly();
  readonly isBusy = computed(() => this.view().isLoading || this.view().isSendingChat);
  readonly selectedId = signal<string | undefined>(undefined);
  /** While a strategy is taken out, no other one opens by itself. */
  readonly isArchiving = signal(false);

  private readonly following = new Subscription();
  private patience?: ReturnType<typeof setTimeout>;
  /** What was told before the session's own id was known. */
  private readonly early: ResearchSessionEvent[] = [];

  constructor(
    private readonly research: ResearchService,
    start: Partial<SessionView> = {},
  ) {
    this.state.set({ ...NOTHING, ...start });
    this.following.add(research.watch$().subscribe((event) => this.hear(event)));
    this.following.add(research.back$.subscribe(() => this.refresh())); // what was said meanwhile has reached nobody
    this.following.add(() => clearTimeout(this.patience));
  }

  leave(): void {
    this.following.unsubscribe();
  }

  /** Shows the session as it is stored, with its talk. */
  async read(): Promise<void> {
    const { _id } = this.view().session!;
    const meanwhile = {}; // may or may not be in the answer
    const listening = this.research.watch$(_id).subscribe((event) => Object.assign(meanwhile, event));
    try {
      const [record, talk] = await Promise.all([
        this.research.get(_id),
        this.research.loadConversations(_id).catch(() => []),
      ]);
      this.change((view) => afterReading(view, { ...record, ...meanwhile }, talk));
    } finally {
      listening.unsubscribe();
    }
  }

  /** Begins with a first request; tells whether it was taken. */
  async begin(text: string, create: () => Promise<ResearchSession>): Promise<boolean> {
    this.say(said('user', text), { isLoading: true });
    try {
      const session = { ...shownSession(await create()), prompt: text, currentStep: 'Starting…' };
      this.change((view) => ({ ...view, session }));
      this.early.splice(0).forEach((event) => this.hear(event));
      return true;
    } catch (error) {
      this.stop(`Failed to start research: ${messageOf(error, JSON.stringify(error))}`);
      return false;
    }
  }

  /** Says something more; tells whether it has arrived. */
  async send(text: string): Promise<boolean> {
    const { session, isCancelled } = this.view();
    this.say(said('user', text), { isSendingChat: true, isCancelled: false });
    try {
      await this.research.sendMessage(session!._id, text);
      if (isCancelled) this.refresh(); // the run may still be under way
      return true;
    } catch (error) {
      this.stop(`Error: ${messageOf(error, 'Could not reach agent')}`);
      return false;
    }
  }

  /** Stops waiting, until the user says something more. The service goes on, and what it tells is still shown. */
  cancel(): void {
    const { session } = this.view();
    const isRunning = session && !isSettled(session.status);
    this.stop('Loading cancelled. You can send a new message to retry.', {
      session: isRunning ? { ...session, status: 'failed', error: 'Aborted by user' } : session,
      isCancelled: true,
    });
  }

  /** What the user has chosen stays where none is known to be the best. */
  selectBest(): void {
    const { comparison, strategies = [] } = this.view().session ?? {};
    const best = strategies.find(({ strategyId }) => strategyId === comparison?.bestStrategyId);
    if (best) this.selectedId.set(best.strategyId);
  }

  async removeStrategy(strategyId: string): Promise<void> {
    const without = (session: ShownSession) => ({
      ...session,
      strategies: session.strategies.filter((strategy) => strategy.strategyId !== strategyId),
    });
    const { _id, strategies } = without(this.view().session!);
    await this.research.patch(_id, { strategies });
    this.change((view) => ({ ...view, session: without(view.session!) }));
  }

  private hear(event: ResearchSessionEvent): void {
    const { session, isCancelled } = this.view();
    if (!session) this.early.push(event);
    if (event._id !== session?._id) return;
    // Where nothing is awaited, somebody has said something in another window.
    if (isSettled(session.status) && !this.isBusy() && !isCancelled) this.refresh();
    this.change((view) => afterEvent(view, event));
    if (event.status === 'completed' && !this.isArchiving()) this.selectBest();
  }

  private refresh(): void {
    if (this.view().session) this.read().catch(() => undefined); // the next sign or connection is another chance
  }

  private stop(reason: string, change: Partial<SessionView> = {}): void {
    this.say(said('assistant', reason), { isLoading: false, isSendingChat: false, ...change });
  }

  private say(message: ResearchMessage, change: Partial<SessionView>): void {
    this.change((view) => ({ ...view, ...change, messages: [...view.messages, message] }));
  }

  private change(next: (view: SessionView) => SessionView): void {
    if (this.following.closed) return;
    this.state.update(next);
    clearTimeout(this.patience);
    if (this.view().session && this.isBusy())
      this.patience = setTimeout(() => this.cancel(), STUCK_TIMEOUT_MS);
  }
}
