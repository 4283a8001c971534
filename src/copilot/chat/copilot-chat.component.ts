/*
 * Connects the chat column to CopilotChat, which holds the talks, and to CopilotPage, which holds
 * the supervised flag. Both are injected and not provided here, so the column shares their state
 * with the page around it. Sessions flow down as menu entries, the switch goes up to CopilotPage,
 * and `closed` tells the parent that a link needs the room.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatSlideToggle, type MatSlideToggleChange } from '@angular/material/slide-toggle';
import { MatTooltip } from '@angular/material/tooltip';
import { Router } from '@angular/router';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { openInside } from '../../kit/markup/markup.directive';
import { ComposerComponent, SessionMenuComponent, ThreadComponent } from '../../agents';
import { TipDirective } from '../../kit/tip/tip.directive';
import { CopilotChat } from '../copilot-chat';
import { CopilotPage } from '../copilot-page';

/** The column in which the user talks to the copilot, and lets it think or not. */
@Component({
  selector: 'copilot-chat',
  imports: [
    BusyDirective,
    ComposerComponent,
    ThreadComponent,
    MatIcon,
    MatIconButton,
    MatSlideToggle,
    MatTooltip,
    SessionMenuComponent,
    TipDirective,
  ],
  templateUrl: './copilot-chat.component.html',
  host: { class: 'flex h-full flex-col' },
})
export class CopilotChatComponent {
  protected readonly chat = inject(CopilotChat);
  protected readonly page = inject(CopilotPage);
  private readonly router = inject(Router);

  readonly canClose = input(false);
  readonly closed = output();

  /**
   * Names come cut to 60 characters, or as 'Untitled' where a session has no prompt.
   */
  protected readonly sessions = computed(() =>
    this.chat
      .sessions()
      .map((session) => ({ _id: session._id, name: this.chat.getSessionDisplayName(session) })),
  );

  protected async switchSupervised({ source }: MatSlideToggleChange): Promise<void> {
    // Resolves after a failure too, because toggleSupervised catches and logs it, so the switch is
    // set right either way.
    await this.page.toggleSupervised();
    source.checked = this.page.supervisedEnabled(); // it has flipped already, also when that failed
  }

  /** On small screens the chat covers what a link has opened. */
  protected closeOverLink(event: MouseEvent): void {
    // While canClose is false, openInside isn't even called.
    if (this.canClose() && openInside(event, this.router)) this.closed.emit();
  }
}
