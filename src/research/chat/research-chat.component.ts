/*
 * Reshapes the state of the injected `ResearchPage` for a chat column. Messages, sessions and
 * composer wording are computed from the page, so no copy of them has to be kept in step here.
 * What the user writes goes the other way, through `send`. The only state of its own is whether
 * the suggestions are expanded.
 */
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { ComposerComponent, SessionMenuComponent, ThreadComponent, type TalkMessage } from '../../agents';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { TipDirective } from '../../kit/tip/tip.directive';
import { ResearchPage } from '../research-page';
import { ResearchSettings } from '../research-settings';
import { getStatusColor, sessionStatusLabel } from '../session-events';

/**
 * Keyed by session status; a status without an entry gets `FIRST_WORDS`.
 */
const WORDS: Readonly<Record<string, { placeholder: string; hint: string }>> = {
  completed: { placeholder: 'Ask a follow-up question…', hint: 'Send follow-up (Enter)' },
  waiting: { placeholder: 'Reply to agent…', hint: 'Reply (Enter)' },
};
const FIRST_WORDS = { placeholder: 'Describe the strategies you want…', hint: 'Send (Enter)' };

/** The column in which the user talks to the research agent and changes between sessions. */
@Component({
  selector: 'research-chat',
  imports: [
    CoinIconComponent,
    ComposerComponent,
    MatIcon,
    MatIconButton,
    MatProgressSpinner,
    MatTooltip,
    RouterLink,
    SessionMenuComponent,
    ThreadComponent,
    TipDirective,
  ],
  templateUrl: './research-chat.component.html',
  host: { class: 'flex h-full flex-col' },
})
export class ResearchChatComponent {
  protected readonly page = inject(ResearchPage);
  protected readonly settings = inject(ResearchSettings);
  private readonly isLow = inject(MediaWatcherService).isLow;

  readonly canClose = input(false);
  /** What covers the strategies. */
  readonly overlay = input<string | null>(null);
  readonly knowledgePressed = output();
  readonly settingsPressed = output();
  readonly tutorialPressed = output();
  readonly closed = output();

  /**
   * Starts open unless `isLow` holds. It can be set by hand, but that choice is lost when `isLow`
   * changes.
   */
  protected readonly suggestionsExpanded = linkedSignal(() => !this.isLow());
  /**
   * Without a session the key matches no entry, so the words for a first request appear; a failed
   * session gets them too.
   */
  protected readonly words = computed(() => WORDS[this.page.session()?.status ?? ''] ?? FIRST_WORDS);
  /**
   * A completed session qualifies even without suggestions of its own, a waiting one only with at
   * least one. While a session is opening, neither does.
   */
  protected readonly offersSuggestions = computed(() => {
    const { status, suggestions } = this.page.session() ?? {};
    if (this.page.isOpening()) return false;
    return status === 'completed' || (status === 'waiting' && !!suggestions?.length);
  });
  /**
   * The place in the list serves as id, which holds as long as messages are only appended;
   * inserting one would shift the ids after it. Any role but `user` counts as the assistant, and
   * `thinking` survives as the type. The list is empty while a session opens.
   */
  protected readonly messages = computed(() =>
    (this.page.isOpening() ? [] : this.page.messages()).map(({ role, text }, place): TalkMessage => ({
      _id: `${place}`,
      text,
      role: role === 'user' ? 'user' : 'assistant',
      type: role === 'thinking' ? 'thinking' : 'answer',
      createdAt: '', // no times here
    })),
  );

  protected readonly sessions = computed(() =>
    this.page.sessions().map((session) => ({
      _id: session._id,
      name: this.page.getSessionDisplayName(session),
      status: { label: sessionStatusLabel(session.status), color: getStatusColor(session.status) },
    })),
  );

  protected send(text: string): void {
    // Has to come before `handleSend`, which is given no text as an argument.
    this.page.promptInput.set(text);
    void this.page.handleSend();
  }
}
