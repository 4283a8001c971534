import { computed, signal, type WritableSignal } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { reasonOf, UNREACHABLE } from '../../core/backend/failure';
import type { ConversationMessage } from '../../records/agent';
import { isStep, openQuestion } from './message-kinds';

/**
 * One talk with an agent: what is stored, what arrives, and what was written here and is still on its way.
 * It holds on a line that breaks: a message goes out once, in its order, and no answer is missed.
 *
 * A screen needs three things:
 *
 *     private readonly lines = inject(TalkLines);
 *     protected readonly talk = new Talk(this.lines.to(agentId), sessionId); // or without a session yet
 *
 *     <talk-thread
 *       [answering]="talk.answering()"
 *       [messages]="talk.messages()"
 *       [unanswered]="talk.unanswered()"
 *       (again)="talk.sendAgain($event)"
 *       (discard)="talk.discard($event)"
 *       ><p>Shown while nothing has been said</p></talk-thread>
 *     <talk-composer (send)="talk.send($event)" />
 *
 * `talk.load()` reads what was said before. Call `talk.leave()` when the screen goes: what was written still
 * arrives, but nothing is listened to any more. Another path needs a `TalkLine` of its own, and who only
 * shows messages needs the thread alone.
 */
export class Talk {
  private readonly stored = signal<readonly TalkMessage[]>([]);
  private readonly outbox = signal<readonly TalkMessage[]>([]);
  /** Those of the outbox that may have reached the service, though it could not say so. */
  private readonly handedOver = new Set<string>();
  private readonly hidden = new Set<string>();

  private readonly session: WritableSignal<string>;
  readonly messages = computed(() => [...this.stored(), ...this.outbox()]);
  /** Whether the first answer to `load` is awaited. */
  readonly loading = signal(false);
  /** Whether the last reading failed; what was there before stays. */
  readonly failed = signal(false);

  private readonly question = computed(() => openQuestion(this.stored())?._id);
  private readonly givenUp = signal<string | undefined>(undefined);
  private readonly sending = computed(() => this.outbox().some(({ delivery }) => delivery !== 'refused'));
  readonly answering = computed(
    () => this.sending() || (!!this.question() && this.question() !== this.givenUp()),
  );
  /** Whether the agent has left the newest question without an answer. */
  readonly unanswered = computed(() => !!this.question() && !this.answering());

  private following?: Subscription;
  private patience?: ReturnType<typeof setTimeout>;
  private delivery?: Promise<void>;

  constructor(
    private readonly line: TalkLine,
    sessionId = '',
  ) {
    this.session = signal(sessionId);
  }

  /** Continues a session that is there already, also with what was written before it was known. */
  join(sessionId: string): void {
    this.session.set(sessionId);
    this.follow();
  }

  /** Shows what is stored, and follows what is said from now on. */
  async load(): Promise<void> {
    if (!this.session()) return;
    this.follow();
    this.hidden.clear();
    this.loading.set(!this.stored().length);
    await this.refresh();
    this.loading.set(false);
  }

  /** Done when everything that was written here has arrived, or was refused. */
  send(text: string): Promise<void> {
    const message: TalkMessage = {
      _id: `msg_${Date.now()}_${Math.random().toString(36).slice(2, 11)}`,
      text,
      role: 'user',
      type: 'user_message',
      createdAt: new Date().toISOString(),
      delivery: 'sending',
    };
    this.outbox.update((waiting) => [...waiting, message]);
    return this.deliver();
  }

  /** Sends once more what was refused. */
  sendAgain(id: string): Promise<void> {
    this.mark(id, { delivery: 'sending', reason: undefined });
    return this.deliver();
  }

  discard(id: string): void {
    this.outbox.update((waiting) => waiting.filter((message) => message._id !== id));
  }

  /** Empties the view; what is stored comes back with the next `load`. */
  clear(): void {
    for (const { _id } of this.stored()) this.hidden.add(_id);
    this.stored.set([]);
    this.outbox.update((waiting) => waiting.filter(({ delivery }) => delivery !== 'refused'));
  }

  leave(): void {
    this.following?.unsubscribe();
    this.following = undefined;
    clearTimeout(this.patience);
  }

  /** Takes a stored message in, or what has changed in one. */
  hear(message: TalkMessage): void {
    if (this.hidden.has(message._id)) return;
    const said = this.stored();
    if (said.some(({ _id }) => _id === message._id)) {
      this.stored.set(said.map((shown) => (shown._id === message._id ? renewed(shown, message) : shown)));
    } else if (message.role === 'user') {
      this.recognize(message);
      this.stored.set([...said, message]);
    } else {
      const twin = this.twinOf(message);
      if (twin) this.stored.set(said.map((shown) => (shown === twin && !isReply(message) ? message : shown)));
      else if (!isReply(message) || this.question()) this.stored.set([...said, message]);
    }
    this.awaitAnswer(Date.now());
  }

  private follow(): void {
    if (this.following) return;
    this.following = this.line.said$(this.session()).subscribe((message) => this.hear(message));
    this.following.add(this.line.back$.subscribe(() => void this.refresh()));
  }

  private async refresh(): Promise<void> {
    try {
      await this.read();
      this.failed.set(false);
    } catch {
      this.failed.set(true); // the line has logged the reason
    }
  }

  /** What came in while the history was on its way stays behind it. */
  private async read(): Promise<void> {
    const before = new Set(this.stored().map(({ _id }) => _id));
    const answer = await this.line.read(this.session());
    const known = new Map(this.stored().map((message) => [message._id, message]));
    const history = answer.filter(({ _id }) => !this.hidden.has(_id));
    for (const message of history) if (!known.has(message._id)) this.recognize(message);
    const ids = new Set(history.map(({ _id }) => _id));
    this.stored.set([
      ...history.map((message) => renewed(known.get(message._id) ?? message, message)),
      ...[...known.values()].filter(({ _id }) => !ids.has(_id) && !before.has(_id)),
    ]);
    this.awaitAnswer(Date.parse(this.stored().at(-1)?.createdAt ?? ''));
  }

  private deliver(): Promise<void> {
    this.delivery ??= this.deliverAll().finally(() => (this.delivery = undefined));
    return this.delivery;
  }

  /** One after the other: they keep their order, and the first one begins the session for all. */
  private async deliverAll(): Promise<void> {
    for (;;) {
      const next = this.outbox().find(({ delivery }) => delivery !== 'refused');
      if (!next) return;
      try {
        if (!this.session()) this.join(await this.line.begin(next.text));
        if (this.handedOver.has(next._id)) await this.read(); // it may be there already
        if (!this.outbox().some(({ _id }) => _id === next._id)) continue;
        this.handedOver.add(next._id);
        this.mark(next._id, { delivery: 'sending' });
        const answer = await this.line.write(this.session(), next.text);
        answer.forEach((message) => this.hear(message));
        this.discard(next._id);
      } catch (error) {
        const { message } = reasonOf(error);
        if (message !== UNREACHABLE) {
          this.handedOver.delete(next._id);
          this.mark(next._id, { delivery: 'refused', reason: message });
          continue;
        }
        this.mark(next._id, { delivery: 'held' });
        await new Promise((resolve) => setTimeout(resolve, PAUSE));
      }
    }
  }

  /** A stored message of the user's takes the place of the one that was written here. */
  private recognize({ role, text }: TalkMessage): void {
    if (role !== 'user') return;
    const own = this.outbox().find((waiting) => waiting.text === text && this.handedOver.has(waiting._id));
    if (own) this.discard(own._id);
  }

  /** The same words since the last question, of which one came with the reply and has no identity. */
  private twinOf(message: TalkMessage): TalkMessage | undefined {
    const said = this.stored();
    return said
      .slice(said.findLastIndex(({ role }) => role === 'user') + 1)
      .find(
        (shown) =>
          shown.text === message.text &&
          isStep(shown) === isStep(message) &&
          (isReply(shown) || isReply(message)),
      );
  }

  /** After a long silence, nothing more is expected; a late answer is welcome all the same. */
  private awaitAnswer(lastSign: number): void {
    clearTimeout(this.patience);
    const question = this.question();
    if (!question || !this.following) return;
    const left = Math.min(lastSign + SILENCE - Date.now(), SILENCE);
    if (left > 0) {
      this.givenUp.set(undefined);
      this.patience = setTimeout(() => this.givenUp.set(question), left);
    } else this.givenUp.set(question);
  }

  private mark(id: string, change: Partial<TalkMessage>): void {
    this.outbox.update((waiting) =>
      waiting.map((message) => (message._id === id ? { ...message, ...change } : message)),
    );
  }
}

export interface TalkMessage extends Omit<ConversationMessage, 'type' | 'sessionId' | 'agentId'> {
  type?: string;
  /** Only what isn't stored yet has one: "held" waits for the connection, "refused" for the user. */
  delivery?: 'sending' | 'held' | 'refused';
  /** Why it was refused. */
  reason?: string;
}

/** The way to the service, which `Talk` asks for everything. Failures reach it as rejections. */
export interface TalkLine {
  /** Makes the session of a first message; called again when the connection was lost meanwhile. */
  begin(text: string): Promise<string>;
  /** What is stored, the oldest first. */
  read(sessionId: string): Promise<readonly TalkMessage[]>;
  /** Answers with the stored message, and with what the agent has said at once, made by `replied`. */
  write(sessionId: string, text: string): Promise<readonly TalkMessage[]>;
  /** Each message of the session that is stored or changed from now on. */
  said$(sessionId: string): Observable<TalkMessage>;
  /** Tells when the connection is back. */
  back$: Observable<unknown>;
}

/** An answer that came with the reply; the same one may follow as a stored message. */
export function replied(text: string, type = 'answer'): TalkMessage {
  const createdAt = new Date().toISOString();
  return { _id: `reply_${Date.now()}`, text, role: 'assistant', type, createdAt };
}

function isReply({ _id }: TalkMessage): boolean {
  return _id.startsWith('reply_');
}

function renewed(shown: TalkMessage, { text, createdAt }: TalkMessage): TalkMessage {
  return { ...shown, text, createdAt };
}

/** Before what was lost is sent again. */
const PAUSE = 500;
/** An agent that has said nothing for so long will say nothing more. */
const SILENCE = 120_000;
