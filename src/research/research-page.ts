/*
 * Keeps the list of sessions and the single OpenSession that the page shows, and moves from one to
 * another. A chosen session is first read while it waits in `next`; `show` then puts it in the
 * place of the old one, which is left. Sending goes through `deliver` to whatever is open at that
 * moment. Events of ResearchService add, renew and drop entries, and `back$` reads the list again.
 * The constructor only subscribes, so the first list comes with a call of `loadSessions` or with
 * `back$`.
 */
import { computed, DestroyRef, effect, inject, Service, signal } from '@angular/core';
import { NoticesService } from '../core/notices/notices.service';
import { recordsOf } from '../core/store/queries';
import { LoggerService } from '../kit/logger/logger.service';
import { remember } from '../kit/storage/remembered';
import type { ResearchSession, ResearchSessionEvent, ResearchStrategy } from '../records/research';
import { OpenSession } from './open-session';
import { ResearchSettings } from './research-settings';
import { ResearchService } from './research.service';
import { shownSession, type ShownSession } from './session-events';
import { pickSuggestions } from './suggestions';

/**
 * An effect keeps the id of the shown session under this key, `loadSessions` looks for it, and
 * `createNewSession` removes it.
 */
const ACTIVE_KEY = 'research.activeSessionId';
const LONGEST_NAME = 35;

/** The user's research sessions, of which one is shown. */
@Service({ autoProvided: false })
export class ResearchPage {
  private readonly research = inject(ResearchService);
  private readonly settings = inject(ResearchSettings);
  private readonly notices = inject(NoticesService);
  private readonly logger = inject(LoggerService);

  /**
   * Picked once, so the suggestions don't change while the user reads them.
   */
  readonly defaultSuggestions = pickSuggestions();
  readonly sessions = signal<readonly ShownSession[]>([]);
  readonly isLoadingSessions = signal(false);
  readonly sessionsFailed = signal(false);
  /**
   * Turns true with the first list that arrives and stays so; a later failure doesn't bring
   * `beginning` back.
   */
  private readonly isListed = signal(false);

  /** Stands there until the user or the list says which one to show. */
  private readonly first = new OpenSession(this.research);
  /**
   * Starts with `first` itself, not a copy: `beginning` and `loadSessions` compare by identity to
   * learn whether anything has been shown yet.
   */
  private readonly shown = signal(this.first);
  /** What the user has chosen takes the place of the shown one as soon as it is read. */
  private readonly next = signal<OpenSession | null>(null);
  readonly open = this.shown.asReadonly();
  readonly session = computed(() => this.open().view().session);
  readonly messages = computed(() => this.open().view().messages);
  readonly isLoading = computed(() => this.open().view().isLoading);
  readonly isSendingChat = computed(() => this.open().view().isSendingChat);
  readonly isBusy = computed(() => this.open().isBusy());
  /** The strategy whose report is open, as it is by now. */
  readonly selectedStrategy = computed(
    () =>
      this.session()?.strategies.find(({ strategyId }) => strategyId === this.open().selectedId()) ?? null,
  );
  readonly isOpening = computed(() => !!this.next());
  /** What stands where there may be a session of an earlier visit, until that is known. */
  readonly beginning = computed((): 'awaited' | 'failed' | undefined => {
    // With an empty list nothing gets opened, and `first` stays as the empty page.
    if (this.open() !== this.first || (this.isListed() && !this.isOpening())) return undefined;
    // A second attempt after a failure counts as waiting again, not as failed.
    return this.sessionsFailed() && !this.isLoadingSessions() ? 'failed' : 'awaited';
  });
  /**
   * The waiting session goes before the shown one, so a second click on the same entry doesn't
   * read it twice.
   */
  readonly chosenId = computed(() => (this.next() ?? this.open()).view().session?._id);

  readonly promptInput = signal('');
  readonly suggestions = computed(() => {
    const own = this.session()?.suggestions;
    return own?.length ? own : this.defaultSuggestions;
  });
  /**
   * A follow-up needs no trader or exchange account, as the session exists already; a new session
   * needs both.
   */
  readonly canSend = computed(
    () =>
      !this.isBusy() &&
      !this.isOpening() &&
      (!!this.session() || (!!this.settings.selectedTraderId() && !!this.settings.selectedExchangeId())),
  );

  constructor() {
    const { research } = this;
    const following = research.watch$().subscribe((event) => this.renewEntry(event));
    following.add(research.created$().subscribe((record) => this.addEntry(record)));
    following.add(research.removed$().subscribe(({ _id }) => this.dropEntry(_id)));
    following.add(research.back$.subscribe(() => void this.loadSessions()));
    // Without a session nothing is written. Otherwise the empty page at the start would wipe the
    // id before `loadSessions` has read it.
    effect(() => {
      const id = this.session()?._id;
      if (id) remember(ACTIVE_KEY, id);
    });
    inject(DestroyRef).onDestroy(() => {
      following.unsubscribe();
      this.next()?.leave();
      this.open().leave();
    });
  }

  async loadSessions(): Promise<void> {
    this.isLoadingSessions.set(true);
    try {
      const sessions = recordsOf(await this.research.find()).map(shownSession);
      this.sessions.set(sessions);
      this.sessionsFailed.set(false);
      this.isListed.set(true);
      // The remembered session may be gone from the list; then the first entry is taken.
      const last = sessions.find(({ _id }) => _id === localStorage.getItem(ACTIVE_KEY)) ?? sessions.at(0);
      // Only the first load opens something. When `back$` causes another, the user's open session
      // stays untouched.
      if (last && this.open() === this.first && !this.isOpening()) await this.loadSession(last._id);
    } catch (error) {
      this.sessionsFailed.set(true);
      this.logger.error('Failed to load research sessions', error);
    } finally {
      this.isLoadingSessions.set(false);
    }
  }

  async switchToSession(id: string): Promise<void> {
    if (id !== this.chosenId()) await this.loadSession(id);
  }

  async loadSession(id: string): Promise<void> {
    // An id that isn't listed still opens, with an entry that holds nothing but the id.
    const entry = this.sessions().find(({ _id }) => _id === id) ?? shownSession({ _id: id });
    const next = new OpenSession(this.research, { session: entry });
    this.next()?.leave();
    this.next.set(next);
    try {
      await next.read();
      // If the user picks A and then B, `next` is B by the time A has been read, and A is dropped
      // here. A failure of A stays silent for the same reason.
      if (next === this.next()) this.show(next);
    } catch (error) {
      next.leave();
      if (next !== this.next()) return;
      // The session shown before simply stays open.
      this.next.set(null);
      this.notices.failed('The session could not be opened', error);
    }
  }

  createNewSession(): void {
    this.show(new OpenSession(this.research));
    localStorage.removeItem(ACTIVE_KEY);
  }

  async deleteSession(id: string, event: Event): Promise<void> {
    event.stopPropagation(); // the click would open the session
    try {
      await this.research.remove(id);
      // `removed$` may report the same deletion; whichever comes second finds no entry and does
      // nothing.
      this.dropEntry(id);
    } catch (error) {
      this.logger.error('Failed to delete research session', error);
    }
  }

  getSessionDisplayName({ prompt = '' }: Pick<Partial<ResearchSession>, 'prompt'>): string {
    // A prompt of 35 characters stays whole; one of 40 is cut to 35 and gets the ellipsis.
    return prompt.length > LONGEST_NAME ? `${prompt.slice(0, LONGEST_NAME)}…` : prompt;
  }

  /** Sends what stands in the box: to the session that is shown, or as the request for a new one. */
  async handleSend(): Promise<void> {
    if (this.isOpening()) return;
    // While a session is loading this takes the way of `sendPrompt`, which returns at once, so the
    // text stays in the box.
    await (this.session() && !this.isLoading() ? this.sendFollowUp() : this.sendPrompt());
  }

  async sendPrompt(): Promise<void> {
    const [traderId, exchangeId] = [this.settings.selectedTraderId(), this.settings.selectedExchangeId()];
    const text = this.promptInput().trim();
    if (!text || this.isLoading() || !traderId || !exchangeId) return;
    // The new session takes over the messages on display. It has to be shown before `deliver`,
    // which sends to the open one.
    this.show(new OpenSession(this.research, { messages: this.messages() }));
    const options = this.settings.forNewSession();
    const create = () => this.research.create(traderId, exchangeId, text, options);
    await this.deliver((session) => session.begin(text, create));
  }

  async sendFollowUp(): Promise<void> {
    const text = this.promptInput().trim();
    if (text && this.session() && !this.isSendingChat()) await this.deliver((session) => session.send(text));
  }

  abortLoading(): void {
    this.open().cancel();
  }

  selectStrategy({ strategyId }: Pick<ResearchStrategy, 'strategyId'>): void {
    this.open().selectedId.set(strategyId);
  }

  private show(session: OpenSession): void {
    // The waiting session is often the very one to be shown and mustn't be left then; any other is
    // given up.
    if (session !== this.next()) this.next()?.leave();
    this.next.set(null);
    this.open().leave();
    this.shown.set(session);
    session.selectBest();
    // Read after `shown` is set, so these are the new session's ids. An empty session has none and
    // leaves the selection alone.
    const { traderId, exchangeId } = this.session() ?? {};
    if (traderId) this.settings.selectedTraderId.set(traderId);
    if (exchangeId) this.settings.selectedExchangeId.set(exchangeId);
  }

  /** What could not be sent isn't lost, unless something else is being written. */
  private async deliver(send: (session: OpenSession) => Promise<boolean>): Promise<void> {
    // Both are held from before the wait: the user may have opened another session or typed
    // something new when the answer comes, and then the old text isn't put back.
    const session = this.open();
    const text = this.promptInput();
    this.promptInput.set('');
    const isSent = await send(session);
    if (!isSent && session === this.open() && !this.promptInput()) this.promptInput.set(text);
  }

  private addEntry(record: ResearchSession): void {
    // The older entry with the same id goes, so a record that is reported twice is listed once, at
    // the top.
    this.sessions.update((sessions) => [
      shownSession(record),
      ...sessions.filter(({ _id }) => _id !== record._id),
    ]);
  }

  private renewEntry(event: ResearchSessionEvent): void {
    // Fields that the event lacks keep their value; an event for an unlisted session changes
    // nothing.
    this.sessions.update((sessions) =>
      sessions.map((entry) => (entry._id === event._id ? shownSession({ ...entry, ...event }) : entry)),
    );
  }

  /** Another window may have deleted it, too. */
  private dropEntry(id: string): void {
    if (!this.sessions().some(({ _id }) => _id === id)) return;
    this.sessions.update((sessions) => sessions.filter(({ _id }) => _id !== id));
    // Only the loss of the shown session calls for another, and not if one is on its way already.
    if (this.session()?._id !== id || this.isOpening()) return;
    const [next] = this.sessions();
    if (next) void this.loadSession(next._id);
    else this.createNewSession();
  }
}
