import { Component, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import type { MatDrawer } from '@angular/material/sidenav';
import { InitialPipe } from '../../kit/initial/initial.pipe';
import { ChatService } from '../chat.service';

/** Shows the user how agents know them. Nothing typed here is kept: the settings are the place for that. */
@Component({
  selector: 'chat-profile',
  imports: [InitialPipe, MatButton, MatIcon, MatIconButton, MatInputModule],
  templateUrl: './chat-profile.component.html',
})
export class ChatProfileComponent {
  readonly drawer = input.required<MatDrawer>();

  protected readonly profile = toSignal(inject(ChatService).profile$);
}
