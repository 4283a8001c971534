import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

/** The frame of the agents area. */
@Component({
  selector: 'chat',
  imports: [RouterOutlet],
  template: '<router-outlet />',
  host: { class: 'flex h-full flex-col overflow-hidden' },
})
export class ChatComponent {}
