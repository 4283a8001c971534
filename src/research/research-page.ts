import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Subscription } from 'rxjs';
import { messageOf } from '../core/backend/failure';
import { NoticesService } from '../core/notices/notices.service';
import { recordsOf } from '../core/store/queries';
import { LoggerService } from '../kit/logger/logger.service';
import type { ResearchSession, ResearchSessionEvent, ResearchStrategy } from '../records/research';
import { ResearchSettings } from './research-settings';
import { ResearchService, type ResearchMessage } from './research.service';
import {
  afterEvent,
  isSettled,
  said,
  shownSession,
  type SessionView,
  type ShownSession,
} from './session-events';
import { store } from './settings/run-settings';
import { pickSuggestions } from './suggestions';

/** Whoever hears nothing for so long waits no more. */
export const STUCK_TIMEOUT_MS = 120_000;
/** A session that has not changed for so long has come to a halt. */
export const STALE_SESSION_MS = 300_000;
const ACTIVE_KEY = 'research.activeSessionId';
const LONGEST_NAME = 35;
/** A session that goes on while it is read is read again, but not for ever. */
const MOST_READINGS = 4;

const EMPTY: SessionView = { session: null, messages: [], isLoading: false, isSendingChat: false };

/** The user's research sessions, of which one is shown and followed. */
@Service({ autoProvided: false })
export class ResearchPage {
  private readonly research = inject(ResearchService);
  private readonly settings = inject(ResearchSettings);
  private readonly notices = inject(NoticesService);
  private readonly logger = inject(LoggerService);

  readonly defaultSuggestions = pickSuggestions();
  readonly sessions = signal<readonly ShownSession[]>([]);
  readonly isLoadingSessions = signal(false);
  readonly sessionsFailed = signal(false);
  private readonly view = signal(EMPTY);
  readonly session = computed(() => this.view().session);
  readonly messages = computed(() => this.view().messages);
  readonly isLoading = computed(() => this.view().isLoading);
  readonly isSendingChat = computed(() => this.view().isSendingChat);
  readonly isBusy = computed(() => this.isLoading() || this.isSendingChat());
  /** A session is being opened; the one before stays in sight. */
  readonly isOpening = signal(false);
  readonly promptInput = signal('');
  readonly suggestions = computed(() => {
    const own = this.session()?.suggestions;
    return own?.length ? own : this.defaultSuggestions;
  });
  readonly canSend = computed(
    () =>
      !this.isBusy() &&
      (!!this.session() || (!!this.settings.selectedTraderId() && !!this.settings.selectedExchangeId())),
  );

  private readonly selectedId = signal<string | null>(null);
  /** The strategy whose report is open, as it is by now. */
  readonly selectedStrategy = computed(
    () => this.session()?.strategies.find(({ strategyId }) => strategyId === this.selectedId()) ?? null,
  );
  /** While a strategy is taken out, no other one opens by itself. */
  readonly isArchiving = signal(false);

  /** Counts the moves between sessions: what belongs to an earlier one comes too late. */
  private move = 0;
  private watcher?: Subscription;
  private stuckTimer?: ReturnType<typeof setTimeout>;
  private isReading = false;
  private heardWhileReading = false;

  constructor() {
    const { research } = this;
    research
      .watch$()
      .pipe(takeUntilDestroyed())
      .subscribe((event) => this.renewEntry(event));
    research
      .created$()
      .pipe(takeUntilDestroyed())
      .subscribe((record) => this.addEntry(record));
    research
      .removed$()
      .pipe(takeUntilDestroyed())
      .subscribe(({ _id }) => this.dropEntry(_id));
    research.back$.pipe(takeUntilDestroyed()).subscribe(() => {
      if (this.sessionsFailed()) void this.loadSessions();
      // What was said meanwhile has reached nobody.
      if (this.isReading) this.heardWhileReading = true;
      else if (this.watcher) void this.refresh();
    });
    inject(DestroyRef).onDestroy(() => this.leave());
  }

  async loadSessions(): Promise<void> {
    const { move } = this;
    this.isLoadingSessions.set(true);
    try {
      const sessions = recordsOf(await this.research.find()).map(shownSession);
      this.sessions.set(sessions);
      this.sessionsFailed.set(false);
      const last = sessions.find(({ _id }) => _id === localStorage.getItem(ACTIVE_KEY)) ?? sessions.at(0);
      // Who has begun a new one meanwhile stays there.
      if (last && move === this.move && !this.messages().length) await this.loadSession(last._id);
    } catch (error) {
      this.sessionsFailed.set(true);
      this.logger.error('Failed to load research sessions', error);
    } finally {
      this.isLoadingSessions.set(false);
    }
  }

  async switchToSession(id: string): Promise<void> {
    if (id !== this.session()?._id || this.isOpening()) await this.loadSession(id);
  }

  async loadSession(id: string): Promise<void> {
    const before = this.session();
    const move = this.leave();
    this.isOpening.set(true);
    this.watch(id);
    try {
      if (!(await this.read(id, move))) return;
      this.selectBest();
      store(ACTIVE_KEY, id);
    } catch (error) {
      if (move !== this.move) return;
      this.notices.failed('The session could not be opened', error);
      if (before) this.watch(before._id);
    } finally {
      if (move === this.move) this.isOpening.set(false);
    }
  }

  createNewSession(): void {
    this.leave();
    this.isOpening.set(false);
    this.view.set(EMPTY);
    this.selectedId.set(null);
    localStorage.removeItem(ACTIVE_KEY);
  }

  async deleteSession(id: string, event: Event): Promise<void> {
    event.stopPropagation(); // the click would open the session
    try {
      await this.research.remove(id);
      this.dropEntry(id);
    } catch (error) {
      this.logger.error('Failed to delete research session', error);
    }
  }

  getSessionDisplayName({ prompt = '' }: Pick<Partial<ResearchSession>, 'prompt'>): string {
    return prompt.length > LONGEST_NAME ? `${prompt.slice(0, LONGEST_NAME)}…` : prompt;
  }

  /** Sends what stands in the box: to the session that is shown, or as the request for a new one. */
  handleSend(): Promise<void> {
    return isSettled(this.session()?.status) ? this.sendFollowUp() : this.sendPrompt();
  }

  async sendPrompt(): Promise<void> {
    const text = this.promptInput().trim();
    const [traderId, exchangeId] = [this.settings.selectedTraderId(), this.settings.selectedExchangeId()];
    if (!text || this.isLoading() || !traderId || !exchangeId) return;
    const move = this.leave();
    this.promptInput.set('');
    this.selectedId.set(null);
    this.view.update(({ messages }) => ({
      ...EMPTY,
      messages: [...messages, said('user', text)],
      isLoading: true,
    }));
    try {
      const record = await this.research.create(traderId, exchangeId, text, this.settings.forNewSession());
      this.addEntry({ ...record, prompt: text });
      if (move !== this.move) return;
      const session = { ...shownSession(record), prompt: text, currentStep: 'Starting…' };
      this.view.update((view) => ({ ...view, session }));
      store(ACTIVE_KEY, record._id);
      this.watch(record._id);
      void this.refresh(); // it may have begun before anybody listened
    } catch (error) {
      if (move !== this.move) return;
      const reason = messageOf(error, JSON.stringify(error));
      this.view.update((view) => ({ ...view, isLoading: false }));
      this.say(`Failed to start research: ${reason}`);
      this.giveBack(text);
    }
  }

  async sendFollowUp(): Promise<void> {
    const text = this.promptInput().trim();
    const session = this.session();
    if (!text || !session || this.isSendingChat()) return;
    const { move } = this;
    this.promptInput.set('');
    this.view.update((view) => ({
      ...view,
      messages: [...view.messages, said('user', text)],
      isSendingChat: true,
    }));
    this.watch(session._id);
    try {
      await this.research.sendMessage(session._id, text);
    } catch (error) {
      if (move !== this.move) return;
      this.view.update((view) => ({ ...view, isSendingChat: false }));
      this.say(`Error: ${messageOf(error, 'Could not reach agent')}`);
      this.giveBack(text);
    }
  }

  /** Stops waiting. The service goes on, and what it tells is still shown. */
  abortLoading(): void {
    clearTimeout(this.stuckTimer);
    this.view.update(({ session, messages }) => ({
      session:
        session && !isSettled(session.status)
          ? { ...session, status: 'failed', error: 'Aborted by user' }
          : session,
      messages,
      isLoading: false,
      isSendingChat: false,
    }));
    this.say('Loading cancelled. You can send a new message to retry.');
  }

  selectStrategy({ strategyId }: Pick<ResearchStrategy, 'strategyId'>): void {
    this.selectedId.set(strategyId);
  }

  /** Takes a strategy out of the session that held it when its archiving began. */
  async removeStrategy(session: ShownSession, strategyId: string): Promise<void> {
    const { strategies } = this.session()?._id === session._id ? this.session()! : session;
    const remaining = strategies.filter((strategy) => strategy.strategyId !== strategyId);
    await this.research.patch(session._id, { strategies: remaining });
    this.view.update((view) =>
      view.session?._id === session._id
        ? {
            ...view,
            session: {
              ...view.session,
              strategies: view.session.strategies.filter((one) => one.strategyId !== strategyId),
            },
          }
        : view,
    );
  }

  private selectBest(): void {
    const { comparison, strategies = [] } = this.session() ?? {};
    const best = strategies.find(({ strategyId }) => strategyId === comparison?.bestStrategyId);
    this.selectedId.set(best?.strategyId ?? null);
  }

  /** Ends what belongs to the session that was shown. */
  private leave(): number {
    this.isReading = false;
    this.watcher?.unsubscribe();
    this.watcher = undefined;
    clearTimeout(this.stuckTimer);
    return ++this.move;
  }

  private watch(id: string): void {
    this.watcher?.unsubscribe();
    this.watcher = this.research.watch$(id).subscribe((event) => this.hear(event));
    this.resetStuckTimer();
  }

  private hear(event: ResearchSessionEvent): void {
    if (this.isReading) {
      this.heardWhileReading = true;
      return;
    }
    this.view.update((view) => afterEvent(view, event));
    this.resetStuckTimer();
    if (event.status === 'completed' && !this.isArchiving()) this.selectBest();
  }

  /**
   * Shows a session as it is stored, with its talk. What happens meanwhile may or may not be in the answer, so then
   * it is read again.
   */
  private async read(id: string, move: number): Promise<boolean> {
    this.isReading = true;
    try {
      for (let reading = 1; ; reading++) {
        this.heardWhileReading = false;
        const [record, talk] = await Promise.all([
          this.research.get(id),
          this.research.loadConversations(id).catch(() => []),
        ]);
        if (move !== this.move) return false;
        if (this.heardWhileReading && reading < MOST_READINGS) continue;
        this.view.set(viewOf(record, talk));
        this.renewEntry(record);
        if (record.traderId) this.settings.selectedTraderId.set(record.traderId);
        if (record.exchangeId) this.settings.selectedExchangeId.set(record.exchangeId);
        return true;
      }
    } finally {
      if (move === this.move) {
        this.isReading = false;
        this.resetStuckTimer();
      }
    }
  }

  private async refresh(): Promise<void> {
    const session = this.session();
    if (!session) return;
    try {
      await this.read(session._id, this.move);
    } catch (error) {
      this.logger.error('Failed to read research session again', error);
    }
  }

  private resetStuckTimer(): void {
    clearTimeout(this.stuckTimer);
    if (!this.isBusy()) return;
    this.stuckTimer = setTimeout(() => {
      if (this.isBusy()) this.abortLoading();
    }, STUCK_TIMEOUT_MS);
  }

  private say(text: string): void {
    this.view.update((view) => ({ ...view, messages: [...view.messages, said('assistant', text)] }));
  }

  /** What could not be sent isn't lost, unless something else is being written. */
  private giveBack(text: string): void {
    if (!this.promptInput()) this.promptInput.set(text);
  }

  private addEntry(record: ResearchSession): void {
    this.sessions.update((sessions) => [
      shownSession(record),
      ...sessions.filter(({ _id }) => _id !== record._id),
    ]);
  }

  private renewEntry(event: ResearchSessionEvent): void {
    this.sessions.update((sessions) =>
      sessions.map((entry) => (entry._id === event._id ? shownSession({ ...entry, ...event }) : entry)),
    );
  }

  /** Another window may have deleted it, too. */
  private dropEntry(id: string): void {
    if (!this.sessions().some(({ _id }) => _id === id)) return;
    this.sessions.update((sessions) => sessions.filter(({ _id }) => _id !== id));
    if (this.session()?._id !== id) return;
    const [next] = this.sessions();
    if (next) void this.loadSession(next._id);
    else this.createNewSession();
  }
}

/** What is stored of a session, with what can be told from it about its researcher. */
function viewOf(record: ResearchSession, talk: readonly ResearchMessage[]): SessionView {
  const session = shownSession(record);
  const messages = talk.length
    ? talk
    : [{ role: 'user' as const, text: session.prompt, ts: new Date(record.createdAt) }];
  if (isSettled(session.status)) {
    const isAsked = talk.findLast(({ role }) => role !== 'thinking')?.role === 'user';
    return { session, messages, isLoading: false, isSendingChat: isAsked };
  }
  const age = record.updatedAt ? Date.now() - Date.parse(record.updatedAt) : 0;
  if (age <= STALE_SESSION_MS) return { session, messages, isLoading: true, isSendingChat: false };
  return {
    session: {
      ...session,
      status: 'failed',
      error: 'Session appears to have stalled. You can send a new message to retry.',
    },
    messages: [
      ...messages,
      said(
        'assistant',
        'The previous session appears to have stalled. You can send a follow-up message to retry.',
      ),
    ],
    isLoading: false,
    isSendingChat: false,
  };
}
