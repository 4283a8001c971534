import { Component, inject, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatDivider } from '@angular/material/divider';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSlideToggle, type MatSlideToggleChange } from '@angular/material/slide-toggle';
import { MatTooltip } from '@angular/material/tooltip';
import { Router } from '@angular/router';
import { openInside } from '../../kit/markup/markup.directive';
import { ComposerComponent, ThreadComponent } from '../../agents';
import { CopilotChat } from '../copilot-chat';
import { CopilotPage } from '../copilot-page';

/** The column in which the user talks to the copilot, and lets it think or not. */
@Component({
  selector: 'copilot-chat',
  imports: [
    ComposerComponent,
    ThreadComponent,
    MatDivider,
    MatIcon,
    MatIconButton,
    MatMenuModule,
    MatProgressSpinner,
    MatSlideToggle,
    MatTooltip,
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

  protected async switchSupervised({ source }: MatSlideToggleChange): Promise<void> {
    await this.page.toggleSupervised();
    source.checked = this.page.supervisedEnabled(); // it has flipped already, also when that failed
  }

  /** On small screens the chat covers what a link has opened. */
  protected closeOverLink(event: MouseEvent): void {
    if (this.canClose() && openInside(event, this.router)) this.closed.emit();
  }
}
