import { DatePipe } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  inject,
  input,
  output,
  viewChild,
  type ElementRef,
} from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatDivider } from '@angular/material/divider';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { MatMenuModule } from '@angular/material/menu';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSlideToggle, type MatSlideToggleChange } from '@angular/material/slide-toggle';
import { MatTooltip } from '@angular/material/tooltip';
import { Router } from '@angular/router';
import { MarkdownPipe } from '../../kit/markdown/markdown.pipe';
import { MarkupDirective, openInside } from '../../kit/markup/markup.directive';
import { ProseComponent } from '../../kit/prose/prose.component';
import { CopilotChat } from '../copilot-chat';
import { CopilotPage } from '../copilot-page';

/** The column in which the user talks to the copilot, and lets it think or not. */
@Component({
  selector: 'copilot-chat',
  imports: [
    DatePipe,
    MarkdownPipe,
    MarkupDirective,
    MatDivider,
    MatFormFieldModule,
    MatIcon,
    MatIconButton,
    MatInput,
    MatMenuModule,
    MatProgressSpinner,
    MatSlideToggle,
    MatTooltip,
    ProseComponent,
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

  private readonly log = viewChild.required<ElementRef<HTMLElement>>('log');

  constructor() {
    // The newest message is what one waits for.
    afterRenderEffect(() => {
      this.chat.messages();
      this.chat.isBusy();
      const log = this.log().nativeElement;
      log.scrollTop = log.scrollHeight;
    });
  }

  protected async switchSupervised({ source }: MatSlideToggleChange): Promise<void> {
    await this.page.toggleSupervised();
    source.checked = this.page.supervisedEnabled(); // it has flipped already, also when that failed
  }

  protected ask(question: string): void {
    this.chat.promptInput.set(question);
    void this.chat.handleSend();
  }

  protected onKeyDown(event: Event): void {
    const { shiftKey, isComposing } = event as KeyboardEvent;
    if (shiftKey || isComposing) return;
    event.preventDefault();
    if (!this.chat.isBusy()) void this.chat.handleSend();
  }

  protected onMarkdownClick(event: MouseEvent): void {
    if (openInside(event, this.router) && this.canClose()) this.closed.emit(); // the chat covers what was opened
  }
}
